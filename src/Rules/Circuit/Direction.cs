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

    /// <summary>The neighbour on this side of a cell; -1 if it is outside the board. Cells are numbered row by row.</summary>
    public static int From(this Direction side, int cell, int columns, int rows) =>
        side switch
        {
            Direction.North when cell >= columns => cell - columns,
            Direction.East when cell % columns < columns - 1 => cell + 1,
            Direction.South when cell < columns * (rows - 1) => cell + columns,
            Direction.West when cell % columns > 0 => cell - 1,
            _ => -1,
        };

    /// <summary>The side on which a neighbour is.</summary>
    public static Direction To(int cell, int neighbour, int columns) =>
        neighbour == cell - columns ? Direction.North
        : neighbour == cell + 1 ? Direction.East
        : neighbour == cell + columns ? Direction.South
        : Direction.West;
}
