namespace Gridwise.Puzzles.PicturePath;

/// <summary>A line that starts at a number and has a loose end, where its length is shown.</summary>
/// <param name="path">The cells of the line, starting with the number.</param>
public sealed class IncompletePath(List<int> path, Color color)
{
    public List<int> UserPath => path;

    public Color Color => color;

    /// <summary>Whether the player is drawing it.</summary>
    public bool InHand { get; set; }
}
