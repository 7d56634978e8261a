using System.Collections.Concurrent;
using Gridwise.Press.Pictures;
using Gridwise.Rules;
using Gridwise.Rules.PictureSweep;

namespace Gridwise.Press.Kinds.PictureSweep;

/// <summary>Inked pictures behind numbers that count the filled squares around them.</summary>
public sealed class PrintedPictureSweep : PrintedKind
{
    /// <summary>The share of squares with a number on the gentlest board, and about the least that it takes.</summary>
    private const double MostNumbers = 0.42, FewestNumbers = 0.18;

    /// <summary>Pictures whose numbers hide more squares than one in so many a side are for other kinds.</summary>
    private const int SidePerGiven = 3;

    /// <summary>How many squares of a picture have to be given, for those that were looked at.</summary>
    private static readonly ConcurrentDictionary<bool[,], int> given = new();

    public override PuzzleType Type => PuzzleType.PictureSweep;

    public override IReadOnlyList<PrintedSize> Sizes { get; } = [new(0, 10), new(1, 15), new(2, 20)];

    public override IReadOnlyList<PrintedSize> FirstSizes { get; } = [new(0, 5), new(0, 8)];

    public override string Stock => PictureStock.Name;

    public override PrintedPuzzle Print(PrintedSize size, PrintDesk desk)
    {
        var random = desk.Random;
        var picture = desk.Take(PictureStock.Deck(size.Side), static picture => picture.HasInk && given.GetOrAdd(picture.Ink, static ink => new SweepBoard(ink).Given) <= picture.Side / SidePerGiven);
        if (random.Next(2) == 0) picture = picture.Mirrored();

        var squares = size.Side * size.Side;
        var board = new SweepBoard(picture.Ink);
        board.Thin((int)(squares * double.Lerp(MostNumbers, FewestNumbers, desk.Demand)), SweepReveal.Squares(PuzzleDifficulty.Easy, size.Side), random);
        var hardness = Hardness((double)board.Numbers / squares, (double)board.Rounds / size.Side);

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
            Describe = () => new()
            {
                ["kind"] = Facts.Sign,
                ["size"] = size.Side,
                ["difficulty"] = Math.Round(hardness, 2),
                ["solution"] = string.Concat(grid.Select(static cell => SweepCell.IsFilled(cell) ? '#' : '.')),
                ["given"] = string.Concat(grid.Select(static cell => SweepCell.IsGiven(cell) ? '#' : '.')),
                ["numbers"] = string.Concat(grid.Select(static cell => SweepCell.Number(cell) is > 0 and var number ? (char)('0' + number) : '.')),
            },
        };
    }

    private static double Hardness(double numbersShare, double roundsPerSide) =>
        0.7 * Math.Clamp((MostNumbers - numbersShare) / (MostNumbers - FewestNumbers), 0, 1) + 0.3 * Math.Clamp(roundsPerSide - 0.3, 0, 1);
}
