namespace Gridwise.Puzzles.Crossword;

/// <summary>A clue in the list. Pressing it selects its word.</summary>
public sealed class ClueLine : Component
{
    private const float PageSize = 37;
    private const float PageNumber = 66;
    private const float PagePadding = 9;

    /// <summary>In the column: the space above and below the text, the space at its sides, the width of the number relative to the font size,
    /// and the line height.</summary>
    private const float Padding = 5;
    private const float Side = 12;
    private const float NumberShare = 1.5f;
    private const float LineHeight = 1.17f;

    private static readonly Color Solved = Color.Bytes(128, 138, 164);

    private string clue = "";
    private string length = "";
    private bool solved;
    private bool isNext;
    private bool inColumn;

    public required Panel Ground { get; init; }

    public required Text Number { get; init; }

    public required Text Words { get; init; }

    public void Write(int number, string words, string letters)
    {
        Number.Value = Numbers.Text(number);
        (clue, length) = (Text.Escape(words), Text.Escape(letters));
    }

    /// <summary>Sets the line's width, and adjusts its height to the text.</summary>
    public void LayOnPage(float width)
    {
        (inColumn, Number.Align, Words.LineHeight) = (false, TextAlign.Right, 0);
        Lay(PageSize, PagePadding, 0, PageNumber - 14, PageNumber, width - PageNumber - PagePadding);
    }

    public void LayInColumn(float width, float size)
    {
        var number = NumberShare * size;
        (inColumn, Number.Align, Words.LineHeight) = (true, TextAlign.Left, LineHeight);
        Lay(size, Padding, Side, number, Side + number, width - number - 2 * Side);
    }

    /// <param name="isNext">Whether this is the clue of the selected word.</param>
    public void Show(bool solved, bool isNext)
    {
        (this.solved, this.isNext) = (solved, isNext);
        Ground.Color = isNext ? Theme.Chosen : Theme.Paper;
        Print();
    }

    private void Print()
    {
        Number.Color = Words.Color =
            !solved || isNext ? Theme.Ink
            : inColumn ? Solved
            : Theme.InkFaint;
        // A non-breaking space keeps the length on the same line as the last word.
        var words = $"{clue}\u00a0{(!inColumn || solved || isNext ? length : $"<color=#626E8A>{length}</color>")}";
        Words.Value = solved ? $"<s>{words}</s>" : words;
    }

    private void Lay(float size, float padding, float left, float number, float words, float width)
    {
        Print();
        Number.Size = Words.Size = size;
        Number.Rect.Place(left, padding, number, size);
        Words.Rect.Place(words, padding, width, Words.PreferredHeight(width));
        Rect.Height = Words.Rect.Height + 2 * padding;
    }
}
