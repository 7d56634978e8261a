namespace Gridwise.Engine;

/// <summary>Mixes all sounds that are playing. The game starts and stops them, and the sound thread fetches the result in blocks.</summary>
internal sealed class Mixer
{
    /// <summary>The sample rate. A sample here is a pair of left and right values.</summary>
    public const int Rate = 48000;

    private const int MostVoices = 32;

    /// <summary>The music's volume while an effect is playing that should stand out: 12 decibels lower.</summary>
    private const float Hushed = 0.25f;

    /// <summary>Soft clipping: values above the first are compressed, and never reach the second, which is 3 decibels below the maximum.</summary>
    private const float Bend = 0.5f;
    private const float Ceiling = 0.7f;

    /// <summary>The seconds for fading out a tune before its pause.</summary>
    private const double RestFade = 4;

    private readonly Lock gate = new();
    private readonly List<Voice> voices = [];
    private readonly List<Tune> tunes = [];
    private readonly Fader musicVolume = new(1);
    private readonly Fader hush = new(1);
    private readonly Fader presence = new(1);
    private Tune? music;

    /// <summary>Raised during mixing when a tune has played long enough and starts to fade out, with the seconds of the fade.</summary>
    public event Action<Tune, double>? Tired;

    public float EffectVolume { get; set; } = 1;

    public float MusicVolume
    {
        set
        {
            lock (gate)
                musicVolume.GlideTo(value, 0.3);
        }
    }

    /// <summary>Whether the player is using another window. The music then fades out, and later continues where it was.</summary>
    public bool Away
    {
        set
        {
            lock (gate)
                presence.GlideTo(value ? 0 : 1, value ? 1 : 2);
        }
    }

    /// <summary>Whether anything is audible.</summary>
    public bool IsSounding
    {
        get
        {
            lock (gate)
                return voices.Count > 0 || (tunes.Count > 0 && !IsMusicSilent);
        }
    }

    /// <summary>Whether nothing but one tune is playing, at a constant volume.
    /// The sound thread can then mix far ahead, and discard that if something changes.</summary>
    public bool IsCalm
    {
        get
        {
            lock (gate)
                return voices.Count == 0 && tunes is [{ Level.IsSteady: true }] && musicVolume.IsSteady && hush.IsSteady && presence.IsSteady;
        }
    }

    private bool IsMusicSilent => presence.IsSilent || musicVolume.IsSilent;

    public void PlayEffect(SoundClip clip, bool alone = false)
    {
        lock (gate)
        {
            if (voices.Count >= MostVoices)
                voices.RemoveAt(0);
            voices.Add(new Voice(clip, alone) { Gain = EffectVolume });
        }
    }

    /// <summary>Stops all effects.</summary>
    public void EndEffects()
    {
        lock (gate)
            voices.Clear();
    }

    /// <summary>Cross-fades to another tune, which continues where it was last stopped. Null ends the music.</summary>
    public void PlayMusic(Tune? tune)
    {
        lock (gate)
        {
            if (music == tune)
                return;
            music?.Level.GlideTo(0, 1);
            music = tune;
            if (IsMusicSilent)
                tunes.Clear();
            if (tune is null)
                return;
            var rested = tune.Left <= RestFade;
            if (rested)
                tune.BeginRounds();
            tune.Level.GlideTo(1, rested ? RestFade : 1.5);
            if (!tunes.Contains(tune))
                tunes.Add(tune);
        }
    }

    /// <summary>Fills a block with the next samples, left and right in turn.</summary>
    public void Mix(Span<float> block)
    {
        block.Clear();
        lock (gate)
        {
            foreach (var voice in voices)
                voice.AddTo(block, EffectVolume);
            MixMusic(block, block.Length / 2 / (double)Rate);
            voices.RemoveAll(static voice => voice.Done);
        }
        foreach (ref var sample in block)
            if (MathF.Abs(sample) > Bend)
                sample = Limit(sample);
    }

    /// <summary>Rewinds the music by this many sample pairs, which were mixed ahead but not played.</summary>
    public void GoBack(int pairs)
    {
        lock (gate)
        {
            foreach (var tune in tunes)
                if (tune.Level.Level > 0)
                    tune.GoBack(pairs);
        }
    }

    private void MixMusic(Span<float> block, double seconds)
    {
        var alone = voices.Exists(static voice => voice.Alone);
        hush.GlideTo(alone ? Hushed : 1, alone ? 0.3 : 2);
        var before = musicVolume.Level * hush.Level * presence.Level;
        var after = musicVolume.Step(seconds) * hush.Step(seconds) * presence.Step(seconds);
        if (before == 0 && after == 0)
            return;
        foreach (var tune in tunes)
            tune.AddTo(block, before * tune.Level.Level, after * tune.Level.Step(seconds));
        if (music is { Left: <= RestFade } tired)
        {
            music = null;
            tired.Level.GlideTo(0, RestFade);
            Tired?.Invoke(tired, RestFade);
        }
        tunes.RemoveAll(static tune => tune.Level.IsSilent);
    }

    /// <summary>Compresses loud values, so that many simultaneous sounds don't clip.</summary>
    private static float Limit(float sample)
    {
        const float room = Ceiling - Bend;
        return MathF.CopySign(Bend + room * MathF.Tanh((MathF.Abs(sample) - Bend) / room), sample);
    }

    private sealed class Voice(SoundClip clip, bool alone)
    {
        private int place;

        public bool Alone => alone;

        /// <summary>The volume at the end of the last block. The next one starts from it, as a sudden change would be heard as a click.</summary>
        public float Gain { get; set; }

        public bool Done => place >= clip.Length;

        public void AddTo(Span<float> block, float gain)
        {
            var change = (gain - Gain) / (block.Length / 2);
            for (var i = 0; i < block.Length && !Done; i += 2)
            {
                Gain += change;
                block[i] += clip.Samples[place * 2] * Gain / short.MaxValue;
                block[i + 1] += clip.Samples[place * 2 + 1] * Gain / short.MaxValue;
                place++;
            }
            Gain = gain;
        }
    }
}
