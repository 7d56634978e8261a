using System.Collections.Concurrent;
using System.Text.Json.Nodes;
using Gridwise.Press.Pictures;
using Gridwise.Rules;
using Gridwise.Rules.PictureCross;

namespace Gridwise.Press.Kinds.PictureCross;

/// <summary>Picture-cross boards, in one colour (regular and large) and in several.</summary>
public sealed class PrintedPictureCross : CardKind<StockPicture>
{
    private const int Regular = 1;
    private const int Large = 2;
    private const int Colored = 3;

    /// <summary>The most clues that fit beside a line.</summary>
    private const int MostClues = 6;

    /// <summary>Caches for each picture whether its clues fit.</summary>
    private static readonly ConcurrentDictionary<(byte[,] Cells, bool IsColored), bool> fits = new();

    public override PuzzleType Type => PuzzleType.PictureCross;

    public override IReadOnlyList<PrintedSize> Sizes { get; } =
    [new(Regular, 10), new(Regular, 12), new(Regular, 15), new(Large, 20), new(Colored, 10), new(Colored, 12), new(Colored, 15), new(Colored, 20)];

    public override string Stock => PictureStock.Name;

    protected override Deck<StockPicture> DeckOf(PrintedSize size) => PictureStock.Deck(size.Side);

    protected override bool Suits(StockPicture picture, PrintedSize size, double demand) =>
        fits.GetOrAdd((picture.Cells, size.Class == Colored), static (asked, picture) => Fits(picture, asked.IsColored), picture);

    /// <summary>Half of the pictures are mirrored, so that they can look different when they are used again.</summary>
    protected override PrintedPuzzle? Print(StockPicture picture, PrintedSize size, PrintContext desk) =>
        (desk.Random.Next(2) == 0 ? null : Print(picture.Mirrored(), size)) ?? Print(picture, size);

    /// <summary>Makes the puzzle; null unless its solution is unique and can be found with the game's own hints.</summary>
    private static PrintedPuzzle? Print(StockPicture picture, PrintedSize size)
    {
        var isColored = size.Class == Colored;
        var solution = isColored ? picture.Cells : Inked(picture);
        if (new BoardProof(solution).OpenCells().Any())
            return null;
        var play = new BoardPlay(solution, isColored);
        if (!play.IsSolved)
            return null;

        var pixels = isColored ? PictureCrossContent.Write(solution, picture.Colors) : PictureCrossContent.Write(solution);
        KeyValuePair<string, object?>[] columns =
        [
            new("Title", picture.Title),
            new("Width", (long)size.Side),
            new("Height", (long)size.Side),
            new("Pixels", pixels),
            new("Color", picture.ToPng()),
            new("ColorPuzzle", isColored ? 1L : 0L),
        ];
        var hardness = 0.6 * Math.Min(1, (play.Rounds - 2) / 6.0) + 0.4 * Math.Min(1, play.DemandingShare / 0.6);
        return new(columns, picture.Title, hardness) { Describe = () => Describe(solution, isColored) };
    }

    private static bool Fits(StockPicture picture, bool colored)
    {
        if (!(colored ? picture.HasColors : picture.HasInk))
            return false;
        var solution = colored ? picture.Cells : Inked(picture);
        var places = Enumerable.Range(0, picture.Side).ToArray();
        return places.All(line => HasRoom(places.Select(place => solution[line, place])) && HasRoom(places.Select(place => solution[place, line])));

        static bool HasRoom(IEnumerable<byte> line) => PictureCrossClues.Runs(line.ToArray(), byColor: true).Count <= MostClues;
    }

    private static byte[,] Inked(StockPicture picture)
    {
        var solution = new byte[picture.Side, picture.Side];
        for (var row = 0; row < picture.Side; row++)
        for (var column = 0; column < picture.Side; column++)
            solution[row, column] = picture.Ink[row, column] ? (byte)1 : (byte)0;
        return solution;
    }

    private static JsonObject Describe(byte[,] solution, bool isColored)
    {
        var side = solution.GetLength(0);
        var lines = Enumerable.Range(0, side).ToArray();
        return new()
        {
            ["size"] = side,
            ["solution"] = string.Concat(
                solution
                    .Cast<byte>()
                    .Select(cell =>
                        cell == 0 ? '.'
                        : isColored ? (char)('0' + cell)
                        : '#'
                    )
            ),
            ["rows"] = new JsonArray([.. lines.Select(row => Clues(lines.Select(column => solution[row, column])))]),
            ["columns"] = new JsonArray([.. lines.Select(column => Clues(lines.Select(row => solution[row, column])))]),
        };

        JsonNode Clues(IEnumerable<byte> line) =>
            new JsonArray([
                .. PictureCrossClues.Runs(line.ToArray(), isColored).Select(run => isColored ? new JsonArray(run.Length, run.Color) : (JsonNode)run.Length),
            ]);
    }
}
