namespace Gridwise.Puzzles.WordSearch;

/// <summary>A bar around letters that stand in a line: under the player's hand, or for good around a word.</summary>
public sealed class WordFoundHighlight : IBoardPart
{
    private const float Settles = 0.4f;

    private Glide found;

    public int Start { get; set; }

    public int End { get; set; }

    /// <summary>How far it has taken the look of a found word, 0 to 1.</summary>
    public float Found => found.Value;

    public void SetFound(bool animate) => found.To(1, animate ? Settles : 0);

    public bool Step(float frameTime) => found.Step(frameTime);
}
