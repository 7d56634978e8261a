namespace Gridwise.Wallet;

/// <summary>Offers to unlock a puzzle.</summary>
public sealed class PayForPuzzle : PuzzlePopup
{
    protected override bool LendsDifficulty => VideoAds.OffersDifficulty;

    protected override string TitleFor(Popup popup) => StringTable.Get("pop_unlock_title", PuzzleDataManager.GetPuzzleName(popup.puzzleType));
}
