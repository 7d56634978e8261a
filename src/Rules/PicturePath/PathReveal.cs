namespace Gridwise.Rules.PicturePath;

/// <summary>Chooses the paths that are revealed at the easier difficulties.</summary>
public static class PathReveal
{
    /// <summary>The maximum length of a revealed path.</summary>
    public static int Longest(PuzzleDifficulty difficulty) =>
        difficulty switch
        {
            PuzzleDifficulty.Easy => 4,
            PuzzleDifficulty.Medium => 3,
            _ => 0,
        };
}
