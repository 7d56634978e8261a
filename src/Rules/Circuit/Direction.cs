namespace Gridwise.Rules.Circuit;

/// <summary>A side of a cell.</summary>
public enum Direction : byte
{
    NotSet = 0,
    North = 1,
    East = 2,
    South = 3,
    West = 4,
}

public static class Directions
{
    public static IReadOnlyList<Direction> All { get; } = [Direction.West, Direction.East, Direction.North, Direction.South];

    public static Direction Opposite(this Direction side) => side == Direction.NotSet ? side : (Direction)(((int)side + 1) % 4 + 1);

    /// <summary>The cell on this side of another; -1 beyond the edge. Cells are numbered row by row.</summary>
    public static int From(this Direction side, int cell, int columns, int rows) => side switch
    {
        Direction.North when cell >= columns => cell - columns,
        Direction.East when cell % columns < columns - 1 => cell + 1,
        Direction.South when cell < columns * (rows - 1) => cell + columns,
        Direction.West when cell % columns > 0 => cell - 1,
        _ => -1,
    };

    /// <summary>The side of a cell on which its neighbour lies.</summary>
    public static Direction To(int cell, int neighbour, int columns) =>
        neighbour == cell - columns ? Direction.North :
        neighbour == cell + 1 ? Direction.East :
        neighbour == cell + columns ? Direction.South : Direction.West;
}
