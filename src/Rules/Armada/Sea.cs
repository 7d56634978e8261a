namespace Gridwise.Rules.Armada;

/// <summary>The solved sea: its fleet, and the number of boat cells in each line. Cells are numbered row by row; lines are the rows and then the columns.</summary>
public sealed class Sea
{
    private readonly aCellState[] cells;
    private readonly bool[] given;
    private readonly int[] numbers;
    private readonly (int Column, int Row)[] places;

    /// <param name="given">The cells that are printed, for all to see.</param>
    public Sea(int width, int height, aCellState[] cells, bool[] given)
    {
        (Width, Height, this.cells, this.given) = (width, height, cells, given);
        numbers = new int[width + height];
        places = new (int, int)[cells.Length];
        for (var cell = 0; cell < cells.Length; cell++) places[cell] = (cell % width, cell / width);
        for (var cell = 0; cell < cells.Length; cell++)
        {
            if (!IsBoat(cell)) continue;
            numbers[cell / width]++;
            numbers[height + cell % width]++;
        }
        Boats = Boat.Find(cells, width);
        foreach (var boat in Boats) Fleet[boat.Length]++;
    }

    public int Width { get; }

    public int Height { get; }

    public int Count => cells.Length;

    public IReadOnlyList<Boat> Boats { get; }

    /// <summary>How many boats there are of each length.</summary>
    public int[] Fleet { get; } = new int[ArmadaContent.LongestBoat + 1];

    /// <summary>How many boat cells each line holds.</summary>
    public IReadOnlyList<int> Numbers => numbers;

    public aCellState this[int cell] => cells[cell];

    public bool IsBoat(int cell) => cells[cell] != aCellState.Water;

    public bool IsGiven(int cell) => given[cell];

    /// <summary>The cell so many columns and rows away; -1 beyond the shore.</summary>
    public int Beside(int cell, int x, int y)
    {
        var (column, row) = places[cell];
        (x, y) = (column + x, row + y);
        return (uint)x < (uint)Width && (uint)y < (uint)Height ? y * Width + x : -1;
    }

    /// <summary>A cell of a line, counted from the left or from above.</summary>
    public int CellOf(int line, int place) => line < Height ? line * Width + place : place * Width + line - Height;

    /// <summary>Where a line begins, the step from cell to cell, and how many cells it has.</summary>
    public (int First, int Step, int Length) CellsOf(int line) => line < Height ? (line * Width, 1, Width) : (line - Height, Width, Height);

    public int LengthOf(int line) => line < Height ? Width : Height;
}
