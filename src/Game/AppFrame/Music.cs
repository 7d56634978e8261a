namespace Gridwise.AppFrame;

/// <summary>The tune that plays behind the game.</summary>
public sealed class Music : Component
{
    public static void OnMusicVolumeChanged(float volume) { }

    public static void StartNewTune(string name) { }
}
