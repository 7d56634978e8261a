namespace Gridwise.Rules.KillerSudoku;

/// <summary>A group of cells with a known sum: a cage, or the cells that cages leave over in rows, columns and blocks.</summary>
internal struct SumRule
{
    public const int MostCells = 5;

    /// <summary>The indices of the cells, one byte each.</summary>
    public ulong Cells;

    public int Count;

    public int Sum;

    /// <summary>Whether the digits must all be different.</summary>
    public bool Different;

    /// <summary>The marks of the cells when the sum was last checked.</summary>
    public ulong Seen;

    public readonly int Cell(int index) => (int)(Cells >> (8 * index) & 255);
}
