namespace Gridwise.AppFrame;

/// <summary>The player's options.</summary>
public sealed class SettingsPanel : Component
{
    public void Show() { }

    public void Hide() { }
}
