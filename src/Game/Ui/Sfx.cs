namespace Gridwise.Ui;

/// <summary>The game's sound effects.</summary>
public sealed partial class Sfx : Component
{
    public static void OnVolumeChanged(float volume) { }

    public static void Play(string name, float delay = 0) { }
}
