using Gridwise.Rules.Bridges;

namespace Gridwise.Puzzles.Bridges;

/// <summary>A puzzle of bridges: the islands with their numbers, the solution, and the player's bridges.</summary>
public sealed class PuzzleData_Bridges : PuzzleData
{
    private byte[] solution = [];

    /// <summary>The bridges that a difficulty reveals, for the last one that was asked for.</summary>
    private (PuzzleDifficulty Difficulty, byte[]? Bridges) given;

    public BridgeBoard Board { get; private set; } = new(new([]), []);

    /// <summary>The number of bridges in the solution. A double bridge counts as two.</summary>
    public int TotalBridges { get; private set; }

    /// <summary>Loads the puzzle from its content row and the player's save. False if the content is invalid.</summary>
    public bool Create(int w, int h, byte[]? stored, byte[]? save, int completed)
    {
        if (!BridgesContent.TryRead(stored, w, h, out var map, out solution))
            return false;
        (width, height) = ((short)w, (short)h);
        Board = new(map, solution);
        TotalBridges = solution.Sum(static bridges => bridges);
        Difficulty = PuzzleDifficulty.NotSpecified;
        TakeCompletion(completed);
        RestoreProgress(save);
        RenewReveal();
        needsSaving = false;
        return true;
    }

    /// <summary>If the player has removed all bridges, prepares those that the difficulty reveals again. Called when the puzzle is opened.</summary>
    public void RenewReveal()
    {
        if (Board.Count == 0 && !DifficultyRevealAvailable && Difficulty is PuzzleDifficulty.Easy or PuzzleDifficulty.Medium && !Completed)
            Restart();
    }

    protected override void Clear() => Board.Place([]);

    protected override void PrepareDifficulty()
    {
        if (Difficulty is PuzzleDifficulty.Easy or PuzzleDifficulty.Medium)
            PrepareReveal(() => Board.Place(FindGiven()));
    }

    /// <summary>The bridges that the chosen difficulty reveals.</summary>
    private byte[] FindGiven()
    {
        if (given.Bridges is { } known && given.Difficulty == Difficulty)
            return known;
        var board = new BridgeBoard(Board.Map, solution);
        var share = Difficulty switch
        {
            PuzzleDifficulty.Easy => 40,
            PuzzleDifficulty.Medium => 20,
            _ => 0,
        };
        if (share > 0)
            BridgesHint.Reveal(board, solution, Math.Max(1, TotalBridges * share / 100), ID);
        var bridges = board.Bridges.ToArray();
        given = (Difficulty, bridges);
        return bridges;
    }

    public override byte[] GetSave() => BridgesContent.WriteBridges(Board.Map, Board.Bridges);

    protected override bool TryRestore(byte[] save)
    {
        if (!BridgesContent.TryReadBridges(save, Board.Map, out var bridges))
            return false;
        Board.Place(bridges);
        return true;
    }

    public override bool IsBlank() => Board.Count == 0 || Board.Bridges.SequenceEqual(FindGiven());

    public override void ForceCompleted()
    {
        Board.Place(solution);
        Completed = true;
        Blank = false;
        needsSaving = true;
    }

    /// <summary>Adds the bridges that help has built. Returns null if they would cross others, or an island would have too many.</summary>
    protected override byte[]? WithHelp(byte[] step, byte[] before, byte[] now)
    {
        var board = new BridgeBoard(Board.Map, solution);
        board.Place(Read(step));
        var (old, built) = (Read(before), Read(now));
        for (var lane = 0; lane < built.Length; lane++)
        {
            if (built[lane] - old[lane] is var added && added > board.Room(lane))
                return null;
            board.Add(lane, added);
        }
        return BridgesContent.WriteBridges(Board.Map, board.Bridges);

        byte[] Read(byte[] save) => BridgesContent.TryReadBridges(save, Board.Map, out var bridges) ? bridges : [];
    }

    protected override void ClearLastMove() => Board.Add(Array.FindLastIndex(solution, static bridges => bridges > 0), -1);

    public override void GetProgressForAnalytics(out float filledPercentage, out float errorPercentage)
    {
        filledPercentage = TotalBridges == 0 ? 0 : Board.Count * 100f / TotalBridges;
        errorPercentage = TotalBridges == 0 ? 0 : Enumerable.Range(0, solution.Length).Sum(lane => Math.Max(0, BridgesWrong(lane))) * 100f / TotalBridges;
    }

    /// <summary>Adds bridges to a lane or removes them. Can be undone in one step.</summary>
    public void JoinIslands(int lane, int change)
    {
        AddUndo(false);
        Board.Add(lane, change);
        ComputeBlank();
        needsSaving = true;
    }

    /// <summary>How many bridges too many a lane has. Negative if there are too few.</summary>
    public int BridgesWrong(int lane) => Board[lane] - solution[lane];

    public bool AnyErrors() => Enumerable.Range(0, solution.Length).Any(lane => BridgesWrong(lane) > 0);

    /// <summary>Finds the next bridges that can be deduced. False if every island has its bridges.</summary>
    public bool FindHint(Random random, out int lane, out int amount) => BridgesHint.TryFind(Board, solution, random, out lane, out amount);

    /// <summary>Whether the bridges match the stored solution, which is unique.</summary>
    public override bool IsCompleted() => Board.Bridges.SequenceEqual(solution);
}
