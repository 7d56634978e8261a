namespace Gridwise.Rules.Slides;

/// <summary>A grid whose letters wait outside of it, each to be slid along its line into a square. A square's number is row x width + column.</summary>
/// <param name="Solution">The squares, row by row: a small letter comes along its row, a capital along its column. All else is printed, or <see cref="Blank"/>.</param>
/// <param name="Letters">The places where letters wait; some are empty.</param>
public sealed record SlideGrid(int Width, int Height, string Solution, IReadOnlyList<WaitingLetter> Letters)
{
    public const char Blank = '*';

    public static SlideGrid Empty { get; } = new(0, 0, "", []);

    public bool IsLetter(int cell) => char.IsAsciiLetter(Solution[cell]);

    /// <summary>Whether a letter can be slid into a square.</summary>
    public bool Leads(int letter, int cell) =>
        !Letters[letter].IsEmpty && IsLetter(cell) && Letters[letter].Line == (Letters[letter].AlongRow ? cell / Width : cell % Width);

    /// <summary>Whether each square gets a letter of its own along its line, and no letter is left over.</summary>
    public bool IsSound()
    {
        var waiting = Letters.Where(static letter => !letter.IsEmpty).Order().ToList();
        return waiting.Count > 0 && waiting.SequenceEqual(Enumerable.Range(0, Solution.Length).Where(IsLetter).Select(NeededAt).Order());
    }

    /// <summary>The letter that solves a square.</summary>
    public WaitingLetter NeededAt(int cell) => new(Solution[cell], char.IsAsciiLetterLower(Solution[cell]) ? cell / Width : cell % Width);
}
