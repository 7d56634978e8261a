namespace Gridwise.AppFrame;

/// <summary>Explains how a game marks errors, before it does.</summary>
public sealed class PuzzleErrors : MessagePopup
{
    /// <summary>The kind's own sign; set by the scene.</summary>
    public Icon Picture { get; set; } = null!;

    public override void Setup(Popup popup)
    {
        Picture.Picture = PuzzleDataManager.GetPuzzleIcon(popup.puzzleType);
        SetMessage("Something is not right", Kinds.Find(popup.puzzleType)?.ErrorWords ?? "");
    }
}
