namespace Gridwise.Rules.Sudoku;

/// <summary>The kinds of reasoning to solve a board without guessing. Each level includes the previous ones.</summary>
public enum Reasoning
{
    /// <summary>A cell with one digit left, or a digit with one cell left in a row, column or block.</summary>
    Singles = 1,

    /// <summary>Locked candidates and pairs.</summary>
    Pairs = 2,

    /// <summary>XY-wings and X-wings.</summary>
    Wings = 3,

    /// <summary>Anything harder, which nobody should be asked to do.</summary>
    Guessing = 4,
}
