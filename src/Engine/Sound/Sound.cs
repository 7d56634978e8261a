using System.Collections.Concurrent;

namespace Gridwise.Engine;

/// <summary>All that is heard: effects on top of each other, and one tune that plays round and round. Without a device it does the same in silence.</summary>
public sealed class Sound : IDisposable
{
    /// <summary>Files up to this size are effects that must answer a press at once; they are read before they are needed.</summary>
    private const int EffectFileSize = 100_000;

    private readonly World world;
    private readonly Mixer mixer = new();
    private readonly Lazy<SortedDictionary<string, string>> files;
    private readonly ConcurrentDictionary<string, SoundClip?> clips = new(StringComparer.OrdinalIgnoreCase);
    private readonly HashSet<string> asked = [];
    private long askedIn;
    private float effectVolume = 1, musicVolume = 1;
    private bool effectsMuted, musicMuted;
    private Speaker? speaker;

    internal Sound(World world)
    {
        this.world = world;
        files = new(() => ListFiles(Path.Combine(world.Options.AssetFolder, "sounds")));
    }

    /// <summary>The names that can be played: the sound files of the asset folder, without ending.</summary>
    public IReadOnlyCollection<string> Names => files.Value.Keys;

    /// <summary>0 to 1, for all effects; those under way follow.</summary>
    public float EffectVolume { get => effectVolume; set => Set(ref effectVolume, Math.Clamp(value, 0, 1)); }

    /// <summary>0 to 1.</summary>
    public float MusicVolume { get => musicVolume; set => Set(ref musicVolume, Math.Clamp(value, 0, 1)); }

    public bool EffectsMuted { get => effectsMuted; set => Set(ref effectsMuted, value); }

    public bool MusicMuted { get => musicMuted; set => Set(ref musicMuted, value); }

    /// <summary>The tune that was chosen last, playing or not.</summary>
    public string? Music { get; private set; }

    public bool IsMusicPlaying { get; private set; }

    /// <summary>Plays an effect once, now or after so many seconds of the game's time. Several that ask for the same one in a frame make it no louder.</summary>
    public void Play(string name, float volume = 1, float delay = 0)
    {
        if (delay > 0)
        {
            world.Runner.CallLater(() => Play(name, volume), delay);
            return;
        }
        if (askedIn != world.Clock.Frame) asked.Clear();
        askedIn = world.Clock.Frame;
        if (asked.Add(name) && Knows(name)) speaker?.Order(() =>
        {
            if (Read(name) is { } clip) mixer.PlayEffect(clip, volume);
        });
    }

    /// <summary>Plays a tune from its beginning, in place of another; one that plays already goes on.</summary>
    public void PlayMusic(string name)
    {
        if (IsMusicPlaying && Music == name) return;
        Music = name;
        IsMusicPlaying = true;
        mixer.PlayMusic(null);
        if (Knows(name) && speaker is { Works: true }) Task.Run(() => StartMusic(name));
    }

    public void StopMusic()
    {
        if (!IsMusicPlaying) return;
        IsMusicPlaying = false;
        mixer.PlayMusic(null);
    }

    public void Dispose() => Close();

    /// <summary>Lets the player hear it, if the computer can play sounds.</summary>
    internal void Open()
    {
        speaker = new Speaker(mixer, world.Log);
        Task.Run(() =>
        {
            foreach (var (name, path) in files.Value)
                if (new FileInfo(path).Length <= EffectFileSize) Read(name);
        });
    }

    internal void Close()
    {
        speaker?.Dispose();
        speaker = null;
    }

    /// <summary>Holds all sounds where they are, or lets them go on.</summary>
    internal void Pause(bool pause)
    {
        if (speaker is not null) speaker.Paused = pause;
    }

    private bool Knows(string name)
    {
        if (files.Value.ContainsKey(name)) return true;
        world.Log.WarnOnce($"There is no sound named \"{name}\".");
        return false;
    }

    /// <summary>A tune takes a while to read; by then another may be wanted.</summary>
    private void StartMusic(string name)
    {
        if (Read(name) is not { } clip) return;
        world.Post(() =>
        {
            if (IsMusicPlaying && Music == name) mixer.PlayMusic(clip);
            speaker?.Wake();
        });
    }

    private SoundClip? Read(string name) => clips.GetOrAdd(name, _ =>
    {
        try
        {
            return SoundClip.Read(files.Value[name]);
        }
        catch (Exception exception)
        {
            world.Log.WarnOnce($"The sound \"{name}\" can't be read: {exception.Message}");
            return null;
        }
    });

    private void Set<T>(ref T field, T value)
    {
        field = value;
        mixer.EffectVolume = effectsMuted ? 0 : effectVolume;
        mixer.MusicVolume = musicMuted ? 0 : musicVolume;
    }

    private static SortedDictionary<string, string> ListFiles(string folder)
    {
        var found = new SortedDictionary<string, string>(StringComparer.OrdinalIgnoreCase);
        if (!Directory.Exists(folder)) return found;
        foreach (var path in Directory.EnumerateFiles(folder, "*.ogg", SearchOption.AllDirectories)) found.TryAdd(Path.GetFileNameWithoutExtension(path), path);
        return found;
    }
}
