using System.Text.Json.Nodes;
using Gridwise.Rules;
using Gridwise.Rules.PictureCross;

namespace Gridwise.Press.Kinds.PictureCross;

/// <summary>Picture-cross boards from the stock of pictures, in one colour (regular and large) and in several.</summary>
public sealed class PrintedPictureCross : PrintedKind
{
    private const int Regular = 1, Large = 2, Colored = 3;

    /// <summary>Grounds for the finished picture; it gets the one that stands out most from its own colours.</summary>
    private static readonly PaletteColor[] grounds = [new(0xD9, 0xEB, 0xF8), new(0xFD, 0xEE, 0xCB), new(0xDC, 0xF1, 0xDD), new(0xEA, 0xE0, 0xF5), new(0xFB, 0xDF, 0xDA)];

    /// <summary>About how many boards of one size a month takes.</summary>
    private const int PerMonth = 12;

    private static readonly Lazy<Dictionary<PrintedSize, Deck<(string Title, StockBoard Board)>>> decks = new(() => PictureStock.All
        .SelectMany(picture => picture.Boards.SelectMany(board => Offers(board).Select(size => (Size: size, Entry: (picture.Title, board)))))
        .GroupBy(offer => offer.Size, offer => offer.Entry)
        .ToDictionary(offers => offers.Key, offers => new Deck<(string Title, StockBoard Board)>(offers, card => card.Title, PerMonth, offers.Key.Class * 100 + offers.Key.Side)));

    public override PuzzleType Type => PuzzleType.PictureCross;

    public override IReadOnlyList<PrintedSize> Sizes { get; } =
    [
        new(Regular, 10), new(Regular, 12), new(Regular, 15), new(Large, 20),
        new(Colored, 10), new(Colored, 12), new(Colored, 15), new(Colored, 20),
    ];

    public override string Stock => "pictures";

    public override PrintedPuzzle Print(PrintedSize size, PrintDesk desk)
    {
        while (true)
        {
            var (title, board) = desk.Take(decks.Value[size]);
            // Some pictures look to the left, and then to the right when they come again.
            var puzzle = desk.Random.Next(2) == 0 ? null : Print(title, board, size, mirrored: true);
            if ((puzzle ?? Print(title, board, size, mirrored: false)) is { } printed) return printed;
        }
    }

    private static IEnumerable<PrintedSize> Offers(StockBoard board)
    {
        if (board.HasInk) yield return new(board.Side == 20 ? Large : Regular, board.Side);
        if (board.HasColors) yield return new(Colored, board.Side);
    }

    /// <summary>The puzzle, or null when it isn't proved to have one solution that the game's own hints lead to.</summary>
    private static PrintedPuzzle? Print(string title, StockBoard board, PrintedSize size, bool mirrored)
    {
        var isColored = size.Class == Colored;
        var solution = new byte[size.Side, size.Side];
        var picture = new byte[size.Side, size.Side];
        for (var row = 0; row < size.Side; row++)
        {
            for (var column = 0; column < size.Side; column++)
            {
                var from = mirrored ? size.Side - 1 - column : column;
                picture[row, column] = board.Cells[row, from];
                solution[row, column] = isColored ? board.Cells[row, from] : board.Ink[row, from] ? (byte)1 : (byte)0;
            }
        }
        if (new BoardProof(solution).OpenCells().Any()) return null;
        var play = new BoardPlay(solution, isColored);
        if (!play.IsSolved) return null;

        var pixels = isColored ? PictureCrossContent.Write(solution, board.Colors) : PictureCrossContent.Write(solution);
        var ground = grounds.MaxBy(color => board.Colors.Min(other => Difference(color, other)));
        KeyValuePair<string, object?>[] columns =
        [
            new("Title", title),
            new("Width", (long)size.Side),
            new("Height", (long)size.Side),
            new("Pixels", pixels),
            new("Color", PixelPng.Write(picture, [ground, .. board.Colors])),
            new("ColorPuzzle", isColored ? 1L : 0L),
        ];
        var hardness = 0.6 * Math.Min(1, (play.Rounds - 2) / 6.0) + 0.4 * Math.Min(1, play.DemandingShare / 0.6);
        return new(columns, title, hardness) { Describe = () => Describe(solution, isColored, hardness) };
    }

    private static int Difference(PaletteColor one, PaletteColor other) => Math.Abs(one.Red - other.Red) + Math.Abs(one.Green - other.Green) + Math.Abs(one.Blue - other.Blue);

    private static JsonObject Describe(byte[,] solution, bool isColored, double hardness)
    {
        var side = solution.GetLength(0);
        var lines = Enumerable.Range(0, side).ToArray();
        return new()
        {
            ["kind"] = "picturecross",
            ["size"] = side,
            ["difficulty"] = Math.Round(hardness, 2),
            ["solution"] = string.Concat(solution.Cast<byte>().Select(cell => cell == 0 ? '.' : isColored ? (char)('0' + cell) : '#')),
            ["rows"] = new JsonArray([.. lines.Select(row => Clues(lines.Select(column => solution[row, column])))]),
            ["columns"] = new JsonArray([.. lines.Select(column => Clues(lines.Select(row => solution[row, column])))]),
        };

        JsonNode Clues(IEnumerable<byte> line) =>
            new JsonArray([.. PictureCrossClues.Runs(line.ToArray(), isColored).Select(run => isColored ? new JsonArray(run.Length, run.Color) : (JsonNode)run.Length)]);
    }
}
