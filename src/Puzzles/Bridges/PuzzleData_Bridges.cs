using Gridwise.Rules.Bridges;

namespace Gridwise.Puzzles.Bridges;

/// <summary>Islands with their numbers, the bridges that solve them, and those the player has built.</summary>
public sealed class PuzzleData_Bridges : PuzzleData
{
    private byte[] solution = [];

    public BridgeBoard Board { get; private set; } = new(new([]), []);

    /// <summary>How many bridges solve the puzzle; a double one counts twice.</summary>
    public int TotalBridges { get; private set; }

    /// <summary>Fills the model from its content row and the player's save; false when the content makes no sense.</summary>
    public bool Create(int w, int h, byte[]? stored, byte[]? save, int completed)
    {
        if (!BridgesContent.TryRead(stored, w, h, out var map, out solution)) return false;
        (width, height) = ((short)w, (short)h);
        Board = new(map, solution);
        TotalBridges = solution.Sum(static bridges => bridges);
        Difficulty = PuzzleDifficulty.NotSpecified;
        TakeCompletion(completed);
        RestoreProgress(save);
        // A board that was left empty gets its first bridges again.
        if (Board.Count == 0 && DifficultyChosen && !Completed) Restart();
        needsSaving = false;
        return true;
    }

    protected override void Clear() => Board.Place([]);

    protected override void PrepareDifficulty()
    {
        var share = Difficulty switch { PuzzleDifficulty.Easy => 40, PuzzleDifficulty.Medium => 20, _ => 0 };
        if (share > 0) PrepareReveal(() => BridgesHint.Reveal(Board, solution, Math.Max(1, TotalBridges * share / 100), ID));
    }

    public override byte[] GetSave() => BridgesContent.WriteBridges(Board.Map, Board.Bridges);

    protected override bool TryRestore(byte[] save)
    {
        if (!BridgesContent.TryReadBridges(save, Board.Map, out var bridges)) return false;
        Board.Place(bridges);
        return true;
    }

    public override bool IsBlank() => Board.Count == 0;

    public override void ForceCompleted()
    {
        Board.Place(solution);
        Completed = true;
        Blank = false;
        needsSaving = true;
    }

    protected override void ClearLastMove() => Board.Add(Array.FindLastIndex(solution, static bridges => bridges > 0), -1);

    public override void GetProgressForAnalytics(out float filledPercentage, out float errorPercentage)
    {
        filledPercentage = TotalBridges == 0 ? 0 : Board.Count * 100f / TotalBridges;
        errorPercentage = TotalBridges == 0 ? 0 : Enumerable.Range(0, solution.Length).Sum(lane => Math.Max(0, BridgesWrong(lane))) * 100f / TotalBridges;
    }

    /// <summary>Adds bridges to a lane, or takes them away; one undo leads back.</summary>
    public void JoinIslands(int lane, int change)
    {
        AddUndo(false);
        Board.Add(lane, change);
        ComputeBlank();
        needsSaving = true;
    }

    /// <summary>How many bridges too many a lane has; below 0 for those it lacks.</summary>
    public int BridgesWrong(int lane) => Board[lane] - solution[lane];

    public bool AnyErrors() => Enumerable.Range(0, solution.Length).Any(lane => BridgesWrong(lane) > 0);

    /// <summary>The next bridges a reader could build; false when no island lacks any.</summary>
    public bool FindHint(Random random, out int lane, out int amount) => BridgesHint.TryFind(Board, solution, random, out lane, out amount);

    /// <summary>Only the stored solution counts, which no other arrangement equals.</summary>
    public override bool IsCompleted() => Board.Bridges.SequenceEqual(solution);
}
