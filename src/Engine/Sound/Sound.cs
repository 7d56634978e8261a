namespace Gridwise.Engine;

/// <summary>Plays sound effects, and one tune at a time with pauses in between. Without a sound device, everything works the same in silence.</summary>
public sealed class Sound : IDisposable
{
    /// <summary>The minimum seconds between two repetitions of an effect. Without it, a long stroke over many squares would hum.</summary>
    private const double ShortestGap = 0.045;

    /// <summary>The seconds of silence after a tune's last take, and between two takes.</summary>
    private const float Rest = 90;
    private const float Breath = 3;

    /// <summary>If nobody has touched anything for this many seconds, no other take begins until somebody does.</summary>
    private const double Deserted = 600;
    private const float LookEvery = 5;

    private readonly World world;
    private readonly Mixer mixer = new();
    private readonly SoundLibrary library;
    private readonly Random takes = new(1);
    private readonly Dictionary<string, (double At, int Take)> played = new(StringComparer.OrdinalIgnoreCase);
    private readonly HashSet<string> resting = [];

    /// <summary>The number of the current take of each tune.</summary>
    private readonly Dictionary<string, int> turns = [];
    private float effectVolume = 1;
    private float musicVolume = 1;
    private bool effectsMuted;
    private bool musicMuted;
    private IListener? listener;

    internal Sound(World world)
    {
        this.world = world;
        library = new SoundLibrary(Path.Combine(world.Options.AssetFolder, "sounds"), world.Log);
        mixer.Tired += (tune, fade) => world.Post(() => LetRest(SoundLibrary.NameOf(tune.Name), (float)fade));
    }

    /// <summary>The names of all sounds: the sound files in the asset folder, without extension.</summary>
    public IReadOnlyCollection<string> Names => library.Names;

    /// <summary>The volume of all effects, from 0 to 1. It also applies to those already playing.</summary>
    public float EffectVolume
    {
        get => effectVolume;
        set => Set(ref effectVolume, Math.Clamp(value, 0, 1));
    }

    /// <summary>The music's volume, from 0 to 1. Changing it ends a pause of the music, so that the player can hear the new volume.</summary>
    public float MusicVolume
    {
        get => musicVolume;
        set
        {
            if (value == musicVolume)
                return;
            Set(ref musicVolume, Math.Clamp(value, 0, 1));
            if (resting.Remove(Music ?? ""))
                Follow();
        }
    }

    public bool EffectsMuted
    {
        get => effectsMuted;
        set => Set(ref effectsMuted, value);
    }

    public bool MusicMuted
    {
        get => musicMuted;
        set => Set(ref musicMuted, value);
    }

    /// <summary>The name of the last tune that was chosen, even if it isn't playing.</summary>
    public string? Music { get; private set; }

    /// <summary>Whether the music is on. It may be in one of its pauses.</summary>
    public bool IsMusicPlaying { get; private set; }

    /// <summary>Raised for recordings when a sound starts, with its file and the position in seconds.</summary>
    internal event Action<string, double>? Started;

    /// <summary>Plays an effect once, optionally after some seconds of game time. With "alone", the music is quieter meanwhile.</summary>
    public void Play(string name, float delay = 0, bool alone = false)
    {
        if (delay > 0)
        {
            world.Runner.CallLater(() => Play(name, 0, alone), delay);
            return;
        }
        var (now, files) = (world.Clock.UnscaledNow, library.TakesOf(name));
        var known = played.TryGetValue(name, out var last);
        if (files.Count == 0 || (known && now - last.At < ShortestGap))
            return;
        // Never play the same take twice in a row.
        var take = known && files.Count > 1 ? (last.Take + takes.Next(1, files.Count)) % files.Count : takes.Next(files.Count);
        played[name] = (now, take);
        listener?.Order(() =>
        {
            if (library.Effect(files[take]) is { } clip)
                mixer.PlayEffect(clip, alone);
        });
        Started?.Invoke(Path.GetFileNameWithoutExtension(files[take]), 0);
    }

    /// <summary>Cross-fades to a tune, which continues where it was last stopped. Does nothing if it is already playing.</summary>
    public void PlayMusic(string name)
    {
        if (IsMusicPlaying && Music == name)
            return;
        Music = name;
        IsMusicPlaying = true;
        Follow();
    }

    public void StopMusic()
    {
        if (!IsMusicPlaying)
            return;
        IsMusicPlaying = false;
        resting.Clear();
        Follow();
    }

    public void Dispose() => Close();

    /// <summary>Connects the output: by default, the sound device.</summary>
    internal void Open(Func<Mixer, IListener>? listen = null)
    {
        listener = listen?.Invoke(mixer) ?? new Speaker(mixer, world.Log);
        Task.Run(library.ReadAll);
        if (IsMusicPlaying)
            Follow();
    }

    internal void Close()
    {
        listener?.Dispose();
        listener = null;
    }

    /// <summary>Called when the player switches to another window, or back.</summary>
    internal void SetAway(bool away)
    {
        mixer.Away = away;
        listener?.Wake();
    }

    /// <summary>Has the mixer play the current take of the chosen tune, or none if the music is off or in a pause.</summary>
    private void Follow()
    {
        var path = IsMusicPlaying && !resting.Contains(Music!) && library.TakesOf(Music!) is { Count: > 0 } takes ? takes[TurnOf(Music!) % takes.Count] : null;
        listener?.Order(() =>
        {
            var tune = path is null ? null : library.Music(path);
            if (tune is not null)
                Started?.Invoke(tune.Name, tune.Place);
            mixer.PlayMusic(tune);
        });
    }

    /// <summary>The number of the take to play. Each day starts with another one, for players who never listen to the end.</summary>
    private int TurnOf(string tune) => turns.TryGetValue(tune, out var turn) ? turn : turns[tune] = world.Clock.Date.DayOfYear;

    private void LetRest(string name, float fade)
    {
        resting.Add(name);
        var isLast = ++turns[name] % library.TakesOf(name).Count == 0;
        world.Runner.CallLater(() => GoOn(name), fade + (isLast ? Rest : Breath));
    }

    private void GoOn(string name)
    {
        if (Music == name && world.Input.StillSeconds > Deserted)
            world.Runner.CallLater(() => GoOn(name), LookEvery);
        else if (resting.Remove(name) && Music == name)
            Follow();
    }

    private void Set<T>(ref T field, T value)
    {
        field = value;
        mixer.EffectVolume = effectsMuted ? 0 : effectVolume;
        mixer.MusicVolume = musicMuted ? 0 : musicVolume;
        listener?.Wake();
    }
}
