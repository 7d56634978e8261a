namespace Gridwise.Games.Crossword;

/// <summary>The clue of the chosen word, with its number on a tab; or what to do first.</summary>
public sealed class ClueCard : Component
{
    private const float Side = 28;

    // Set by the scene.
    public Panel Tab { get; set; } = null!;
    public Text ClueTitle { get; set; } = null!;
    public Text ClueText { get; set; } = null!;

    public void Show(string title, string clue, string letters)
    {
        ClueTitle.Value = title;
        Set(ClueTitle.PreferredWidth + 2 * Side, Theme.Ink, $"{Text.Escape(clue)} <color=#626E8A>{Text.Escape(letters)}</color>");
    }

    /// <summary>No word is chosen yet.</summary>
    public void ShowPrompt(string words)
    {
        ClueTitle.Value = "";
        Set(0, Theme.InkSoft, words);
    }

    private void Set(float tab, Color color, string words)
    {
        Tab.Node.Active = tab > 0;
        Tab.Rect.Place(0, 0, tab, Rect.Height);
        ClueText.Rect.Place(tab + Side, 0, Rect.Width - tab - 2 * Side, Rect.Height);
        ClueText.Color = color;
        ClueText.Value = words;
    }
}
