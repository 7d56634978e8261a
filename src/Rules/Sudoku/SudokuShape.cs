namespace Gridwise.Rules.Sudoku;

/// <summary>How a Sudoku of one size is cut into rows, columns and blocks. Cells are numbered row by row.</summary>
public sealed class SudokuShape
{
    private static readonly SudokuShape small = new(4, 2, 2), middle = new(6, 3, 2), large = new(9, 3, 3);

    private SudokuShape(int side, int blockWidth, int blockHeight)
    {
        Side = side;
        BlockWidth = blockWidth;
        BlockHeight = blockHeight;
        AllDigits = (ushort)((1 << side) - 1);

        var cells = Enumerable.Range(0, side * side).ToArray();
        Houses =
        [
            .. cells.GroupBy(RowOf).Select(house => house.ToArray()),
            .. cells.GroupBy(ColumnOf).Select(house => house.ToArray()),
            .. cells.GroupBy(BlockOf).Select(house => house.ToArray()),
        ];
        Neighbours = [.. cells.Select(cell => Houses.Where(house => house.Contains(cell)).SelectMany(house => house).Distinct().Where(other => other != cell).Order().ToArray())];
        HouseCells = [.. Houses.SelectMany(house => house).Select(cell => (byte)cell)];
        NeighbourCells = [.. Neighbours.SelectMany(others => others).Select(cell => (byte)cell)];
        HousesOfCells = [.. cells.SelectMany(cell => new[] { RowOf(cell), side + ColumnOf(cell), 2 * side + BlockOf(cell) }).Select(house => (byte)house)];
        Blocks = [.. cells.Select(cell => (byte)BlockOf(cell))];
        Crossings = Crossing.All(this);
    }

    public int Side { get; }

    public int BlockWidth { get; }

    public int BlockHeight { get; }

    public int Cells => Side * Side;

    /// <summary>A bit for each digit of this size.</summary>
    public ushort AllDigits { get; }

    /// <summary>The cells of every row, then of every column, then of every block.</summary>
    public int[][] Houses { get; }

    /// <summary>For each cell, the others that share its row, column or block.</summary>
    public int[][] Neighbours { get; }

    /// <summary>For each cell the number of its block.</summary>
    public byte[] Blocks { get; }

    /// <summary>The houses in one row, side by side.</summary>
    internal byte[] HouseCells { get; }

    /// <summary>The neighbours in one row, side by side; every cell has as many.</summary>
    internal byte[] NeighbourCells { get; }

    /// <summary>The numbers of the three houses of every cell.</summary>
    internal byte[] HousesOfCells { get; }

    internal Crossing[] Crossings { get; }

    public static bool Exists(int side) => side is 4 or 6 or 9;

    public static SudokuShape For(int side) => side switch
    {
        4 => small,
        6 => middle,
        9 => large,
        _ => throw new ArgumentOutOfRangeException(nameof(side), side, "A Sudoku has 4, 6 or 9 cells a side."),
    };

    public int RowOf(int cell) => cell / Side;

    public int ColumnOf(int cell) => cell % Side;

    /// <summary>The number of a cell's block, counted row by row.</summary>
    public int BlockOf(int cell) => RowOf(cell) / BlockHeight * (Side / BlockWidth) + ColumnOf(cell) / BlockWidth;

    /// <summary>Whether every row, column and block holds every digit.</summary>
    public bool IsSolved(ReadOnlySpan<byte> digits)
    {
        if (digits.Length != Cells) return false;
        foreach (var house in Houses)
        {
            var seen = 0;
            foreach (var cell in house) seen |= 1 << (digits[cell] - 1);
            if (seen != AllDigits) return false;
        }
        return true;
    }
}
