namespace Gridwise.Puzzles.PicturePath;

/// <summary>A line from a number to a loose end, with its length so far at the head.</summary>
/// <param name="path">Cell by cell from the number on.</param>
public sealed class IncompletePath(List<int> path, Color color)
{
    public List<int> UserPath => path;

    public Color Color => color;

    /// <summary>Its head is under the player's hand.</summary>
    public bool InHand { get; set; }
}
