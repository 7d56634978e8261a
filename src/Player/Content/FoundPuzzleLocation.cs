namespace Gridwise.Player.Content;

/// <summary>A puzzle, with the issue and page that it is on.</summary>
public sealed class FoundPuzzleLocation
{
    public PuzzleType type { get; set; }
    public int ID { get; set; }
    public Issue? issue { get; set; }

    /// <summary>The page's index in the issue, or -1 if not found.</summary>
    public int page { get; set; } = -1;

    public bool awarded { get; set; }
}
