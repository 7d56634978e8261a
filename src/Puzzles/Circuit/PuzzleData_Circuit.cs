using Gridwise.Rules.Circuit;

namespace Gridwise.Puzzles.Circuit;

/// <summary>A circuit: the solution, and the paths that the player has drawn.</summary>
public sealed partial class PuzzleData_Circuit : PuzzleData
{
    private CellData[] Solution = [];
    private CellData[] Player = [];

    /// <summary>Loads the puzzle from its content row and the player's save. False if the content is invalid.</summary>
    public bool Create(int w, int h, byte[]? data, byte[]? save, int completed)
    {
        if (w is < 1 or > CircuitContent.MostCells || h is < 1 or > CircuitContent.MostCells || CircuitContent.Read(data, w, h) is not { } solution)
            return false;
        (width, height, Solution) = ((short)w, (short)h, solution);
        Restart();
        TakeCompletion(completed);
        RestoreProgress(save);
        return true;
    }

    public CellData GetPlayerCellData(int cell) => Player[cell];

    protected override void Clear() => Player = [.. Solution.Select(static cell => cell with { State = 0 })];

    protected override void PrepareDifficulty()
    {
        var revealed = CircuitReveal.Count(width, Difficulty);
        if (revealed > 0)
        {
            PrepareReveal(() =>
            {
                foreach (var path in CircuitReveal.Paths(Player, revealed))
                    ExposePath(path);
            });
        }
    }

    public override byte[] GetSave() => [.. Player.SelectMany(static cell => new[] { cell.State, cell.PathCode })];

    protected override bool TryRestore(byte[] save)
    {
        if (save.Length != 2 * Solution.Length)
            return false;
        for (var cell = 0; cell < Player.Length; cell++)
        {
            Player[cell] = new CellData(save[2 * cell + 1], save[2 * cell]);
            // The saved bulbs have to match this puzzle.
            if (Player[cell].StartEnd != Solution[cell].StartEnd || Player[cell].StartEnd && Player[cell].PathCode != Solution[cell].PathCode)
                return false;
        }
        return true;
    }

    public override bool IsBlank() => Array.TrueForAll(Player, static cell => cell.Blank);

    public override void ForceCompleted()
    {
        Player = [.. Solution.Select(static cell => cell with { Locked = true })];
        Blank = false;
        Completed = true;
        needsSaving = true;
    }

    protected override void ClearLastMove()
    {
        var path = Player[^1].PathID;
        for (var cell = 0; cell < Player.Length; cell++)
            if (Player[cell].PathID == path)
                Player[cell].Clear();
    }

    public override void GetProgressForAnalytics(out float filledPercentage, out float errorPercentage)
    {
        var filled = Player.Count(static cell => !cell.Blank);
        var errors =
            Enumerable.Range(0, Player.Length).Count(IsWrong)
            + Bulbs(static bulb => bulb is { Start: true, Blank: false }).Count(start => Sparks(buildPath(start)).Any());
        filledPercentage = Player.Length == 0 ? 0 : filled * 100f / Player.Length;
        errorPercentage = Player.Length == 0 ? 0 : errors * 100f / Player.Length;
    }

    /// <summary>Whether there are any paths that could be wrong.</summary>
    public bool IsAnyDrawn() => Array.Exists(Player, static cell => cell is { Blank: false, Locked: false });

    /// <summary>Whether a cell's path differs from the solution.</summary>
    public bool IsWrong(int cell) => !Player[cell].Blank && Player[cell].PathID != Solution[cell].PathID;

    public bool AnyErrors() => Enumerable.Range(0, Player.Length).Any(IsWrong);

    /// <summary>The numbers of the paths that contain a wrong cell.</summary>
    public HashSet<int> GetWrongPaths() => [.. Enumerable.Range(0, Player.Length).Where(IsWrong).Select(cell => Player[cell].PathID)];

    /// <summary>Whether every cell is on a path that connects two bulbs without touching itself. It doesn't have to be the stored solution.</summary>
    public override bool IsCompleted() => Bulbs(static bulb => bulb.Start).Where(IsPathClosed).Sum(start => buildPath(start).Count) == Player.Length;

    /// <summary>Draws a path of the solution and locks it.</summary>
    public void ExposePath(int pathID)
    {
        for (var cell = 0; cell < Player.Length; cell++)
            if (Solution[cell].PathID == pathID)
                Player[cell] = Solution[cell] with { Locked = true };
        Blank = false;
        needsSaving = true;
    }

    /// <summary>Locks the paths that match the solution. They stay after undo.</summary>
    public void LockCorrectPaths() =>
        TakeHelp(() =>
        {
            var any = false;
            foreach (var start in Bulbs(static bulb => bulb is { Start: true, Locked: false }).Where(IsPathComplete))
            {
                var path = buildPath(start);
                if (path.Exists(IsWrong))
                    continue;
                foreach (var cell in path)
                    Player[cell].Locked = true;
                any = needsSaving = true;
            }
            return any;
        });

    /// <summary>Puts the locked paths into the older step. Paths that they cut end there.</summary>
    protected override byte[]? WithHelp(byte[] step, byte[] before, byte[] now)
    {
        var player = Player;
        return ChangeStep(step, now, () =>
        {
            for (var cell = 0; cell < Player.Length; cell++)
                if (player[cell].Locked)
                    Player[cell] = player[cell];
            foreach (var path in Player.Where(static cell => cell is { Blank: false, Locked: false }).Select(static cell => cell.PathID).ToHashSet())
                FixBrokenPath(path);
        });
    }

    /// <summary>Clears the parts of a path that aren't connected to a bulb any more, and connections that lead nowhere.</summary>
    private void FixBrokenPath(int number)
    {
        var kept = new HashSet<int>();
        foreach (var bulb in Bulbs(bulb => bulb.PathID == number && !bulb.Blank).ToArray())
        {
            var path = buildPath(bulb);
            if (Player[bulb].Start)
                Player[path[^1]].OutDir = Direction.NotSet;
            else
                Player[path[^1]].InDir = Direction.NotSet;
            kept.UnionWith(path);
        }
        for (var cell = 0; cell < Player.Length; cell++)
            if (Player[cell].PathID == number && !kept.Contains(cell))
                Player[cell].Clear();
    }
}
