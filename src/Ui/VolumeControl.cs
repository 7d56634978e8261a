using System.Globalization;

namespace Gridwise.Ui;

/// <summary>A volume with its slider, its share in figures, and a sign that switches it off and on again.</summary>
public sealed class VolumeControl : Component
{
    /// <summary>On the way down by keys each step is a choice, and only one that stays for this long was meant.</summary>
    private const float Settling = 0.7f;

    // Set by the scene.
    public Slider Slider { get; set; } = null!;
    public Text Share { get; set; } = null!;
    public Icon Sign { get; set; } = null!;

    /// <summary>The sign while it is on. The one with "-off" behind its name is crossed out.</summary>
    public string Picture { get; set; } = "";

    /// <summary>What it is switched on at, if the player hasn't chosen anything yet.</summary>
    public float Usual { get; set; }

    /// <summary>What it was last left at while it could be heard, also before a restart. On the way down a slider passes everything.</summary>
    private float Last
    {
        get => World.Preferences.GetFloat($"volume.{Picture}", Usual);
        set => World.Preferences.SetFloat($"volume.{Picture}", value);
    }

    /// <summary>Raised with the new volume, again and again while the slider moves.</summary>
    public event Action<float>? Changed;

    /// <summary>Raised once it is chosen.</summary>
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

    /// <summary>Silences it, or brings back the volume it had.</summary>
    public void Switch()
    {
        Remember(Slider.Value);
        Slide(Slider.Value > 0 ? 0 : Last);
        Choose();
    }

    private void Settle() => Remember(Slider.Value);

    private void Remember(float volume)
    {
        if (volume > 0) Last = volume;
    }

    private void Draw(float volume)
    {
        Slider.SetQuietly(volume);
        Share.Value = string.Create(CultureInfo.InvariantCulture, $"{volume * 100:0}%");
        Sign.Picture = volume > 0 ? Picture : $"{Picture}-off";
    }
}
