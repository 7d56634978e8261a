namespace Gridwise.AppFrame;

/// <summary>Explains how a kind of puzzle marks errors, before it does so.</summary>
public sealed class PuzzleErrors : MessagePopup
{
    private const float FirstWobble = 0.75f;

    /// <summary>The icon of the kind; set by the scene.</summary>
    public Icon Picture { get; set; } = null!;

    /// <summary>The title and the icon; set by the scene.</summary>
    public IReadOnlyList<EyeCatcher> Wobbling { get; set; } = [];

    public override void Setup(Popup popup)
    {
        Picture.Picture = PuzzleDataManager.GetPuzzleIcon(popup.puzzleType);
        SetMessage(StringTable.Get("pop_error_title"), StringTable.Of(popup.puzzleType, "errors"));
    }

    public override void Appearing()
    {
        foreach (var part in Wobbling)
            part.Set(true, FirstWobble);
    }
}
