namespace Gridwise.Content;

/// <summary>The kinds of puzzle that can be played. A new game adds its line.</summary>
public static class PuzzleKinds
{
    private static readonly Dictionary<PuzzleType, PuzzleKind> ByType = new PuzzleKind[]
    {
    }.ToDictionary(kind => kind.Type);

    public static IEnumerable<PuzzleType> Playable => ByType.Keys;

    public static PuzzleKind? Find(PuzzleType type) => ByType.GetValueOrDefault(Cache(type));

    /// <summary>The type whose cache holds a type's models: the three crosswords share one.</summary>
    public static PuzzleType Cache(PuzzleType type) =>
        type is PuzzleType.Crossword_Challenger or PuzzleType.Crossword_Diamond ? PuzzleType.Crossword : type;
}
