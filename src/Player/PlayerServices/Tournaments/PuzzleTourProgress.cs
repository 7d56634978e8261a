namespace Gridwise.Player.PlayerServices;

/// <summary>How the player did on a puzzle that counts for a tournament, and the score once it is solved.</summary>
public sealed class PuzzleTourProgress
{
    public PuzzleDifficulty Difficulty { get; set; }

    public int PuzzleID { get; init; }

    /// <summary>The size of the grid: 0 for 4x4, 1 for 6x6, 2 for 9x9.</summary>
    public int PuzzleSize { get; set; }

    /// <summary>Penalty points for help.</summary>
    public int HelperScore { get; set; }

    /// <summary>The score; 0 until the puzzle is solved.</summary>
    public int ScoreToSubmit { get; set; }

    /// <summary>The seconds played.</summary>
    public int Ticks { get; set; }

    public PuzzleType Type { get; init; }

    /// <summary>The ids of the tournaments that it counts for.</summary>
    public IReadOnlyList<string> ActiveTournaments { get; set; } = [];

    /// <summary>Starts counting from zero, unless size and difficulty are the same as before.</summary>
    public void Begin(int size, PuzzleDifficulty difficulty)
    {
        if ((size, difficulty) == (PuzzleSize, Difficulty))
            return;
        PuzzleSize = size;
        Difficulty = difficulty;
        ScoreToSubmit = 0;
        Ticks = 0;
        HelperScore = 0;
    }

    /// <summary>Computes the score, between a minimum for any solved puzzle and a maximum for solving it fast and without help.</summary>
    public void Completed()
    {
        var (target, lowest, highest) = PuzzleSize switch
        {
            0 => (20f, 10f, 400f),
            1 => (40, 250, 750),
            _ => (60, 500, 1000),
        };
        var (timeShare, scoreShare) = Difficulty switch
        {
            PuzzleDifficulty.Easy => (0.3f, 0.7f),
            PuzzleDifficulty.Medium => (0.5f, 0.85f),
            _ => (1, 1),
        };
        var unhelped = Math.Clamp((1000 - 3 * HelperScore) * 0.001f, 0.1f, 1);
        var speed = Ticks == 0 ? 1.2f : Math.Clamp(target * timeShare / Ticks, 0.2f, 1.2f);
        ScoreToSubmit = (int)MathF.Round(scoreShare * lowest + (scoreShare * highest - scoreShare * lowest) * unhelped * speed);
    }
}
