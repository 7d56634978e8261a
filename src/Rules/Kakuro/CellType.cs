namespace Gridwise.Rules.Kakuro;

/// <summary>The types of cells in a Kakuro: unused, to be filled by the player, or with the clue for the run to the right, the run below, or both.</summary>
[Flags]
public enum CellType
{
    Blank = 0,
    Value = 1,
    Sum_Row = 2,
    Sum_Column = 4,
    Sum_Both = Sum_Row | Sum_Column,
}
