using Gridwise.Press.Kinds;

namespace Gridwise.Press.Composer;

/// <summary>A shelf of special issues, which holds the issues of one kind of puzzle.</summary>
/// <param name="Number">Parts its issue numbers from those of other shelves: an issue's number is ten times this, plus its place in the series.</param>
/// <param name="Code">The code by which the game finds the shelf.</param>
/// <param name="Name">What its covers say.</param>
/// <param name="Type">The kind's type number.</param>
/// <param name="IsColored">Whether it takes the kind's coloured puzzles or the others; null where that makes no difference.</param>
public sealed record Shelf(int Number, string Code, string Name, int Type, bool? IsColored = null)
{
    private const int PictureCross = 8;
    private const int ColoredClass = 3;

    /// <summary>Every shelf the game may have, in the order in which they are filled.</summary>
    public static IReadOnlyList<Shelf> All { get; } =
    [
        new(9, "sudo", "Sudoku", 9),
        new(8, "picx", "Picture Cross", PictureCross, IsColored: false),
        new(3, "xwrd", "Crossword", 3),
        new(18, "ksud", "Killer Sudoku", 18),
        new(10, "wsch", "Word Search", 10),
        new(28, "pcxc", "Picture Cross", PictureCross, IsColored: true),
        new(13, "noux", "Os and Xs", 13),
        new(2, "code", "Codeword", 2),
        new(6, "kaku", "Kakuro", 6),
        new(7, "onec", "One Clue", 7),
        new(11, "picp", "Picture Path", 11),
        new(12, "crss", "Cross Sum", 12),
        new(14, "futo", "Futoshiki", 14),
        new(15, "pics", "Picture Sweep", 15),
        new(16, "wsli", "Word Slide", 16),
        new(17, "quot", "Quote Slide", 17),
        new(19, "wsnk", "Word Snake", 19),
        new(20, "arma", "Armada", 20),
        new(21, "picb", "Picture Block", 21),
        new(22, "brid", "Bridges", 22),
        new(23, "char", "Charge Up", 23),
        new(24, "xout", "Cross Out", 24),
        new(25, "circ", "Circuits", 25),
        new(26, "lnkw", "Link Words", 26),
        new(27, "wgue", "Word Guess", 27),
    ];

    /// <summary>Issues that mix all kinds.</summary>
    public static Shelf Mixed { get; } = new(1, "vary", "Mixed Bag", 0);

    public IReadOnlyList<PrintedSize> SizesOf(PrintedKind kind) =>
        IsColored is { } colored ? [.. kind.Sizes.Where(size => size.Class == ColoredClass == colored)] : kind.Sizes;
}
