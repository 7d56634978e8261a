namespace Gridwise.Engine;

/// <summary>Adds up all that sounds. The game sets what plays, the speaker's thread takes it block by block.</summary>
internal sealed class Mixer
{
    /// <summary>Pairs of samples a second.</summary>
    public const int Rate = 48000;

    private const int MostVoices = 32;

    /// <summary>What the music sinks to below an effect that wants to be heard alone: by 12 decibels.</summary>
    private const float Hushed = 0.25f;

    /// <summary>Samples are bent above the first, and never reach the second, which is 3 decibels below full scale.</summary>
    private const float Bend = 0.5f, Ceiling = 0.7f;

    /// <summary>Seconds in which a tune fades before its rest, and comes back after it.</summary>
    private const double RestFade = 4;

    private readonly Lock gate = new();
    private readonly List<Voice> voices = [];
    private readonly List<Tune> tunes = [];
    private readonly Fader musicVolume = new(1), hush = new(1), presence = new(1);
    private Tune? music;

    /// <summary>Raised while mixing when a tune has played long enough and fades out, with the seconds that takes.</summary>
    public event Action<Tune, double>? Tired;

    public float EffectVolume { get; set; } = 1;

    public float MusicVolume { set { lock (gate) musicVolume.GlideTo(value, 0.3); } }

    /// <summary>Whether the player looks elsewhere: the music goes, and comes back where it was.</summary>
    public bool Away { set { lock (gate) presence.GlideTo(value ? 0 : 1, value ? 1 : 2); } }

    /// <summary>Whether anything is left to be heard.</summary>
    public bool IsSounding
    {
        get { lock (gate) return voices.Count > 0 || (tunes.Count > 0 && !IsMusicSilent); }
    }

    /// <summary>Whether there is one tune at one volume, and nothing else: then much can be mixed ahead, and taken back when something happens.</summary>
    public bool IsCalm
    {
        get { lock (gate) return voices.Count == 0 && tunes is [{ Level.IsSteady: true }] && musicVolume.IsSteady && hush.IsSteady && presence.IsSteady; }
    }

    private bool IsMusicSilent => presence.IsSilent || musicVolume.IsSilent;

    public void PlayEffect(SoundClip clip, bool alone = false)
    {
        lock (gate)
        {
            if (voices.Count >= MostVoices) voices.RemoveAt(0);
            voices.Add(new Voice(clip, alone) { Gain = EffectVolume });
        }
    }

    /// <summary>Forgets the effects under way.</summary>
    public void EndEffects()
    {
        lock (gate) voices.Clear();
    }

    /// <summary>Fades over to another tune, which goes on where it was left; null ends the music.</summary>
    public void PlayMusic(Tune? tune)
    {
        lock (gate)
        {
            if (music == tune) return;
            music?.Level.GlideTo(0, 1);
            music = tune;
            if (IsMusicSilent) tunes.Clear();
            if (tune is null) return;
            var rested = tune.Left <= RestFade;
            if (rested) tune.BeginRounds();
            tune.Level.GlideTo(1, rested ? RestFade : 1.5);
            if (!tunes.Contains(tune)) tunes.Add(tune);
        }
    }

    /// <summary>Fills a block of pairs of samples and moves on.</summary>
    public void Mix(Span<float> block)
    {
        block.Clear();
        lock (gate)
        {
            foreach (var voice in voices) voice.AddTo(block, EffectVolume);
            MixMusic(block, block.Length / 2 / (double)Rate);
            voices.RemoveAll(static voice => voice.Done);
        }
        foreach (ref var sample in block)
            if (MathF.Abs(sample) > Bend) sample = Limit(sample);
    }

    /// <summary>Takes back the last so many pairs of samples, which were mixed while it was calm and nobody has heard.</summary>
    public void GoBack(int pairs)
    {
        lock (gate)
        {
            foreach (var tune in tunes)
                if (tune.Level.Level > 0) tune.GoBack(pairs);
        }
    }

    private void MixMusic(Span<float> block, double seconds)
    {
        var alone = voices.Exists(static voice => voice.Alone);
        hush.GlideTo(alone ? Hushed : 1, alone ? 0.3 : 2);
        var before = musicVolume.Level * hush.Level * presence.Level;
        var after = musicVolume.Step(seconds) * hush.Step(seconds) * presence.Step(seconds);
        if (before == 0 && after == 0) return;
        foreach (var tune in tunes) tune.AddTo(block, before * tune.Level.Level, after * tune.Level.Step(seconds));
        if (music is { Left: <= RestFade } tired)
        {
            music = null;
            tired.Level.GlideTo(0, RestFade);
            Tired?.Invoke(tired, RestFade);
        }
        tunes.RemoveAll(static tune => tune.Level.IsSilent);
    }

    /// <summary>Many sounds at once grow dull instead of cracking.</summary>
    private static float Limit(float sample)
    {
        const float room = Ceiling - Bend;
        return MathF.CopySign(Bend + room * MathF.Tanh((MathF.Abs(sample) - Bend) / room), sample);
    }

    private sealed class Voice(SoundClip clip, bool alone)
    {
        private int place;

        public bool Alone => alone;

        /// <summary>How loud it was at the end of the last block. It glides from there, as a leap would crack.</summary>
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
