namespace Gridwise.Ui;

/// <summary>The tune behind the game. At volume 0 nothing plays.</summary>
public static class Music
{
    private static readonly WorldLocal<string> Tune = new(() => "Tropical catchy short");

    public static void StartNewTune(string name)
    {
        Tune.Value = name;
        OnMusicVolumeChanged(GameSaveManager.MusicVolume);
    }

    public static void OnMusicVolumeChanged(float volume)
    {
        var sound = World.Current.Sound;
        sound.MusicVolume = volume;
        if (volume <= 0 || !CONFIGPU.GetBool("Audio_Music", true)) sound.StopMusic();
        else if (!sound.IsMusicPlaying || sound.Music != Tune.Value) sound.PlayMusic(Tune.Value);
    }

    /// <summary>Keeps the music down while something else is to be heard, such as a film.</summary>
    public static void Mute() => World.Current.Sound.MusicMuted = true;

    public static void Unmute() => World.Current.Sound.MusicMuted = false;
}
