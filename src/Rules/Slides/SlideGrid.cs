namespace Gridwise.Rules.Slides;

/// <summary>A grid with letters outside, which the player slides along their row or column into a cell. Cells are numbered row by row.</summary>
/// <param name="Solution">The cells, row by row. A lower-case letter has to come from its row, a capital from its column.
/// Anything else is given, or <see cref="Blank"/>.</param>
/// <param name="Letters">The places for letters outside the grid, some of which are empty.</param>
public sealed record SlideGrid(int Width, int Height, string Solution, IReadOnlyList<WaitingLetter> Letters)
{
    public const char Blank = '*';

    public static SlideGrid Empty { get; } = new(0, 0, "", []);

    public bool IsLetter(int cell) => char.IsAsciiLetter(Solution[cell]);

    /// <summary>Whether a letter can be slid into a cell.</summary>
    public bool Leads(int letter, int cell) =>
        !Letters[letter].IsEmpty && IsLetter(cell) && Letters[letter].Line == (Letters[letter].AlongRow ? cell / Width : cell % Width);

    /// <summary>Whether there is exactly one letter outside for each cell that needs one, in the right row or column.</summary>
    public bool IsSound()
    {
        var waiting = Letters.Where(static letter => !letter.IsEmpty).Order().ToList();
        return waiting.Count > 0 && waiting.SequenceEqual(Enumerable.Range(0, Solution.Length).Where(IsLetter).Select(NeededAt).Order());
    }

    /// <summary>The letter that solves a cell.</summary>
    public WaitingLetter NeededAt(int cell) => new(Solution[cell], char.IsAsciiLetterLower(Solution[cell]) ? cell / Width : cell % Width);
}
