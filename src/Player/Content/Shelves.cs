namespace Gridwise.Player.Content;

/// <summary>The home screen, as the catalogue sees it. The interfaces below are parts of it.</summary>
public interface IHomeScreen
{
    void SetStartIssues(Issue? introIssue, Issue? monthlyIssue, int page, bool today);

    void TasksChangedRemotely();
}

public interface ISuggestions
{
    void LinkSuggestions(bool animate);

    void IssueHidden(Issue issue);
}

public interface IMonthShelf
{
    void ClearSelectionMonthlyContainers();

    void AddSelectonMonthlyContainer(DateTime month, Issue issue, bool isNew);

    void SelectToday(Issue issue, int dayIndex, bool setupDP);
    void ForgetToday();

    void UpdateProgress(Issue issue, int page);

    void HilightPuzzles(PuzzleSearch wanted);
}

public interface ISpecialShelf
{
    Issue? MostCompleteSpecialIssue { get; }

    void AddIssue(Issue issue, string shelf, bool free, Issue? replaced);

    void UpdateProgress(Issue issue);

    void debug_UnlockAllIssues();
}

/// <summary>A button that searches the month for a kind of puzzle.</summary>
public interface IKindButton
{
    PuzzleType puzzleType { get; }

    bool Selected { get; set; }
}
