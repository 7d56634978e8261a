namespace Gridwise.Quiz;

/// <summary>One letter of a spelled word, or a gap: an empty place on a line.</summary>
public sealed class LetterCell : Component
{
    private const float LineHeight = 6;

    // Set by the scene.
    public Panel Ground { get; set; } = null!;
    public Text Letter { get; set; } = null!;

    /// <summary>A small letter is one that is missing.</summary>
    public void Show(char letter, float left, float width, float height)
    {
        var missing = char.IsLower(letter);
        if (missing) Rect.Place(left, height - LineHeight, width, LineHeight);
        else Rect.Place(left, 0, width, height);
        Ground.Color = missing ? Theme.Action : Theme.PaperShade;
        Ground.Radius = missing ? 0 : 10;
        Letter.Value = missing ? "" : letter.ToString();
    }
}
