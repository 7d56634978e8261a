namespace Gridwise.AppFrame;

/// <summary>Says that the issue on screen is being replaced by a newer one. It gives up waiting by itself.</summary>
public sealed class RemoteIssueUpdating : PassingNotice
{
    private const string Monthly = "A new edition of this issue has arrived", Special = "This special is being printed anew";

    public void ShowMonthly() => Show(Monthly);

    public void ShowSpecial() => Show(Special);

    protected override void TimeIsOver()
    {
        base.TimeIsOver();
        ScreenTransitions.instance?.HideIssueUpdating(false);
    }
}
