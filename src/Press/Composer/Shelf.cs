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

    /// <summary>The numbers of the shelves that are filled first. The others follow in the order of theirs.</summary>
    private static readonly int[] favorites = [9, 8, 3, 18, 10, 28, 13];

    /// <summary>Every shelf the game may have, in the order in which they are filled: one for each kind, whose number it has.</summary>
    public static IReadOnlyList<Shelf> All { get; } = [.. Rules.Kinds.All.Where(static kind => kind.CountsAs == kind.Type).SelectMany(For).OrderBy(static shelf => (uint)Array.IndexOf(favorites, shelf.Number)).ThenBy(static shelf => shelf.Number)];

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

    /// <summary>Colored pictures have a shelf of their own.</summary>
    private static IEnumerable<Shelf> For(KindFacts kind) => kind.Type == PuzzleType.PictureCross
        ? [new((int)kind.Type, kind.Codes[0], kind.Name, kind.Type, IsColored: false), new((int)PuzzleType.PictureCrossColor, kind.Codes[1], kind.Name, kind.Type, IsColored: true)]
        : [new((int)kind.Type, kind.Codes[0], kind.Name, kind.Type)];

    public IReadOnlyList<PrintedSize> SizesOf(PrintedKind kind) =>
        IsColored is { } colored ? [.. kind.Sizes.Where(size => size.Class == ColoredClass == colored)] : kind.Sizes;
}
