namespace Gridwise.Rules.Armada;

/// <summary>The solution of a board, with its boats and the number of boat cells in each line. Cells are numbered row by row.
/// Lines are the rows, followed by the columns.</summary>
public sealed class ArmadaSolution
{
    private readonly aCellState[] cells;
    private readonly bool[] given;
    private readonly int[] numbers;
    private readonly (int Column, int Row)[] places;

    /// <param name="given">The cells that the player sees from the start.</param>
    public ArmadaSolution(int width, int height, aCellState[] cells, bool[] given)
    {
        Width = width;
        Height = height;
        this.cells = cells;
        this.given = given;
        numbers = new int[width + height];
        places = new (int, int)[cells.Length];
        for (var cell = 0; cell < cells.Length; cell++)
            places[cell] = (cell % width, cell / width);
        for (var cell = 0; cell < cells.Length; cell++)
        {
            if (!IsBoat(cell))
                continue;
            numbers[cell / width]++;
            numbers[height + cell % width]++;
        }
        Boats = Boat.Find(cells, width);
        foreach (var boat in Boats)
            Fleet[boat.Length]++;
    }

    public int Width { get; }

    public int Height { get; }

    public int Count => cells.Length;

    public IReadOnlyList<Boat> Boats { get; }

    /// <summary>The number of boats of each length.</summary>
    public int[] Fleet { get; } = new int[ArmadaContent.LongestBoat + 1];

    /// <summary>The number of boat cells in each line.</summary>
    public IReadOnlyList<int> Numbers => numbers;

    public aCellState this[int cell] => cells[cell];

    public bool IsBoat(int cell) => cells[cell] != aCellState.Water;

    public bool IsGiven(int cell) => given[cell];

    /// <summary>The cell at this distance in columns and rows; -1 if it is outside the board.</summary>
    public int Beside(int cell, int x, int y)
    {
        var (column, row) = places[cell];
        (x, y) = (column + x, row + y);
        return (uint)x < (uint)Width && (uint)y < (uint)Height ? y * Width + x : -1;
    }

    /// <summary>The cell at a position in a line, counted from the left or the top.</summary>
    public int CellOf(int line, int place) => line < Height ? line * Width + place : place * Width + line - Height;

    /// <summary>A line's first cell, the step from one cell to the next, and the number of cells.</summary>
    public (int First, int Step, int Length) CellsOf(int line) => line < Height ? (line * Width, 1, Width) : (line - Height, Width, Height);

    public int LengthOf(int line) => line < Height ? Width : Height;
}
