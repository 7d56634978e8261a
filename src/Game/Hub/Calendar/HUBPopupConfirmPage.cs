namespace Gridwise.Hub;

/// <summary>Shows a day with its puzzles, and asks whether to play it.</summary>
public sealed class HUBPopupConfirmPage : PopupHandler
{
    /// <summary>Set by the scene.</summary>
    public HUBDay_Titles showingDay { get; set; } = null!;

    /// <summary>The page that the Play button will open.</summary>
    public Issue? activeIssue { get; private set; }
    public int activePage { get; private set; }

    public override PopupButton? BackAnswer => PopupButton.Cancel;

    public void Configure(HUBDay day, string title, Issue issue, int page)
    {
        (activeIssue, activePage) = (issue, page);
        showingDay.Show(day);
        showingDay.SetCentreText(title);
    }

    /// <summary>Updates the puzzles after the page has changed.</summary>
    public void Recompute(HUBDay day) => showingDay.Show(day);

    /// <summary>Opens the page, and there starts one of its puzzles.</summary>
    public void SegmentChosen(PuzzleOnAPage puzzle)
    {
        HUBScrollableCalendar.Choose(puzzle);
        Clicked_Play();
    }

    public void Clicked_Play() => Close(PopupButton.Play);

    public void Clicked_Cancel() => Close(PopupButton.Cancel);
}
