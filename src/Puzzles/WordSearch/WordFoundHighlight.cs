namespace Gridwise.Puzzles.WordSearch;

/// <summary>A bar around letters in a straight line: either the player's current selection, or a found word.</summary>
public sealed class WordFoundHighlight : IBoardPart
{
    private const float Settles = 0.4f;

    private Glide found;

    public int Start { get; set; }

    public int End { get; set; }

    /// <summary>The progress from 0 to 1 with which it changes to the look of a found word.</summary>
    public float Found => found.Value;

    public void SetFound(bool animate) => found.To(1, animate ? Settles : 0);

    public bool Step(float frameTime) => found.Step(frameTime);
}
