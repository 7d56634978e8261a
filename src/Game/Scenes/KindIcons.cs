namespace Gridwise.Scenes;

/// <summary>The sign of each kind of puzzle.</summary>
public static class KindIcons
{
    public static string Of(PuzzleType type) => type switch
    {
        PuzzleType.Custom => "snippet",
        PuzzleType.PictureCrossColor => "picturecross",
        PuzzleType.NoughtsCrosses => "noughts",
        PuzzleType.KillerSudoku => "killer",
        PuzzleType.Crossword_Challenger => "challenger",
        PuzzleType.Crossword_Diamond => "diamond",
        PuzzleType.WordSearch_Snake => "wordsnake",
        PuzzleType.Circuit => "circuits",
        _ => type.ToString().ToLowerInvariant(),
    };
}
