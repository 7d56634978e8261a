namespace Gridwise.Engine;

/// <summary>All that is heard: effects on top of each other, and one tune that plays, rests and plays again. Without a device it does the same in silence.</summary>
public sealed class Sound : IDisposable
{
    /// <summary>An effect that is asked for again within this time, as by a long stroke, would hum.</summary>
    private const double ShortestGap = 0.045;

    /// <summary>Seconds of silence after a tune's rounds, and between two takes of it.</summary>
    private const float Rest = 90, Breath = 3;

    private readonly World world;
    private readonly Mixer mixer = new();
    private readonly SoundLibrary library;
    private readonly Random takes = new(1);
    private readonly Dictionary<string, (double At, int Take)> played = new(StringComparer.OrdinalIgnoreCase);
    private readonly HashSet<string> resting = [];

    /// <summary>Which take of a tune is to be heard.</summary>
    private readonly Dictionary<string, int> turns = [];
    private float effectVolume = 1, musicVolume = 1;
    private bool effectsMuted, musicMuted;
    private IListener? listener;

    internal Sound(World world)
    {
        this.world = world;
        library = new SoundLibrary(Path.Combine(world.Options.AssetFolder, "sounds"), world.Log);
        mixer.Tired += (tune, fade) => world.Post(() => LetRest(SoundLibrary.NameOf(tune.Name), (float)fade));
    }

    /// <summary>The names that can be played: the sound files of the asset folder, without ending.</summary>
    public IReadOnlyCollection<string> Names => library.Names;

    /// <summary>0 to 1, for all effects; those under way follow.</summary>
    public float EffectVolume { get => effectVolume; set => Set(ref effectVolume, Math.Clamp(value, 0, 1)); }

    /// <summary>0 to 1. Whoever changes it hears the music, even if that was resting.</summary>
    public float MusicVolume
    {
        get => musicVolume;
        set
        {
            if (value == musicVolume) return;
            Set(ref musicVolume, Math.Clamp(value, 0, 1));
            if (resting.Remove(Music ?? "")) Follow();
        }
    }

    public bool EffectsMuted { get => effectsMuted; set => Set(ref effectsMuted, value); }

    public bool MusicMuted { get => musicMuted; set => Set(ref musicMuted, value); }

    /// <summary>The tune that was chosen last, playing or not.</summary>
    public string? Music { get; private set; }

    /// <summary>Whether there is music; now and then it rests.</summary>
    public bool IsMusicPlaying { get; private set; }

    /// <summary>Tells a recording which file begins, and how many seconds into itself.</summary>
    internal event Action<string, double>? Started;

    /// <summary>Plays an effect once, now or after so many seconds of the game's time. The music sinks below one that is to be heard alone.</summary>
    public void Play(string name, float delay = 0, bool alone = false)
    {
        if (delay > 0)
        {
            world.Runner.CallLater(() => Play(name, 0, alone), delay);
            return;
        }
        var (now, files) = (world.Clock.UnscaledNow, library.TakesOf(name));
        var known = played.TryGetValue(name, out var last);
        if (files.Count == 0 || (known && now - last.At < ShortestGap)) return;
        // Never the same take twice running.
        var take = known && files.Count > 1 ? (last.Take + takes.Next(1, files.Count)) % files.Count : takes.Next(files.Count);
        played[name] = (now, take);
        listener?.Order(() =>
        {
            if (library.Effect(files[take]) is { } clip) mixer.PlayEffect(clip, alone);
        });
        Started?.Invoke(Path.GetFileNameWithoutExtension(files[take]), 0);
    }

    /// <summary>Fades over to a tune, which goes on where it was left; one that plays already just goes on.</summary>
    public void PlayMusic(string name)
    {
        if (IsMusicPlaying && Music == name) return;
        Music = name;
        IsMusicPlaying = true;
        Follow();
    }

    public void StopMusic()
    {
        if (!IsMusicPlaying) return;
        IsMusicPlaying = false;
        resting.Clear();
        Follow();
    }

    public void Dispose() => Close();

    /// <summary>Lets the player hear it, if the computer can play sounds, or somebody else.</summary>
    internal void Open(Func<Mixer, IListener>? listen = null)
    {
        listener = listen?.Invoke(mixer) ?? new Speaker(mixer, world.Log);
        Task.Run(library.ReadAll);
        if (IsMusicPlaying) Follow();
    }

    internal void Close()
    {
        listener?.Dispose();
        listener = null;
    }

    /// <summary>The player looks at another window, or is back.</summary>
    internal void SetAway(bool away)
    {
        mixer.Away = away;
        listener?.Wake();
    }

    /// <summary>Lets the listener hear the chosen tune, or none while it rests or nothing is to play.</summary>
    private void Follow()
    {
        var path = IsMusicPlaying && !resting.Contains(Music!) && library.TakesOf(Music!) is { Count: > 0 } takes ? takes[TurnOf(Music!) % takes.Count] : null;
        listener?.Order(() =>
        {
            var tune = path is null ? null : library.Music(path);
            if (tune is not null) Started?.Invoke(tune.Name, tune.Place);
            mixer.PlayMusic(tune);
        });
    }

    /// <summary>Each day begins with another take, for those who never hear one to its end.</summary>
    private int TurnOf(string tune) => turns.TryGetValue(tune, out var turn) ? turn : turns[tune] = world.Clock.Date.DayOfYear;

    private void LetRest(string name, float fade)
    {
        resting.Add(name);
        var isLast = ++turns[name] % library.TakesOf(name).Count == 0;
        world.Runner.CallLater(() =>
        {
            if (resting.Remove(name) && Music == name) Follow();
        }, fade + (isLast ? Rest : Breath));
    }

    private void Set<T>(ref T field, T value)
    {
        field = value;
        mixer.EffectVolume = effectsMuted ? 0 : effectVolume;
        mixer.MusicVolume = musicMuted ? 0 : musicVolume;
        listener?.Wake();
    }
}
