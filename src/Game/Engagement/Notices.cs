namespace Gridwise.Engagement;

/// <summary>The notice centre. It comes with a later issue and has nothing to say until then.</summary>
public sealed class Notices : Component
{
    public void Show() { }
    public void Hide() { }
    public void StartUp() { }
    public void Tick() { }
    public void ShowPendingAnnouncment() { }
    public void RemoveNotice(int code) { }
    public void RemoveNotices(int first, int last) { }
}
