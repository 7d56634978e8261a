namespace Gridwise.Rules.Sudoku;

/// <summary>What it takes to solve a board without guessing; each step includes those before it.</summary>
public enum Reasoning
{
    /// <summary>A cell with one digit left, or a digit with one cell left in a row, column or block.</summary>
    Singles = 1,

    /// <summary>Digits locked into one line of a block, and pairs.</summary>
    Pairs = 2,

    /// <summary>Digits that three cells or two lines keep from others.</summary>
    Wings = 3,

    /// <summary>More than a person should have to do.</summary>
    Guessing = 4,
}
