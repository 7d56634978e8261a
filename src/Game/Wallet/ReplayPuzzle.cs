/*
 * Records the restart before the base popup handles Yes, and books hard puzzles by returning true
 * at once, so base.Book isn't called for them.
 */
namespace Gridwise.Wallet;

/// <summary>Offers to play a solved puzzle again.</summary>
public sealed class ReplayPuzzle : PuzzlePopup
{
    protected override string TitleFor(Popup popup) => StringTable.Get("pop_replay_title");

    public override void YesButtonPressed()
    {
        Analytics.Record_PuzzleRestarted(popup.puzzleType);
        base.YesButtonPressed();
    }

    protected override bool Book(PuzzleDifficulty difficulty, int cost) => difficulty == PuzzleDifficulty.Hard || base.Book(difficulty, cost);
}
