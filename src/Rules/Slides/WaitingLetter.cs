namespace Gridwise.Rules.Slides;

/// <summary>A letter outside the grid, at the end of a row or column.</summary>
/// <param name="Letter">The letter. Lower case slides along its row, a capital along its column; 0 for an empty place.</param>
/// <param name="Line">The index of the row or column.</param>
public readonly record struct WaitingLetter(char Letter, int Line) : IComparable<WaitingLetter>
{
    public bool IsEmpty => Letter == 0;

    public bool AlongRow => char.IsAsciiLetterLower(Letter);

    public char Capital => char.ToUpperInvariant(Letter);

    public int CompareTo(WaitingLetter other) => (Letter, Line).CompareTo((other.Letter, other.Line));
}
