namespace Gridwise.Puzzles.Framework;

/// <summary>How the number beside a row or column stands to what the line holds.</summary>
public enum LineCount
{
    /// <summary>Not reached yet.</summary>
    Open,

    /// <summary>Reached, with cells left to mark.</summary>
    Met,

    /// <summary>Reached, and all cells are marked.</summary>
    Full,

    Exceeded,
}
