namespace Gridwise.Quiz;

/// <summary>A letter of a word, or an empty place on a line for a missing one.</summary>
public sealed class LetterCell : Component
{
    private const float LineHeight = 6;

    public required Panel Ground { get; init; }
    public required Text Letter { get; init; }

    /// <summary>Shows a letter. A lower-case one is missing.</summary>
    public void Show(char letter, float left, float width, float height)
    {
        var missing = char.IsLower(letter);
        if (missing)
            Rect.Place(left, height - LineHeight, width, LineHeight);
        else
            Rect.Place(left, 0, width, height);
        Ground.Color = missing ? Theme.Action : Theme.PaperShade;
        Ground.Radius = missing ? 0 : 10;
        Letter.Value = missing ? "" : letter.ToString();
    }
}
