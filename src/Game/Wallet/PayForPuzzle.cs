namespace Gridwise.Wallet;

/// <summary>Offers a locked puzzle.</summary>
public sealed class PayForPuzzle : PuzzlePopup
{
    protected override string TitleFor(Popup popup) => $"Unlock {PuzzleDataManager.GetPuzzleName(popup.puzzleType)}";
}
