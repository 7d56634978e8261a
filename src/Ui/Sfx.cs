namespace Gridwise.Ui;

/// <summary>The game's sound effects, at the player's volume.</summary>
public static class Sfx
{
    /// <summary>The music makes room for it: their beats differ.</summary>
    private const string Jingle = "PuzzleCompleteJingle";

    /// <summary>Whether there are sound effects at all.</summary>
    public static WorldLocal<Func<bool>> IsAllowed { get; } = new(static () => static () => true);

    /// <summary>Plays an effect, now or later. At volume 0 nothing is kept for later either.</summary>
    public static void Play(string name, float delay = 0)
    {
        var sound = World.Current.Sound;
        if (sound.EffectVolume > 0 && IsAllowed.Value()) sound.Play(name, delay, alone: name == Jingle);
    }

    public static void OnVolumeChanged(float volume) => World.Current.Sound.EffectVolume = volume;
}
