namespace Gridwise.Games.Crossword;

/// <summary>The clue of the chosen word, with its number on a tab.</summary>
public sealed class ClueCard : Component
{
    private const float Side = 28;

    // Set by the scene.
    public Panel Tab { get; set; } = null!;
    public Text ClueTitle { get; set; } = null!;
    public Text ClueText { get; set; } = null!;

    /// <summary>How far the words may reach.</summary>
    public float Room { get; set; }

    public void Show(string title, string clue, string letters)
    {
        ClueTitle.Value = title;
        var tab = ClueTitle.PreferredWidth + 2 * Side;
        Tab.Rect.Place(0, 0, tab, Rect.Height);
        ClueText.Rect.Place(tab + Side, 0, Room - tab - 2 * Side, Rect.Height);
        ClueText.Value = $"{Text.Escape(clue)} <color=#626E8A>{Text.Escape(letters)}</color>";
    }
}
