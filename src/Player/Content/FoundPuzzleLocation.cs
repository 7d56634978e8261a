namespace Gridwise.Player.Content;

/// <summary>Where a puzzle was found.</summary>
public sealed class FoundPuzzleLocation
{
    public PuzzleType type { get; set; }
    public int ID { get; set; }
    public Issue? issue { get; set; }

    /// <summary>The page's place in the issue, -1 when not found.</summary>
    public int page { get; set; } = -1;

    public bool awarded { get; set; }
}
