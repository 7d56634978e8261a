namespace Gridwise.Ui;

/// <summary>Plays sound effects at the player's volume.</summary>
public static class Sfx
{
    /// <summary>The music is lowered during this jingle, as their rhythms clash.</summary>
    private const string Jingle = "PuzzleCompleteJingle";

    /// <summary>Whether the game's switches allow sound effects.</summary>
    public static WorldLocal<Func<bool>> IsAllowed { get; } = new(static () => static () => true);

    /// <summary>Plays an effect, optionally after a delay. At volume 0, delayed effects are dropped, too.</summary>
    public static void Play(string name, float delay = 0)
    {
        var sound = World.Current.Sound;
        if (sound.EffectVolume > 0 && IsAllowed.Value())
            sound.Play(name, delay, alone: name == Jingle);
    }

    public static void OnVolumeChanged(float volume) => World.Current.Sound.EffectVolume = volume;
}
