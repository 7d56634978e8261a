namespace Gridwise.Wallet;

/// <summary>Level, points and achievements, hanging from the top of the screen.</summary>
public sealed class PlayerProgress : Component
{
    public void FadeOut() { }
    public void SetToStart() { }
    public void SetToEnd() { }
    public void UpdateStats() { }
}
