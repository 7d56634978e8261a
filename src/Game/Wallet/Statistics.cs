namespace Gridwise.Wallet;

/// <summary>What the player has done since the first day.</summary>
public sealed partial class Statistics
{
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
