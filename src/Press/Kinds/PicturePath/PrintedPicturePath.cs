using Gridwise.Press.Pictures;
using Gridwise.Rules;
using Gridwise.Rules.PicturePath;

namespace Gridwise.Press.Kinds.PicturePath;

/// <summary>Colored pictures that are cut into paths, each with its length at both ends. A puzzle has its own paths for each difficulty.</summary>
public sealed class PrintedPicturePath : PrintedKind
{
    /// <summary>The most cuts that are drawn to choose one from.</summary>
    private const int Draws = 3;

    private static readonly PuzzleDifficulty[] levels = [PuzzleDifficulty.Easy, PuzzleDifficulty.Medium, PuzzleDifficulty.Hard];

    /// <summary>Colors that differ less, all parts together, look like one.</summary>
    private const int Alike = 60;

    public override PuzzleType Type => PuzzleType.PicturePath;

    public override IReadOnlyList<PrintedSize> Sizes { get; } = [new(0, 10), new(1, 15), new(2, 20)];

    public override IReadOnlyList<PrintedSize> FirstSizes { get; } = [new(0, 5), new(0, 8)];

    public override string Stock => PictureStock.Name;

    public override PrintedPuzzle Print(PrintedSize size, PrintDesk desk)
    {
        var side = size.Side;
        var picture = desk.Take(PictureStock.Deck(side), static picture => (picture.IsPainting || picture.HasColors) && picture.HasAreas).OnGround();
        int[] colors = [.. picture.Cells.Cast<byte>().Select(static cell => cell - 1)];
        var first = picture.Colors.Select(color => picture.Colors.Index().First(other => Difference(color, other.Item) < Alike).Index).ToArray();
        var alike = Array.ConvertAll(colors, color => first[color]);
        // Each level leaves numbers of several sizes to the player, and at Hard they grow with the week.
        var hardest = (int)Math.Round(2 * desk.Demand);
        var medium = Cut(5, 7);
        var between = Effort(medium, 1);
        PathCutter[] cuts = [Best(4, 7, cut => Effort(cut, 0) / between * Sameness(cut), 0.25), medium, Best(6, 8 + hardest, cut => between / Effort(cut, 2), 0.6)];
        // However they were cut, none is more work than the next.
        foreach (var level in (ReadOnlySpan<int>)[1, 0, 1])
            if (Effort(cuts[level], level) > Effort(cuts[level + 1], level + 1)) (cuts[level], cuts[level + 1]) = (cuts[level + 1], cuts[level]);
        var hardness = Math.Sqrt(Math.Clamp(Effort(cuts[2], 2) / colors.Length / side, 0, 1));

        KeyValuePair<string, object?>[] columns =
        [
            new("Title", picture.Title),
            new("Width", (long)side),
            new("Height", (long)side),
            new("Background", 0L),
            new("Puzzle", PathContent.Write(new(255, 255, 255), picture.Colors, [.. colors.Select(static color => (byte)color)], [.. cuts.Select(static cut => cut.Paths)])),
        ];
        return new(columns, picture.Title, hardness)
        {
            Describe = () => new()
            {
                ["kind"] = Facts.Sign,
                ["size"] = side,
                ["difficulty"] = Math.Round(hardness, 2),
                ["solutionAtEasy"] = Text(cuts[0]),
                ["solutionAtMedium"] = Text(cuts[1]),
                ["solution"] = Text(cuts[2]),
                ["colors"] = string.Concat(colors.Select(static color => (char)('a' + color))),
            },
        };

        PathCutter Cut(int shortest, int longest) => new(side, colors, alike, shortest, longest, desk.Random);

        // The first that is good enough, or else the best of a few.
        PathCutter Best(int shortest, int longest, Func<PathCutter, double> flaws, double enough)
        {
            var best = (Cut: Cut(shortest, longest), Flaws: 0.0);
            best.Flaws = flaws(best.Cut);
            for (var draws = 1; draws < Draws && best.Flaws > enough; draws++)
                if (Cut(shortest, longest) is var cut && flaws(cut) is var found && found < best.Flaws) best = (cut, found);
            return best.Cut;
        }

        static double Effort(PathCutter cut, int level) => cut.Effort(PathReveal.Longest(levels[level]));
    }

    /// <summary>The share of the most frequent number among those that Easy leaves to the player: alone it would tell nothing but its color.</summary>
    private static double Sameness(PathCutter cut)
    {
        int[] left = [.. cut.Paths.Select(static path => path.Length).Where(static length => length > PathReveal.Longest(PuzzleDifficulty.Easy))];
        return left.Length == 0 ? 1 : left.CountBy(static length => length).Max(static number => number.Value) / (double)left.Length;
    }

    private static string Text(PathCutter cut) => string.Join(' ', cut.Paths.Select(static path => string.Join('-', path)));

    private static int Difference(PaletteColor one, PaletteColor other) => Math.Abs(one.Red - other.Red) + Math.Abs(one.Green - other.Green) + Math.Abs(one.Blue - other.Blue);
}
