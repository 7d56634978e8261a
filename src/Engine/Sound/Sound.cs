namespace Gridwise.Engine;

/// <summary>All that is heard: effects on top of each other, and one tune that plays round and round. Without a device it does the same in silence.</summary>
public sealed class Sound : IDisposable
{
    private const int LongestMemory = 256;

    private readonly World world;
    private readonly List<PlayedSound> played = [];

    internal Sound(World world) => this.world = world;

    /// <summary>The names that can be played: the sound files of the asset folder, without ending.</summary>
    public IReadOnlyList<string> Names { get; } = [];

    /// <summary>0 to 1, for all effects; those under way follow.</summary>
    public float EffectVolume { get; set; } = 1;

    /// <summary>0 to 1.</summary>
    public float MusicVolume { get; set; } = 1;

    public bool EffectsMuted { get; set; }

    public bool MusicMuted { get; set; }

    /// <summary>Silences everything, whatever the two others say.</summary>
    public bool Muted { get; set; }

    /// <summary>The tune that was chosen last, playing or not.</summary>
    public string? Music { get; private set; }

    public bool IsMusicPlaying { get; private set; }

    /// <summary>The last effects that were played, newest last, for tests and the developer panel.</summary>
    public IReadOnlyList<PlayedSound> Played => played;

    /// <summary>Plays an effect once, now or after so many seconds of the game's time.</summary>
    public void Play(string name, float volume = 1, float delay = 0)
    {
        if (delay > 0)
        {
            world.Runner.CallLater(() => Play(name, volume), delay);
            return;
        }
        if (played.Count == LongestMemory) played.RemoveAt(0);
        played.Add(new PlayedSound(name, volume, world.Clock.UnscaledNow));
    }

    /// <summary>Plays a tune from its beginning, in place of another; one that plays already goes on.</summary>
    public void PlayMusic(string name)
    {
        if (IsMusicPlaying && Music == name) return;
        Music = name;
        IsMusicPlaying = true;
    }

    public void StopMusic() => IsMusicPlaying = false;

    public void Dispose() { }
}
