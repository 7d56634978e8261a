namespace Gridwise.Puzzles.Framework;

/// <summary>The mark of a cell in a <see cref="CountedGame{TModel, TCell}"/>.</summary>
public enum Mark
{
    Blank,

    /// <summary>A piece that the numbers count, such as a car or a part of a boat.</summary>
    Piece,

    /// <summary>No piece, such as floor or water.</summary>
    Empty,

    /// <summary>Something given that the numbers don't count.</summary>
    Printed,
}
