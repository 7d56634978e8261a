namespace Gridwise.Rules.KillerSudoku;

/// <summary>Cells whose digits add up to a known sum: a cage, or what cages leave over of rows, columns and blocks.</summary>
internal struct SumRule
{
    public const int MostCells = 5;

    /// <summary>The cells, a byte each.</summary>
    public ulong Cells;

    public int Count;

    public int Sum;

    /// <summary>Whether the digits must all be different.</summary>
    public bool Different;

    /// <summary>The marks of the cells when the rule was last looked at.</summary>
    public ulong Seen;

    public readonly int Cell(int index) => (int)(Cells >> (8 * index) & 255);
}
