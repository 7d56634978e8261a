namespace Gridwise.Engagement;

/// <summary>The notice centre. There is none yet, and it has nothing to say.</summary>
public sealed class Notices : Component
{
    public void StartUp() { }
    public void ShowPendingAnnouncment() { }
    public void Hide() { }
}
