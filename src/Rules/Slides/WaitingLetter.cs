namespace Gridwise.Rules.Slides;

/// <summary>A letter that waits at the end of a line.</summary>
/// <param name="Letter">A small one slides along its row, a capital along its column; 0 where none waits.</param>
/// <param name="Line">The number of that row or column.</param>
public readonly record struct WaitingLetter(char Letter, int Line) : IComparable<WaitingLetter>
{
    public bool IsEmpty => Letter == 0;

    public bool AlongRow => char.IsAsciiLetterLower(Letter);

    public char Capital => char.ToUpperInvariant(Letter);

    public int CompareTo(WaitingLetter other) => (Letter, Line).CompareTo((other.Letter, other.Line));
}
