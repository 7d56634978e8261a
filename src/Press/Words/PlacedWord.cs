namespace Gridwise.Press.Words;

/// <summary>A word with its place in a grid.</summary>
public readonly record struct PlacedWord(string Word, int X, int Y, bool Across)
{
    public int Right => Across ? X + Word.Length - 1 : X;

    public int Bottom => Across ? Y : Y + Word.Length - 1;
}
