namespace Gridwise.Puzzles.Framework;

/// <summary>What a cell holds where the player says of each whether something stands on it.</summary>
public enum Mark
{
    Blank,

    /// <summary>What the lines count: a car, a part of a boat.</summary>
    Piece,

    /// <summary>Nothing stands there: floor, water.</summary>
    Empty,

    /// <summary>Something printed that no line counts.</summary>
    Printed,
}
