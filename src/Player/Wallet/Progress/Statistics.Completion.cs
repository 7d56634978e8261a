namespace Gridwise.Player.Wallet;

/// <summary>Solved puzzles, and completed pages and issues.</summary>
public sealed partial class Statistics
{
    /// <summary>Raised after a solved puzzle has been counted.</summary>
    public static readonly WorldEvent<PuzzleType> PuzzleCounted = new();

    private const int SpecialPageBits = 0x70000000;

    /// <summary>The code under which a page of a special issue is recorded. Dated pages use their date code.</summary>
    public static int SpecialPageCode(int issueID, int pageNumber) => SpecialPageBits + issueID * 1000 + pageNumber;

    public static int PageCode(Issue issue, PageDefinition page) => issue.HasDate ? page.Date : SpecialPageCode(issue.dbID, page.PageNumber);

    /// <summary>Counts a solved puzzle, and returns the progress on its achievement ladder.</summary>
    public void completedPuzzle(PuzzleType type, int id, out AchievementAward award)
    {
        record.puzzlesCompleted[(int)type]++;
        AddXP(xpReward_Puzzle);
        var levelledUp = hasLevelledUp(type, out award);
        PuzzleCounted.Raise(type);
        if (id != -1)
        {
            if (levelledUp)
                Analytics.Record_Achievement(type, award.ToString());
            TellOfCompletion(type, id, award);
        }
        Saves?.SaveSettings();
    }

    /// <summary>Called when a puzzle that was already rewarded is solved again. Only suggestions and issues are updated.</summary>
    public void completedAwardedPuzzle(PuzzleType type, int id)
    {
        if (id == -1)
            return;
        TellOfCompletion(type, id, null);
        Saves?.SaveSettings();
    }

    /// <summary>Counts a puzzle that was solved on another computer. Its points are added by the next recount.</summary>
    public void completedPuzzle_Remote(PuzzleType type, int id)
    {
        record.puzzlesCompleted[(int)type]++;
        hasLevelledUp(type, out var award);
        GameSaveManager.tasks.PuzzleCompleted(type, id, award, true);
        if (PlayerActivity.Current.IsConfigured)
            ManageIssues.instance?.UpdatePuzzleCompleted(type, id, false);
        Saves?.SaveSettings();
    }

    /// <summary>Counts a completed page. False if it was counted before; otherwise also returns the progress on the ladders for pages and issues.</summary>
    public bool completedPage(int pageID, int date, int pageNumber, out AchievementAward? pageAward, out AchievementAward? issueAward, bool analytics)
    {
        pageAward = issueAward = null;
        var issue =
            date == 0
                ? PuzzleDataManager.instance?.GetIssueContainingPageID(pageID)
                : PuzzleDataManager.instance?.GetIssueContainingDate(ConvertCompressedDate(date));
        if (date == 0 && issue is null)
            return false;
        var code = date == 0 ? SpecialPageCode(issue!.dbID, pageNumber) : date;
        if (IsPageComplete(code))
            return false;
        record.pagesCompleted.Add(code);
        if (date == 0)
            pageAward = CompletedSpecialPage(issue!, pageNumber, analytics);
        else
            pageAward = CompletedDay(date, analytics);
        if (issue is not null)
            issueAward = CompleteIssue(issue, analytics);
        Saves?.SaveSettings();
        return true;
    }

    /// <summary>Counts a page that another computer's ledger has as completed.</summary>
    public void remoteCompletedPage(int pageCode)
    {
        if (IsPageComplete(pageCode))
            return;
        record.pagesCompleted.Add(pageCode);
        hasLevelledUp(IsSpecialPage(pageCode) ? AchievementRecord.CustomTypes.SpecialPage : AchievementRecord.CustomTypes.DailyPages, out _);
    }

    public void removeCompletedPage(int pageID, int date, int pageNumber)
    {
        var code = date;
        if (date == 0 && PuzzleDataManager.instance?.GetIssueContainingPageID(pageID) is { } issue)
            code = SpecialPageCode(issue.dbID, pageNumber);
        record.pagesCompleted.Remove(code);
        Saves?.SaveSettings();
    }

    public void removeCompletedIssue(int issueID)
    {
        if (record.issuesCompleted.Remove(issueID))
            Saves?.SaveSettings();
    }

    public void Recompute_StorePageComplete(int pageCode)
    {
        if (!IsPageComplete(pageCode))
            record.pagesCompleted.Add(pageCode);
    }

    public void Recompute_StoreIssueComplete(int issueID)
    {
        if (!IsIssueComplete(issueID))
            record.issuesCompleted.Add(issueID);
    }

    /// <summary>Sets the number of solved puzzles and the level that follows from it; false if nothing has changed.</summary>
    public bool SetPuzzlesCompleted(PuzzleType type, int count)
    {
        if (record.puzzlesCompleted[(int)type] == count)
            return false;
        record.puzzlesCompleted[(int)type] = count;
        record.achievementLevel[(int)type] = AchievementLadder.For(type).LevelAt(count);
        Saves?.SaveSettings();
        return true;
    }

    private static bool IsSpecialPage(int pageCode) => (pageCode & SpecialPageBits) != 0;

    private static void TellOfCompletion(PuzzleType type, int id, AchievementAward? award)
    {
        var suggested = GameSaveManager.tasks.PuzzleCompleted(type, id, award, false);
        ManageIssues.instance?.UpdatePuzzleCompleted(type, id, suggested);
    }

    private AchievementAward CompletedDay(int date, bool analytics)
    {
        if (analytics)
            Analytics.Record_PageCompleted(date);
        AddXP_Day(date);
        hasLevelledUp(AchievementRecord.CustomTypes.DailyPages, out var award);
        return award;
    }

    private AchievementAward CompletedSpecialPage(Issue issue, int pageNumber, bool analytics)
    {
        if (analytics)
            Analytics.Record_SpecialPageCompleted(issue.Title, pageNumber);
        AddXP_SpecialPage();
        hasLevelledUp(AchievementRecord.CustomTypes.SpecialPage, out var award);
        return award;
    }

    /// <summary>Counts the issue if all its pages are complete. Returns the progress on its ladder, or null.</summary>
    private AchievementAward? CompleteIssue(Issue issue, bool analytics)
    {
        if (IsIssueComplete(issue.dbID) || !issue.Pages.TrueForAll(page => IsPageComplete(issue, page)))
            return null;
        record.issuesCompleted.Add(issue.dbID);
        AchievementAward award;
        if (issue.HasDate)
        {
            if (analytics)
                Analytics.Record_IssueCompleted(issue.CompressedDate);
            AddXP_Month();
            hasLevelledUp(AchievementRecord.CustomTypes.Issues, out award);
            return award;
        }
        if (analytics)
            Analytics.Record_SpecialIssueCompleted(issue.Title);
        AddXP_SpecialIssue();
        hasLevelledUp(AchievementRecord.CustomTypes.SpecialIssues, out award);
        ManageIssues.instance?.SpecialIssueCompleted(issue);
        return award;
    }
}
