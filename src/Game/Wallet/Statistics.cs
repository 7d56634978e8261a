namespace Gridwise.Wallet;

/// <summary>What the player has done since the first day.</summary>
public sealed partial class Statistics
{
    public int GetPuzzleCount(PuzzleType type) => 0;

    public void SetPuzzlesCompleted(PuzzleType type, int count) { }

    public void Recompute_StorePageComplete(int pageCode) { }

    public void Recompute_StoreIssueComplete(int issueID) { }

    public void Recompute_PageIssueStats() { }

    public void ComputeXP() { }
}
