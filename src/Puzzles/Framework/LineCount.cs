namespace Gridwise.Puzzles.Framework;

/// <summary>How the number of pieces in a row or column compares to its number.</summary>
public enum LineCount
{
    /// <summary>Pieces are missing.</summary>
    Open,

    /// <summary>The number is right, but some cells aren't marked yet.</summary>
    Met,

    /// <summary>The number is right, and all cells are marked.</summary>
    Full,

    Exceeded,
}
