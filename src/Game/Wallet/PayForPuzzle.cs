namespace Gridwise.Wallet;

/// <summary>Offers a locked puzzle.</summary>
public sealed class PayForPuzzle : PuzzlePopup
{
    private const float FootHeight = 132;

    /// <summary>At the foot of the page, or in the wide sheet's column, the tutorial tells how to begin a puzzle.</summary>
    public override (float Side, float Foot) StaysLight =>
        !Tutorial.IsDailyPageTutorialActive() || GameState.currentState != GameState.STATE.ShowingDailyPage ? default
        : WideSheet.IsShown ? (World.View.Width - PanelLayer.Darkened.Width, 0) : (0, FootHeight);

    protected override bool LendsDifficulty => VideoAds.OffersDifficulty;

    protected override string TitleFor(Popup popup) => StringTable.Get("pop_unlock_title", PuzzleDataManager.GetPuzzleName(popup.puzzleType));
}
