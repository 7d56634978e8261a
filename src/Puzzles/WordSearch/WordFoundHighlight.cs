namespace Gridwise.Puzzles.WordSearch;

/// <summary>A bar around letters in a straight line: either the player's current selection, or a found word.</summary>
public sealed class WordFoundHighlight
{
    public int Start { get; set; }

    public int End { get; set; }

    public bool Found { get; set; }
}
