using Gridwise.Rules;
using Gridwise.Rules.ChargeUp;

namespace Gridwise.Press.Kinds.ChargeUp;

/// <summary>A randomly filled car park: every car has its own charger next to it, and no two cars touch.</summary>
internal sealed class CarPark
{
    private readonly int columns;
    private readonly int rows;
    private readonly CampsiteSolver solver = new();
    private readonly int[] order;

    // The cars of each row as bits, with an empty row and column on every side.
    private readonly int[] parked;

    public CarPark(int columns, int rows)
    {
        (this.columns, this.rows) = (columns, rows);
        order = [.. Enumerable.Range(0, columns * rows)];
        Cells = new CellType[order.Length];
        parked = new int[rows + 2];
        (InRows, InColumns) = (new int[rows], new int[columns]);
    }

    public CellType[] Cells { get; }

    /// <summary>The number of cars in each row and in each column.</summary>
    public int[] InRows { get; }

    public int[] InColumns { get; }

    /// <summary>The number of rows and columns without a car.</summary>
    public int EmptyLines => InRows.AsSpan().Count(0) + InColumns.AsSpan().Count(0);

    /// <summary>Places up to this many cars.</summary>
    public void Fill(int cars, SeededRandom random)
    {
        Array.Fill(Cells, CellType.Floor);
        Array.Clear(parked);
        Array.Clear(InRows);
        Array.Clear(InColumns);
        random.Mix(order.AsSpan());
        Span<int> free = stackalloc int[4];
        foreach (var cell in order)
        {
            if (cars == 0)
                break;
            var (x, y, count) = (cell % columns, cell / columns, 0);
            if (Cells[cell] != CellType.Floor || IsBesideCar(x, y))
                continue;
            if (x > 0 && Cells[cell - 1] == CellType.Floor)
                free[count++] = cell - 1;
            if (x < columns - 1 && Cells[cell + 1] == CellType.Floor)
                free[count++] = cell + 1;
            if (y > 0 && Cells[cell - columns] == CellType.Floor)
                free[count++] = cell - columns;
            if (y < rows - 1 && Cells[cell + columns] == CellType.Floor)
                free[count++] = cell + columns;
            if (count == 0)
                continue;
            Cells[cell] = CellType.Car;
            parked[y + 1] |= 2 << x;
            Cells[free[random.Next(count)]] = CellType.Charger;
            InRows[y]++;
            InColumns[x]++;
            cars--;
        }
    }

    /// <summary>Whether the solver finds every car, and the charger of each, without guessing.</summary>
    /// <param name="score">The solver's measure of how hard that was.</param>
    public bool CanBeSolved(out int score)
    {
        solver.Setup(Cells, InRows, InColumns);
        return solver.Solve(CampsiteSolver.HighestLevel, out _, out score);
    }

    /// <summary>How many cells the easiest difficulty leaves to the player.</summary>
    public int OpenAtEasy()
    {
        solver.Setup(Cells, InRows, InColumns);
        var open = Cells.Count(static type => type != CellType.Charger);
        return open - ChargeUpReveal.Cells(solver, PuzzleDifficulty.Easy).Count(cell => Cells[cell] != CellType.Charger);
    }

    private bool IsBesideCar(int x, int y) => ((parked[y] | parked[y + 1] | parked[y + 2]) & 7 << x) != 0;
}
