namespace Gridwise.Ui;

/// <summary>Plays the game's background music. At volume 0, nothing is played.</summary>
public static class Music
{
    private static readonly WorldLocal<string> Tune = new(() => "Tropical catchy short");

    /// <summary>Whether the game's switches allow music.</summary>
    public static WorldLocal<Func<bool>> IsAllowed { get; } = new(static () => static () => true);

    public static void StartNewTune(string name)
    {
        Tune.Value = name;
        OnMusicVolumeChanged(World.Current.Sound.MusicVolume);
    }

    public static void OnMusicVolumeChanged(float volume)
    {
        var sound = World.Current.Sound;
        sound.MusicVolume = volume;
        if (volume <= 0 || !IsAllowed.Value())
            sound.StopMusic();
        else if (!sound.IsMusicPlaying || sound.Music != Tune.Value)
            sound.PlayMusic(Tune.Value);
    }

    /// <summary>Silences the music while something else should be heard, such as a video.</summary>
    public static void Mute() => World.Current.Sound.MusicMuted = true;

    public static void Unmute() => World.Current.Sound.MusicMuted = false;
}
