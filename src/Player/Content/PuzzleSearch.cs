namespace Gridwise.Player.Content;

/// <summary>A search for puzzles by kind, size and difficulty.</summary>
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
