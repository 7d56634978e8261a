namespace Gridwise.Wallet;

/// <summary>Offers to unlock a puzzle.</summary>
public sealed class PayForPuzzle : PuzzlePopup
{
    private const float FootHeight = 132;

    /// <summary>The area that isn't darkened, as the tutorial explains there how to begin a puzzle: the footer, or the column of the wide sheet.</summary>
    public override (float Side, float Foot) StaysLight =>
        !Tutorial.IsDailyPageTutorialActive() || GameState.currentState != GameState.STATE.ShowingDailyPage ? default
        : WideSheet.IsShown ? (World.View.Width - PanelLayer.Darkened.Width, 0)
        : (0, FootHeight);

    protected override bool LendsDifficulty => VideoAds.OffersDifficulty;

    protected override string TitleFor(Popup popup) => StringTable.Get("pop_unlock_title", PuzzleDataManager.GetPuzzleName(popup.puzzleType));
}
