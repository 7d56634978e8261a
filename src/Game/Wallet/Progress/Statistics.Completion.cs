namespace Gridwise.Wallet;

/// <summary>Solved puzzles, completed pages and issues.</summary>
public sealed partial class Statistics
{
    private const int SpecialPageBits = 0x70000000;

    /// <summary>The code that a special issue's page is recorded under; a dated page has its date code.</summary>
    public static int SpecialPageCode(int issueID, int pageNumber) => SpecialPageBits + issueID * 1000 + pageNumber;

    public static int PageCode(Issue issue, PageDefinition page) => issue.HasDate ? page.Date : SpecialPageCode(issue.dbID, page.PageNumber);

    /// <summary>Books a solved puzzle. What it did on the ladder of its kind comes as the level, or as "level:coins.tokens" when that is new.</summary>
    public void completedPuzzle(PuzzleType type, int id, out string achievements)
    {
        record.puzzlesCompleted[(int)type]++;
        AddXP(xpReward_Puzzle);
        var levelledUp = hasLevelledUp(type, out achievements);
        if (id != -1)
        {
            if (levelledUp) Analytics.Record_Achievement(type.ToString(), achievements);
            TellOfCompletion(type, id, achievements);
        }
        Saves?.SaveSettings();
    }

    /// <summary>A puzzle that was solved and rewarded before is solved again: only suggestions and issues hear of it.</summary>
    public void completedAwardedPuzzle(PuzzleType type, int id)
    {
        if (id == -1) return;
        TellOfCompletion(type, id, "");
        Saves?.SaveSettings();
    }

    /// <summary>Books a puzzle that was solved elsewhere. Its points come with the next recount.</summary>
    public void completedPuzzle_Remote(PuzzleType type, int id)
    {
        record.puzzlesCompleted[(int)type]++;
        hasLevelledUp(type, out var achievements);
        GameSaveManager.tasks.PuzzleCompleted(type, id, achievements, true);
        if (LoadGridwise.GameConfigured) ManageIssues.instance?.UpdatePuzzleCompleted(type, id, false);
        Saves?.SaveSettings();
    }

    /// <summary>Books a page whose puzzles are all solved; true when it is new, and then with what it did on the ladders of pages and issues.</summary>
    public bool completedPage(int pageID, int date, int pageNumber, out string pageAchievement, out string issueAchievement, bool analytics)
    {
        pageAchievement = issueAchievement = "";
        var issue = date == 0 ? PuzzleDataManager.instance?.GetIssueContainingPageID(pageID) : PuzzleDataManager.instance?.GetIssueContainingDate(ConvertCompressedDate(date));
        if (date == 0 && issue is null) return false;
        var code = date == 0 ? SpecialPageCode(issue!.dbID, pageNumber) : date;
        if (IsPageComplete(code)) return false;
        record.pagesCompleted.Add(code);
        if (date == 0) CompletedSpecialPage(issue!, pageNumber, out pageAchievement, analytics);
        else CompletedDay(date, out pageAchievement, analytics);
        if (issue is not null) issueAchievement = CompleteIssue(issue, analytics);
        Saves?.SaveSettings();
        return true;
    }

    /// <summary>Another computer's ledger knows a page as completed.</summary>
    public void remoteCompletedPage(int pageCode)
    {
        if (IsPageComplete(pageCode)) return;
        record.pagesCompleted.Add(pageCode);
        hasLevelledUp(IsSpecialPage(pageCode) ? Achievement.CustomTypes.SpecialPage : Achievement.CustomTypes.DailyPages, out _);
    }

    public void removeCompletedPage(int pageID, int date, int pageNumber)
    {
        var code = date;
        if (date == 0 && PuzzleDataManager.instance?.GetIssueContainingPageID(pageID) is { } issue) code = SpecialPageCode(issue.dbID, pageNumber);
        record.pagesCompleted.Remove(code);
        Saves?.SaveSettings();
    }

    public void removeCompletedIssue(int issueID)
    {
        if (record.issuesCompleted.Remove(issueID)) Saves?.SaveSettings();
    }

    public void Recompute_StorePageComplete(int pageCode)
    {
        if (!IsPageComplete(pageCode)) record.pagesCompleted.Add(pageCode);
    }

    public void Recompute_StoreIssueComplete(int issueID)
    {
        if (!IsIssueComplete(issueID)) record.issuesCompleted.Add(issueID);
    }

    /// <summary>True when the count is a new one. The level follows it.</summary>
    public bool SetPuzzlesCompleted(PuzzleType type, int count)
    {
        if (record.puzzlesCompleted[(int)type] == count) return false;
        record.puzzlesCompleted[(int)type] = count;
        record.achievementLevel[(int)type] = AchievementLadder.For(type).LevelAt(count);
        Saves?.SaveSettings();
        return true;
    }

    private static bool IsSpecialPage(int pageCode) => (pageCode & SpecialPageBits) != 0;

    private static void TellOfCompletion(PuzzleType type, int id, string achievement)
    {
        var suggested = GameSaveManager.tasks.PuzzleCompleted(type, id, achievement, false);
        ManageIssues.instance?.UpdatePuzzleCompleted(type, id, suggested);
    }

    private void CompletedDay(int date, out string achievement, bool analytics)
    {
        if (analytics) Analytics.Record_PageCompleted(date);
        AddXP_Day(date);
        hasLevelledUp(Achievement.CustomTypes.DailyPages, out achievement);
    }

    private void CompletedSpecialPage(Issue issue, int pageNumber, out string achievement, bool analytics)
    {
        if (analytics) Analytics.Record_SpecialPageCompleted(issue.Title, pageNumber);
        AddXP_SpecialPage();
        hasLevelledUp(Achievement.CustomTypes.SpecialPage, out achievement);
    }

    /// <summary>Books the issue once its last page is there; gives what it did on its ladder.</summary>
    private string CompleteIssue(Issue issue, bool analytics)
    {
        if (IsIssueComplete(issue.dbID) || !issue.Pages.TrueForAll(page => IsPageComplete(issue, page))) return "";
        record.issuesCompleted.Add(issue.dbID);
        string achievement;
        if (issue.HasDate)
        {
            if (analytics) Analytics.Record_IssueCompleted(issue.CompressedDate);
            AddXP_Month();
            hasLevelledUp(Achievement.CustomTypes.Issues, out achievement);
            return achievement;
        }
        if (analytics) Analytics.Record_SpecialIssueCompleted(issue.Title);
        AddXP_SpecialIssue();
        hasLevelledUp(Achievement.CustomTypes.SpecialIssues, out achievement);
        ManageIssues.instance?.SpecialIssueCompleted(issue);
        return achievement;
    }
}
