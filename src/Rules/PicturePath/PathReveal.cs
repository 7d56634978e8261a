namespace Gridwise.Rules.PicturePath;

/// <summary>The paths that are joined for the player at the easier difficulties.</summary>
public static class PathReveal
{
    /// <summary>The longest that are given away.</summary>
    public static int Longest(PuzzleDifficulty difficulty) => difficulty switch { PuzzleDifficulty.Easy => 4, PuzzleDifficulty.Medium => 3, _ => 0 };
}
