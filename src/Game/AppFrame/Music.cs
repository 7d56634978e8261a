namespace Gridwise.AppFrame;

/// <summary>The tune that plays behind the game.</summary>
public sealed partial class Music : Component
{
    public static void OnMusicVolumeChanged(float volume) { }
}
