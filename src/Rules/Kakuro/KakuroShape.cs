namespace Gridwise.Rules.Kakuro;

/// <summary>The shape of a Kakuro: which cells are to be filled, and the runs that they form horizontally and vertically.
/// The clue is in the cell before each run.</summary>
public sealed class KakuroShape
{
    public const int LongestRun = 9;
    public const int LargestSide = 15;

    private readonly int runsAcross;

    /// <param name="isCell">For each cell, row by row, whether the player fills it.</param>
    public KakuroShape(int columns, bool[] isCell)
    {
        (Columns, Rows) = (columns, isCell.Length / columns);
        RunsOf = new (int, int)[isCell.Length];
        Types = new CellType[isCell.Length];
        var runs = new List<int[]>();
        foreach (var (step, clue) in new[] { (1, CellType.Sum_Row), (columns, CellType.Sum_Column) })
        {
            for (var place = 0; place < isCell.Length; place++)
            {
                if (isCell[place])
                {
                    Types[place] = CellType.Value;
                    continue;
                }
                var end = place + step;
                while (end < isCell.Length && isCell[end] && (step > 1 || end % columns > 0))
                    end += step;
                var length = (end - place) / step - 1;
                if (length == 0)
                    continue;
                Types[place] |= clue;
                int[] run = [.. Enumerable.Range(1, length).Select(cell => place + cell * step)];
                foreach (var cell in run)
                    RunsOf[cell] = clue == CellType.Sum_Row ? (runs.Count, 0) : (RunsOf[cell].Across, runs.Count);
                runs.Add(run);
                if (clue == CellType.Sum_Row)
                    runsAcross++;
            }
        }
        Runs = [.. runs];
        IsSound =
            Enumerable.Range(0, isCell.Length).All(cell => !isCell[cell] || cell >= columns && cell % columns > 0)
            && runs.TrueForAll(static run => run.Length <= LongestRun);
    }

    public int Columns { get; }

    public int Rows { get; }

    /// <summary>The cells of each run, in order: first all horizontal runs, then the vertical ones.</summary>
    public int[][] Runs { get; }

    /// <summary>The indices of the two runs that each cell belongs to.</summary>
    public (int Across, int Down)[] RunsOf { get; }

    public CellType[] Types { get; }

    /// <summary>Whether each cell belongs to two runs with clues, and each run has a valid length.</summary>
    public bool IsSound { get; }

    public bool IsAcross(int run) => run < runsAcross;

    /// <summary>The cell with a run's clue.</summary>
    public int ClueOf(int run) => Runs[run][0] - (IsAcross(run) ? 1 : Columns);
}
