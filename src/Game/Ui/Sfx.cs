namespace Gridwise.Ui;

/// <summary>The game's sound effects, at the player's volume.</summary>
public static class Sfx
{
    public static void Play(string name, float delay = 0)
    {
        if (CONFIGPU.GetBool("Audio_SFX", true)) World.Current.Sound.Play(name, 1, delay);
    }

    public static void OnVolumeChanged(float volume) => World.Current.Sound.EffectVolume = volume;
}
