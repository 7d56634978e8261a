using Gridwise.Press.Kinds.PictureCross;
using Gridwise.Rules.PictureCross;

namespace Gridwise.Pictures;

/// <summary>Makes the stock of pictures from the chosen drawings, in every size that gives a good puzzle.</summary>
public static class StockMaker
{
    private static readonly int[] sides = [10, 12, 15, 20];

    public static IReadOnlyList<StockPicture> Make(IReadOnlyDictionary<string, FlatDrawing> drawings, IReadOnlyList<Choice> choices) =>
    [
        .. choices.AsParallel().AsOrdered().WithDegreeOfParallelism(4)
            .Select(choice => new StockPicture(choice.Title, [.. sides.Select(side => MakeBoard(drawings[choice.Drawing], side, choice.AllowsInk(side), choice.AllowsColors(side))).OfType<StockBoard>()]))
            .Where(picture => picture.Boards.Count > 0),
    ];

    private static StockBoard? MakeBoard(FlatDrawing drawing, int side, bool allowsInk, bool allowsColors)
    {
        if (!allowsInk && !allowsColors) return null;
        var picture = Reduction.Reduce(drawing, side);
        if (EmptyLines(picture.Cells) > side / 4) return null;

        var colored = allowsColors && picture.Colors.Count > 1 ? Nudge.ToSolvable(picture.Cells, colorPuzzle: true) : null;
        var inked = allowsInk ? Nudge.ToSolvable(Ink.Of(picture), colorPuzzle: false) : null;
        if (inked is not null && EmptyLines(inked) > side / 4) inked = null;
        if (colored is null && inked is null) return null;

        var ink = new bool[side, side];
        for (var row = 0; row < side; row++)
        {
            for (var column = 0; column < side; column++) ink[row, column] = inked?[row, column] > 0;
        }
        return new([.. picture.Colors.Select(color => new PaletteColor(color.Red, color.Green, color.Blue))], colored ?? picture.Cells, ink, inked is not null, colored is not null);
    }

    private static int EmptyLines(byte[,] cells)
    {
        var lines = Enumerable.Range(0, cells.GetLength(0)).ToArray();
        return lines.Count(row => lines.All(column => cells[row, column] == 0)) + lines.Count(column => lines.All(row => cells[row, column] == 0));
    }
}
