using Gridwise.Press.Kinds;
using Gridwise.Rules;

namespace Gridwise.Press.Composer;

/// <summary>A shelf of special issues, which holds the issues of one kind of puzzle.</summary>
/// <param name="Number">Parts its issue numbers from those of other shelves.</param>
/// <param name="Code">The code by which the game finds the shelf.</param>
/// <param name="Name">What its covers say.</param>
/// <param name="Type">Its kind of puzzle.</param>
/// <param name="IsColored">Whether it takes the kind's coloured puzzles or the others; null where that makes no difference.</param>
public sealed record Shelf(int Number, string Code, string Name, PuzzleType Type, bool? IsColored = null)
{
    private const int ColoredClass = 3;

    /// <summary>Every shelf the game may have, in the order in which they are filled.</summary>
    public static IReadOnlyList<Shelf> All { get; } =
    [
        new(9, "sudo", "Sudoku", PuzzleType.Sudoku),
        new(8, "picx", "Picture Cross", PuzzleType.PictureCross, IsColored: false),
        new(3, "xwrd", "Crossword", PuzzleType.Crossword),
        new(18, "ksud", "Killer Sudoku", PuzzleType.KillerSudoku),
        new(10, "wsch", "Word Search", PuzzleType.Wordsearch),
        new(28, "pcxc", "Picture Cross", PuzzleType.PictureCross, IsColored: true),
        new(13, "noux", "Os and Xs", PuzzleType.NoughtsCrosses),
        new(2, "code", "Codeword", PuzzleType.Codeword),
        new(6, "kaku", "Kakuro", PuzzleType.Kakuro),
        new(7, "onec", "One Clue", PuzzleType.OneClue),
        new(11, "picp", "Picture Path", PuzzleType.PicturePath),
        new(12, "crss", "Cross Sum", PuzzleType.CrossSum),
        new(14, "futo", "Futoshiki", PuzzleType.Futoshiki),
        new(15, "pics", "Picture Sweep", PuzzleType.PictureSweep),
        new(16, "wsli", "Word Slide", PuzzleType.WordSlide),
        new(17, "quot", "Quote Slide", PuzzleType.QuoteSlide),
        new(19, "wsnk", "Word Snake", PuzzleType.WordSearch_Snake),
        new(20, "arma", "Armada", PuzzleType.Armada),
        new(21, "picb", "Picture Block", PuzzleType.PictureBlock),
        new(22, "brid", "Bridges", PuzzleType.Bridges),
        new(23, "char", "Charge Up", PuzzleType.ChargeUp),
        new(24, "xout", "Cross Out", PuzzleType.CrossOut),
        new(25, "circ", "Circuits", PuzzleType.Circuit),
        new(26, "lnkw", "Link Words", PuzzleType.LinkWords),
        new(27, "wgue", "Word Guess", PuzzleType.WordGuess),
    ];

    /// <summary>Issues that mix all kinds.</summary>
    public static Shelf Mixed { get; } = new(1, "vary", "Mixed Bag", PuzzleType.Undefined);

    /// <summary>The most issues of a series.</summary>
    private const int LastPlace = 99;

    /// <summary>The number of an issue by its place in the series: one figure more than the shelf's for the first nine, two figures more from then on.</summary>
    public int IssueNumber(int place) => place < 10 ? Number * 10 + place : 1000 + Number * 100 + place;

    /// <summary>The shelf of an issue and its place there; null when no shelf has this number.</summary>
    public static (Shelf Shelf, int Place)? Find(int number)
    {
        var (shelf, place) = number < 1000 ? (number / 10, number % 10) : ((number - 1000) / 100, (number - 1000) % 100);
        return All.Append(Mixed).FirstOrDefault(known => known.Number == shelf) is { } found && place is > 0 and <= LastPlace && found.IssueNumber(place) == number ? (found, place) : null;
    }

    public IReadOnlyList<PrintedSize> SizesOf(PrintedKind kind) =>
        IsColored is { } colored ? [.. kind.Sizes.Where(size => size.Class == ColoredClass == colored)] : kind.Sizes;
}
