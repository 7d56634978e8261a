namespace Gridwise.AppFrame;

/// <summary>Explains how a game marks errors, before it does.</summary>
public sealed class PuzzleErrors : MessagePopup
{
    /// <summary>The kind's own sign; set by the scene.</summary>
    public Icon Picture { get; set; } = null!;

    public override void Setup(Popup popup)
    {
        Picture.Picture = PuzzleDataManager.GetPuzzleIcon(popup.puzzleType);
        SetMessage("Something is not right", popup.puzzleType switch
        {
            PuzzleType.PictureCross => "Incorrect cells will show a Warning",
            PuzzleType.Armada or PuzzleType.ChargeUp => "Incorrect cells will show a Red cross",
            PuzzleType.PictureBlock => "Incorrect blocks will show a Red Cross above the number",
            PuzzleType.Bridges => "Incorrect Islands and Bridges will light Red",
            _ => "Incorrect cells will light up Red",
        });
    }
}
