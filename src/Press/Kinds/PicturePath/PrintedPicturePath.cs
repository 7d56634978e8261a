using Gridwise.Press.Pictures;
using Gridwise.Rules;
using Gridwise.Rules.PicturePath;

namespace Gridwise.Press.Kinds.PicturePath;

/// <summary>Colored pictures divided into paths. Each path shows its length at both ends. Each difficulty has its own paths.</summary>
public sealed class PrintedPicturePath : CardKind<StockPicture>
{
    /// <summary>Colors look the same if their components differ by less than this in total.</summary>
    private const int Alike = 60;

    public override PuzzleType Type => PuzzleType.PicturePath;

    public override IReadOnlyList<PrintedSize> Sizes { get; } = [new(0, 10), new(1, 15), new(2, 20)];

    public override IReadOnlyList<PrintedSize> FirstSizes { get; } = [new(0, 5), new(0, 8)];

    public override string Stock => PictureStock.Name;

    protected override Deck<StockPicture> DeckOf(PrintedSize size) => PictureStock.Deck(size.Side);

    protected override bool Suits(StockPicture picture, PrintedSize size, double demand) => picture.HasAreas;

    protected override PrintedPuzzle Print(StockPicture picture, PrintedSize size, PrintContext desk)
    {
        var side = size.Side;
        picture = picture.OnGround();
        int[] colors = [.. picture.Cells.Cast<byte>().Select(static cell => cell - 1)];
        var first = picture.Colors.Select(color => picture.Colors.Index().First(other => Difference(color, other.Item) < Alike).Index).ToArray();
        var alike = Array.ConvertAll(colors, color => first[color]);
        var cuts = new PathLevels(side, colors, alike, desk).Cut();
        var hardness = Math.Sqrt(Math.Clamp(cuts[2].Effort(0) / colors.Length / side, 0, 1));

        KeyValuePair<string, object?>[] columns =
        [
            new("Title", picture.Title),
            new("Width", (long)side),
            new("Height", (long)side),
            new("Background", 0L),
            new(
                "Puzzle",
                PathContent.Write(
                    new(255, 255, 255),
                    picture.Colors,
                    [.. colors.Select(static color => (byte)color)],
                    [.. cuts.Select(static cut => cut.Paths)]
                )
            ),
        ];
        return new(columns, picture.Title, hardness)
        {
            Describe = () =>
                new()
                {
                    ["size"] = side,
                    ["solutionAtEasy"] = Text(cuts[0]),
                    ["solutionAtMedium"] = Text(cuts[1]),
                    ["solution"] = Text(cuts[2]),
                    ["colors"] = string.Concat(colors.Select(static color => (char)('a' + color))),
                },
        };
    }

    private static string Text(PathCutter cut) => string.Join(' ', cut.Paths.Select(static path => string.Join('-', path)));

    private static int Difference(PaletteColor one, PaletteColor other) =>
        Math.Abs(one.Red - other.Red) + Math.Abs(one.Green - other.Green) + Math.Abs(one.Blue - other.Blue);
}
