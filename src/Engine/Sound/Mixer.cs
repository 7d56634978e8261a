namespace Gridwise.Engine;

/// <summary>Adds up all that sounds. The game sets what plays, the speaker's thread takes it block by block.</summary>
internal sealed class Mixer
{
    /// <summary>Pairs of samples a second.</summary>
    public const int Rate = 44100;

    private const int MostVoices = 32;

    private readonly Lock gate = new();
    private readonly List<Voice> voices = [];
    private Voice? music;

    public float EffectVolume { get; set; } = 1;

    public float MusicVolume { get; set; } = 1;

    /// <summary>Whether anything is left to be heard.</summary>
    public bool IsSounding
    {
        get { lock (gate) return voices.Count > 0; }
    }

    public void PlayEffect(SoundClip clip, float volume)
    {
        lock (gate)
        {
            if (voices.Count >= MostVoices && voices.Find(voice => voice != music) is { } oldest) voices.Remove(oldest);
            voices.Add(new Voice(clip, volume, false) { Gain = volume * EffectVolume });
        }
    }

    /// <summary>Changes the tune; null ends it. The old one fades within a block.</summary>
    public void PlayMusic(SoundClip? clip)
    {
        lock (gate)
        {
            if (music is not null) music.Ending = true;
            music = clip is null ? null : new Voice(clip, 1, true);
            if (music is not null) voices.Add(music);
        }
    }

    /// <summary>Fills a block of pairs of samples and moves on.</summary>
    public void Mix(Span<float> block)
    {
        block.Clear();
        lock (gate)
        {
            foreach (var voice in voices)
                voice.AddTo(block, voice.Ending ? 0 : voice.Volume * (voice.Loops ? MusicVolume : EffectVolume));
            voices.RemoveAll(static voice => voice.Done);
        }
        for (var i = 0; i < block.Length; i++) block[i] = Math.Clamp(block[i], -1, 1);
    }

    private sealed class Voice(SoundClip clip, float volume, bool loops)
    {
        private int place;

        public float Volume => volume;

        public bool Loops => loops;

        /// <summary>How loud it was at the end of the last block. It glides from there, as a leap would crack.</summary>
        public float Gain { get; set; }

        public bool Ending { get; set; }

        public bool Done { get; private set; }

        public void AddTo(Span<float> block, float gain)
        {
            var change = (gain - Gain) / (block.Length / 2);
            for (var i = 0; i < block.Length; i += 2)
            {
                if (place >= clip.Length)
                {
                    place = 0;
                    if (!loops || clip.Length == 0)
                    {
                        Done = true;
                        return;
                    }
                }
                Gain += change;
                block[i] += clip.Samples[place * 2] * Gain / short.MaxValue;
                block[i + 1] += clip.Samples[place * 2 + 1] * Gain / short.MaxValue;
                place++;
            }
            Gain = gain;
            Done |= Ending;
        }
    }
}
