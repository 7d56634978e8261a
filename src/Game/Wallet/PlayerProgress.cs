namespace Gridwise.Wallet;

/// <summary>Level, points and achievements, hanging from the top of the screen.</summary>
public sealed class PlayerProgress : Component
{
    public void FadeOut() { }
    public void FadeIn() { }
    public void CloseMiniView() { }

    /// <summary>Opens the small strip of the home screen.</summary>
    public void OpenMini(bool animate) { }

    public void CloseMini() { }

    public void UpdateXP(bool animate) { }

    /// <summary>The bar's ground while it is closed.</summary>
    public Color ClosedColor { get; set; } = Theme.DeepBlue;

    public void SetToStart() { }
    public void SetToEnd() { }
    public void UpdateStats() { }
}
