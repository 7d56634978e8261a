namespace Gridwise.Rules.Kakuro;

/// <summary>What a place of a Kakuro is: empty, a cell to fill, or the clue of the run to its right, of the one below it, or of both.</summary>
[Flags]
public enum CellType
{
    Blank = 0,
    Value = 1,
    Sum_Row = 2,
    Sum_Column = 4,
    Sum_Both = Sum_Row | Sum_Column,
}
