namespace Gridwise.Rules.Sudoku;

/// <summary>The rows, columns and blocks of a Sudoku of one size. Cells are numbered row by row.</summary>
public sealed class SudokuShape
{
    private static readonly SudokuShape small = new(4, 2, 2);
    private static readonly SudokuShape middle = new(6, 3, 2);
    private static readonly SudokuShape large = new(9, 3, 3);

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
        Neighbours =
        [
            .. cells.Select(cell =>
                Houses.Where(house => house.Contains(cell)).SelectMany(house => house).Distinct().Where(other => other != cell).Order().ToArray()
            ),
        ];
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

    /// <summary>The bits of all digits.</summary>
    public ushort AllDigits { get; }

    /// <summary>The cells of every house: first the rows, then the columns, then the blocks.</summary>
    public int[][] Houses { get; }

    /// <summary>For each cell, all others in its row, column and block.</summary>
    public int[][] Neighbours { get; }

    /// <summary>The index of each cell's block.</summary>
    public byte[] Blocks { get; }

    /// <summary>The cells of all houses in a single array.</summary>
    internal byte[] HouseCells { get; }

    /// <summary>The neighbours of all cells in a single array. Every cell has the same number of them.</summary>
    internal byte[] NeighbourCells { get; }

    /// <summary>The indices of the three houses of every cell.</summary>
    internal byte[] HousesOfCells { get; }

    internal Crossing[] Crossings { get; }

    public static bool Exists(int side) => side is 4 or 6 or 9;

    public static SudokuShape For(int side) =>
        side switch
        {
            4 => small,
            6 => middle,
            9 => large,
            _ => throw new ArgumentOutOfRangeException(nameof(side), side, "A Sudoku has 4, 6 or 9 cells a side."),
        };

    public int RowOf(int cell) => cell / Side;

    public int ColumnOf(int cell) => cell % Side;

    /// <summary>The index of a cell's block, counted row by row.</summary>
    public int BlockOf(int cell) => RowOf(cell) / BlockHeight * (Side / BlockWidth) + ColumnOf(cell) / BlockWidth;

    /// <summary>Whether every row, column and block contains every digit.</summary>
    public bool IsSolved(ReadOnlySpan<byte> digits)
    {
        if (digits.Length != Cells)
            return false;
        foreach (var house in Houses)
        {
            var seen = 0;
            foreach (var cell in house)
                seen |= 1 << (digits[cell] - 1);
            if (seen != AllDigits)
                return false;
        }
        return true;
    }
}
