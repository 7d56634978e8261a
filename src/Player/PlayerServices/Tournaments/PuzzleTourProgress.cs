namespace Gridwise.Player.PlayerServices;

/// <summary>How a puzzle that counts for a tournament was played, and its score once it is solved.</summary>
public sealed class PuzzleTourProgress
{
    public PuzzleDifficulty Difficulty { get; set; }

    public int PuzzleID { get; init; }

    /// <summary>0 for 4 cells a side, 1 for 6, 2 for 9.</summary>
    public int PuzzleSize { get; set; }

    /// <summary>What help has cost.</summary>
    public int HelperScore { get; set; }

    /// <summary>0 until it is solved.</summary>
    public int ScoreToSubmit { get; set; }

    /// <summary>The seconds of play.</summary>
    public int Ticks { get; set; }

    public PuzzleType Type { get; init; }

    /// <summary>The tournaments that it counts for.</summary>
    public IReadOnlyList<string> ActiveTournaments { get; set; } = [];

    /// <summary>It begins anew, unless it is the same board as before.</summary>
    public void Begin(int size, PuzzleDifficulty difficulty)
    {
        if ((size, difficulty) == (PuzzleSize, Difficulty)) return;
        (PuzzleSize, Difficulty, ScoreToSubmit, Ticks, HelperScore) = (size, difficulty, 0, 0, 0);
    }

    /// <summary>A score lies between a base that every solved puzzle has and a highest one, which takes speed and no help.</summary>
    public void Completed()
    {
        var (target, lowest, highest) = PuzzleSize switch { 0 => (20f, 10f, 400f), 1 => (40, 250, 750), _ => (60, 500, 1000) };
        var (timeShare, scoreShare) = Difficulty switch { PuzzleDifficulty.Easy => (0.3f, 0.7f), PuzzleDifficulty.Medium => (0.5f, 0.85f), _ => (1, 1) };
        var unhelped = Math.Clamp((1000 - 3 * HelperScore) * 0.001f, 0.1f, 1);
        var speed = Ticks == 0 ? 1.2f : Math.Clamp(target * timeShare / Ticks, 0.2f, 1.2f);
        ScoreToSubmit = (int)MathF.Round(scoreShare * lowest + (scoreShare * highest - scoreShare * lowest) * unhelped * speed);
    }
}
