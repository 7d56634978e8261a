namespace Gridwise.AppFrame;

/// <summary>Says that the issue on screen is being replaced by a newer one.</summary>
public sealed class RemoteIssueUpdating : Component
{
    public void ShowMonthly() { }

    public void ShowSpecial() { }

    public void Hide() { }
}
