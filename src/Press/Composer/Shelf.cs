using Gridwise.Press.Kinds;
using Gridwise.Rules;

namespace Gridwise.Press.Composer;

/// <summary>A shelf of special issues, all with the same kind of puzzle.</summary>
/// <param name="Number">The number of the shelf, which is part of the numbers of its issues.</param>
/// <param name="Code">The code by which the game finds the shelf.</param>
/// <param name="Name">The name printed on the covers.</param>
/// <param name="Type">The kind of puzzle.</param>
/// <param name="IsColored">Whether it only has coloured puzzles, or only others; null if there is no difference.</param>
public sealed record Shelf(int Number, string Code, string Name, PuzzleType Type, bool? IsColored = null)
{
    private const int ColoredClass = 3;

    /// <summary>The numbers of the shelves that are filled first. The others follow in numerical order.</summary>
    private static readonly int[] favorites = [9, 8, 3, 18, 10, 28, 13];

    /// <summary>All possible shelves in the order in which they are filled. There is one for each kind, with the kind's number.</summary>
    public static IReadOnlyList<Shelf> All { get; } =
    [
        .. Rules
            .Kinds.All.Where(static kind => kind.CountsAs == kind.Type)
            .SelectMany(For)
            .OrderBy(static shelf => (uint)Array.IndexOf(favorites, shelf.Number))
            .ThenBy(static shelf => shelf.Number),
    ];

    /// <summary>The shelf for issues with all kinds.</summary>
    public static Shelf Mixed { get; } = new(1, "vary", "Mixed Bag", PuzzleType.Undefined);

    /// <summary>The maximum number of issues in a series.</summary>
    private const int LastPlace = 99;

    /// <summary>The number of an issue: for the first nine, the shelf's number followed by one digit; from the tenth on,
    /// 1000 plus the shelf's number followed by two digits.</summary>
    public int IssueNumber(int place) => place < 10 ? Number * 10 + place : 1000 + Number * 100 + place;

    /// <summary>The shelf of an issue, and the issue's place there; null if there is no such shelf.</summary>
    public static (Shelf Shelf, int Place)? Find(int number)
    {
        var (shelf, place) = number < 1000 ? (number / 10, number % 10) : ((number - 1000) / 100, (number - 1000) % 100);
        return
            All.Append(Mixed).FirstOrDefault(known => known.Number == shelf) is { } found && place is > 0 and <= LastPlace && found.IssueNumber(place) == number
            ? (found, place)
            : null;
    }

    /// <summary>Coloured pictures have their own shelf.</summary>
    private static IEnumerable<Shelf> For(KindFacts kind) =>
        kind.Type == PuzzleType.PictureCross
            ?
            [
                new((int)kind.Type, kind.Codes[0], kind.Name, kind.Type, IsColored: false),
                new((int)PuzzleType.PictureCrossColor, kind.Codes[1], kind.Name, kind.Type, IsColored: true),
            ]
            : [new((int)kind.Type, kind.Codes[0], kind.Name, kind.Type)];

    public IReadOnlyList<PrintedSize> SizesOf(PrintedKind kind) =>
        IsColored is { } colored ? [.. kind.Sizes.Where(size => size.Class == ColoredClass == colored)] : kind.Sizes;
}
