namespace Gridwise.AppFrame;

/// <summary>Explains how a kind of puzzle marks errors, before it does so.</summary>
public sealed class PuzzleErrors : MessagePopup
{
    /// <summary>The icon of the kind; set by the scene.</summary>
    public Icon Picture { get; set; } = null!;

    public override void Setup(Popup popup)
    {
        Picture.Picture = PuzzleDataManager.GetPuzzleIcon(popup.puzzleType);
        SetMessage(StringTable.Get("pop_error_title"), StringTable.Of(popup.puzzleType, "errors"));
    }
}
