using System.Globalization;

namespace Gridwise.Ui;

/// <summary>A volume control: a slider, its value as a percentage, and an icon that mutes and unmutes.</summary>
public sealed class VolumeControl : Component
{
    /// <summary>The seconds after which a volume is remembered for unmuting. Turning the slider down by keys passes many volumes that weren't meant.</summary>
    private const float Settling = 0.7f;

    // Set by the scene.
    public Slider Slider { get; set; } = null!;
    public Text Share { get; set; } = null!;
    public Icon Sign { get; set; } = null!;

    /// <summary>The icon's name when unmuted. The muted icon has the same name with "-off" added.</summary>
    public string Picture { get; set; } = "";

    /// <summary>The volume for unmuting if the player hasn't chosen one yet.</summary>
    public float Usual { get; set; }

    /// <summary>The last volume above 0 that the player has chosen. It is saved, as it may be needed after a restart.</summary>
    private float Last
    {
        get => World.Preferences.GetFloat($"volume.{Picture}", Usual);
        set => World.Preferences.SetFloat($"volume.{Picture}", value);
    }

    /// <summary>Raised with the new volume, repeatedly while the slider moves.</summary>
    public event Action<float>? Changed;

    /// <summary>Raised when the player has finished choosing.</summary>
    public event Action? Chosen;

    public void Show(float volume)
    {
        Remember(volume);
        Draw(volume);
    }

    public void Slide(float volume)
    {
        Draw(volume);
        Changed?.Invoke(volume);
    }

    public void Choose()
    {
        CallLater(Settle, Settling);
        Chosen?.Invoke();
    }

    /// <summary>Mutes, or restores the last volume.</summary>
    public void Switch()
    {
        Remember(Slider.Value);
        Slide(Slider.Value > 0 ? 0 : Last);
        Choose();
    }

    private void Settle() => Remember(Slider.Value);

    private void Remember(float volume)
    {
        if (volume > 0)
            Last = volume;
    }

    private void Draw(float volume)
    {
        Slider.SetQuietly(volume);
        Share.Value = string.Create(CultureInfo.InvariantCulture, $"{volume * 100:0}%");
        Sign.Picture = volume > 0 ? Picture : $"{Picture}-off";
    }
}
