namespace Gridwise.Games.Crossword;

/// <summary>A clue in the list of a game. A press on it chooses its word.</summary>
public sealed class ClueLine : Component
{
    private string clue = "";

    // Set by the scene.
    public Panel Ground { get; set; } = null!;
    public Text Number { get; set; } = null!;
    public Text Words { get; set; } = null!;

    /// <summary>Writes the clue, and grows as high as that is.</summary>
    public void Write(int number, string words, float padding)
    {
        Number.Value = Numbers.Text(number);
        Words.Value = clue = Text.Escape(words);
        Words.Rect.Height = Words.PreferredHeight(Words.Rect.Width);
        Rect.Height = Words.Rect.Height + 2 * padding;
    }

    /// <param name="isNext">The next letter is meant for it.</param>
    public void Show(bool solved, bool isNext)
    {
        Ground.Color = isNext ? Theme.Chosen : Theme.Paper;
        Number.Color = Words.Color = solved && !isNext ? Theme.InkFaint : Theme.Ink;
        Words.Value = solved ? $"<s>{clue}</s>" : clue;
    }
}
