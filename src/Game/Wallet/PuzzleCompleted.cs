namespace Gridwise.Wallet;

/// <summary>The screen with the reward for a solved puzzle.</summary>
public sealed class PuzzleCompleted : Component
{
    /// <summary>Works out the reward and notes it in the save, before anything is shown.</summary>
    public static void AnnounceReward(PuzzleType type, int id, string achievements) { }

    public void Configure(bool rewarded, string achievements, bool startShowingPuzzle, PuzzleType type, int subType, int id, Texture? thumbnail, string title) { }

    public void FullyVisible() { }

    public void UpdateBonusCards(bool setScrollToStart) { }

    public void UpdateProgressCircle() { }
}
