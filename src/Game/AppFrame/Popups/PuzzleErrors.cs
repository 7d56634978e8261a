namespace Gridwise.AppFrame;

/// <summary>Explains how a game marks errors, before it does.</summary>
public sealed class PuzzleErrors : MessagePopup
{
    /// <summary>The kind's own sign; set by the scene.</summary>
    public Icon Picture { get; set; } = null!;

    public override void Setup(Popup popup)
    {
        Picture.Picture = PuzzleDataManager.GetPuzzleIcon(popup.puzzleType);
        SetMessage(StringTable.Get("pop_error_title"), StringTable.Of(popup.puzzleType, "errors"));
    }
}
