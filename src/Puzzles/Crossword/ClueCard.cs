namespace Gridwise.Puzzles.Crossword;

/// <summary>Shows the clue of the selected word, with its number on a tab. It is hidden where all clues are visible.</summary>
public sealed class ClueCard : Component, IColumnPart
{
    private const float Side = 28;

    public required Panel Tab { get; init; }

    public required Text ClueTitle { get; init; }

    public required Text ClueText { get; init; }

    /// <summary>The available width for the text.</summary>
    public required float Room { get; init; }

    public float LayIn(float width, float height) => 0;

    public void LayOnPage() { }

    public void Show(string title, string clue, string letters)
    {
        ClueTitle.Value = title;
        var tab = ClueTitle.PreferredWidth + 2 * Side;
        Tab.Rect.Place(0, 0, tab, Rect.Height);
        ClueText.Rect.Place(tab + Side, 0, Room - tab - 2 * Side, Rect.Height);
        ClueText.Value = $"{Text.Escape(clue)} <color=#626E8A>{Text.Escape(letters)}</color>";
    }
}
