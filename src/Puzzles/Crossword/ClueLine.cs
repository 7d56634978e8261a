namespace Gridwise.Puzzles.Crossword;

/// <summary>A clue in the list of a game. A press on it chooses its word.</summary>
public sealed class ClueLine : Component
{
    private const float PageSize = 37, PageNumber = 66, PagePadding = 9;

    /// <summary>In the column: above and below the words, at their sides, what the number takes to their size, and from line to line.</summary>
    private const float Padding = 5, Side = 12, NumberShare = 1.5f, LineHeight = 1.17f;

    private static readonly Color Solved = Color.Bytes(128, 138, 164);

    private string clue = "", length = "";
    private bool solved, isNext, inColumn;

    public required Panel Ground { get; init; }

    public required Text Number { get; init; }

    public required Text Words { get; init; }

    public void Write(int number, string words, string letters)
    {
        Number.Value = Numbers.Text(number);
        (clue, length) = (Text.Escape(words), Text.Escape(letters));
    }

    /// <summary>Grows as high as the clue is.</summary>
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

    /// <param name="isNext">The next letter is meant for it.</param>
    public void Show(bool solved, bool isNext)
    {
        (this.solved, this.isNext) = (solved, isNext);
        Ground.Color = isNext ? Theme.Chosen : Theme.Paper;
        Print();
    }

    private void Print()
    {
        Number.Color = Words.Color = !solved || isNext ? Theme.Ink : inColumn ? Solved : Theme.InkFaint;
        // The length never stands alone on a line.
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
