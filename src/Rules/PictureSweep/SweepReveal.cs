namespace Gridwise.Rules.PictureSweep;

/// <summary>Chooses the numbers that are solved for the player at the easier difficulties.</summary>
public static class SweepReveal
{
    /// <summary>How many numbers are solved.</summary>
    public static int Squares(PuzzleDifficulty difficulty, int width) =>
        (difficulty, width) switch
        {
            (PuzzleDifficulty.Easy, < 9) => 3,
            (PuzzleDifficulty.Easy, < 11) => 4,
            (PuzzleDifficulty.Easy, _) => 6,
            (PuzzleDifficulty.Medium, < 9) => 1,
            (PuzzleDifficulty.Medium, < 11) => 2,
            (PuzzleDifficulty.Medium, _) => 3,
            _ => 0,
        };
}
