using System.Collections.Concurrent;
using Gridwise.Press.Pictures;
using Gridwise.Rules;
using Gridwise.Rules.PictureSweep;

namespace Gridwise.Press.Kinds.PictureSweep;

/// <summary>Black-and-white pictures hidden behind numbers that count the filled cells around them.</summary>
public sealed class PrintedPictureSweep : CardKind<StockPicture>
{
    /// <summary>The effort per cell on the easiest and on the hardest boards.</summary>
    private const double Gentle = 0.55;
    private const double Demanding = 2;

    /// <summary>The largest value, in both directions, for the clarity in <see cref="SweepBoard.Thin(double, int, SeededRandom)"/>.</summary>
    private const double MostClarity = 5;

    /// <summary>A picture may need one revealed cell for this many cells along its side. Those that need more are left to other kinds of puzzle.</summary>
    private const int SidePerGiven = 3;

    /// <summary>Caches how many cells have to be revealed in each picture.</summary>
    private static readonly ConcurrentDictionary<bool[,], int> given = new();

    public override PuzzleType Type => PuzzleType.PictureSweep;

    public override IReadOnlyList<PrintedSize> Sizes { get; } = [new(0, 10), new(1, 15), new(2, 20)];

    public override IReadOnlyList<PrintedSize> FirstSizes { get; } = [new(0, 5), new(0, 8)];

    public override string Stock => PictureStock.Name;

    protected override Deck<StockPicture> DeckOf(PrintedSize size) => PictureStock.Deck(size.Side);

    protected override bool Suits(StockPicture picture, PrintedSize size, double demand) =>
        picture.HasInk && given.GetOrAdd(picture.Ink, static ink => new SweepBoard(ink).Given) <= picture.Side / SidePerGiven;

    protected override PrintedPuzzle Print(StockPicture picture, PrintedSize size, PrintContext desk)
    {
        if (desk.Random.Next(2) == 0)
            picture = picture.Mirrored();

        var board = Draw(picture.Ink, desk);
        var hardness = Math.Clamp((board.Effort / picture.Ink.Length - Gentle) / (Demanding - Gentle), 0, 1);

        var grid = board.Write();
        KeyValuePair<string, object?>[] columns =
        [
            new("Title", picture.Title),
            new("Width", (long)size.Side),
            new("Height", (long)size.Side),
            new("Grid", grid),
            new("Color", picture.ToPng()),
        ];
        return new(columns, picture.Title, hardness)
        {
            Describe = () =>
                new()
                {
                    ["size"] = size.Side,
                    ["solution"] = string.Concat(grid.Select(static cell => SweepCell.IsFilled(cell) ? '#' : '.')),
                    ["given"] = string.Concat(grid.Select(static cell => SweepCell.IsGiven(cell) ? '#' : '.')),
                    ["numbers"] = string.Concat(grid.Select(static cell => SweepCell.Number(cell) is > 0 and var number ? (char)('0' + number) : '.')),
                },
        };
    }

    /// <summary>Generates several boards, and returns the one whose effort is closest to the demand.</summary>
    private static SweepBoard Draw(bool[,] ink, PrintContext desk)
    {
        var wanted = double.Lerp(Gentle, Demanding, desk.Demand) * ink.Length;
        var (best, clarity) = ((SweepBoard?)null, MostClarity * (1 - 2 * desk.Demand));
        for (var draws = 45 / ink.GetLength(0); draws > 0; draws--)
        {
            var board = new SweepBoard(ink);
            board.Thin(clarity, SweepReveal.Squares(PuzzleDifficulty.Easy, ink.GetLength(0)), desk.Random);
            if (best is null || Math.Abs(board.Effort - wanted) < Math.Abs(best.Effort - wanted))
                best = board;
            clarity = Math.Clamp(clarity + (board.Effort > wanted ? 2 : -2), -MostClarity, MostClarity);
        }
        return best!;
    }
}
