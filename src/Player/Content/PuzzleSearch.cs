namespace Gridwise.Player.Content;

/// <summary>What the player looks for on the pages: kinds, in some of their sizes and difficulties.</summary>
public sealed class PuzzleSearch
{
    public static readonly PuzzleSearch Nothing = new();

    public List<PuzzleType> Types { get; } = [];
    public List<int> Sizes { get; } = [];
    public List<int> Difficulties { get; } = [];

    public bool IsOn => Types.Count > 0 || Sizes.Count > 0;

    public bool Finds(PuzzleOnAPage puzzle) => Types.Contains(puzzle.Type) && Sizes.Contains(puzzle.size) && Difficulties.Contains(puzzle.Difficulty);

    public void Clear()
    {
        Types.Clear();
        Sizes.Clear();
        Difficulties.Clear();
    }
}
