namespace Gridwise.Wallet;

/// <summary>What the player has done since the first day.</summary>
public sealed partial class Statistics
{
    /// <summary>The answer of all "days since" questions about what never was.</summary>
    public const int Never = -111111;

    public int PuzzlesCompleted => 0;

    public int numWelcomeMessagesShown;

    public void ShownWelcomeMessage() => numWelcomeMessagesShown++;

    public int ConsecutiveDailyRewards { get; set; }

    public int DaysSince_LastWelcomeMessage() => Never;

    public int DaysSince_LastDailyReward() => Never;

    public void ShownDailyReward() { }

    public static DateTime ConvertCompressedDate(int date) => new(date % 10_000, date / 10_000 % 100, date / 1_000_000);

    /// <summary>Books a solved puzzle; gives the achievements it brought, parted by ";".</summary>
    public void completedPuzzle(PuzzleType type, int id, out string achievements) => achievements = "";

    /// <summary>Notes the date code of the page whose puzzle is played; 0 for none.</summary>
    public void ActivePuzzleDate(int date) { }

    /// <summary>Books a page whose puzzles are all solved; true when it is new, and then with the achievements it brought.</summary>
    public bool completedPage(int pageID, int date, int pageNumber, out string pageAchievement, out string issueAchievement, bool analytics)
    {
        pageAchievement = issueAchievement = "";
        return false;
    }

    public void removeCompletedPage(int pageID, int date, int pageNumber) { }

    public void removeCompletedIssue(int issueID) { }

    /// <summary>Books a puzzle that was solved elsewhere.</summary>
    public void completedPuzzle_Remote(PuzzleType type, int id, int date, out string achievements) => achievements = "";

    public void completedAwardedPuzzle(PuzzleType type, int id) { }

    public bool IsPageComplete(int date) => false;

    public bool IsIssueComplete(int issueID) => false;

    public void RecordPageCompleteIfMissing(int date) { }

    public bool XP_NeedsSaving { get; set; }

    public static int GetCompressedDate(DateTime date) => date.Day * 1_000_000 + date.Month * 10_000 + date.Year;

    public int GetPuzzleCount(PuzzleType type) => 0;

    /// <summary>True when the count is a new one.</summary>
    public bool SetPuzzlesCompleted(PuzzleType type, int count) => false;

    public void Recompute_StorePageComplete(int pageCode) { }

    public void Recompute_StoreIssueComplete(int issueID) { }

    public void Recompute_PageIssueStats() { }

    public void ComputeXP() { }

    public void ValidateLadders() { }

    public bool validatePuzzlesCompleted() => false;

    public void addTime(int seconds) { }

    public string GetXP_SaveData() => "";

    public void LoadXP(string text, bool replace) { }

    public void Merge(Statistics other) { }

    /// <summary>-111111 when there never was one.</summary>
    public int SecondsSince_LastFreeToken() => -111111;

    public void ReceivedFreeToken() { }
}
