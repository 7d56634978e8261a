/*
 * Makes at most one stock picture per choice, in the order of the choices. The public Make works
 * through the choices in parallel, tries both sides for each and keeps the better result. The
 * private Make reduces the drawing, derives a coloured and a one-colour puzzle from it, and has
 * Nudge change cells until each can be solved. It returns null if a size gives no usable puzzle,
 * and the caller filters such results out.
 */
using Gridwise.Press.Pictures;
using Gridwise.Rules;

namespace Gridwise.Pictures;

/// <summary>Creates pictures from the selected drawings, each in the size that gives the best puzzles. Smaller pictures have to be drawn by hand.</summary>
public static class StockMaker
{
    private static readonly int[] sides = [15, 20];

    /// <summary>
    /// Each kind of puzzle is worth 2 and the preferred side 1, so the preference only decides
    /// ties: 2 + 1 stays below 4. If neither size works, MaxBy returns null and the choice is
    /// dropped.
    /// </summary>
    public static IReadOnlyList<StockPicture> Make(IReadOnlyDictionary<string, FlatDrawing> drawings, IReadOnlyList<Choice> choices) =>
        [
            .. choices
                .Index()
                .AsParallel()
                .AsOrdered()
                .WithDegreeOfParallelism(4)
                .Select(entry =>
                    sides
                        .Select(side => Make(drawings[entry.Item.Drawing], entry.Item, side))
                        .OfType<StockPicture>()
                        // If both sizes are equally good, alternate between them.
                        .MaxBy(picture => (picture.HasInk ? 2 : 0) + (picture.HasColors ? 2 : 0) + (picture.Side == sides[entry.Index % 2] ? 1 : 0))
                )
                .OfType<StockPicture>(),
        ];

    private static StockPicture? Make(FlatDrawing drawing, Choice choice, int side)
    {
        var (allowsInk, allowsColors) = (choice.AllowsInk(side), choice.AllowsColors(side));
        if (!allowsInk && !allowsColors)
            return null;
        var picture = Reduction.Reduce(drawing, side);
        // Empty rows and columns count together: at most 3 are accepted for side 15, and 5 for
        // side 20.
        if (EmptyLines(picture.Cells) > side / 4)
            return null;

        var colored = allowsColors && picture.Colors.Count > 1 ? Nudge.ToSolvable(picture.Cells, colorPuzzle: true) : null;
        var inked = allowsInk ? Nudge.ToSolvable(Ink.Of(picture), colorPuzzle: false) : null;
        if (inked is not null && EmptyLines(inked) > side / 4)
            inked = null;
        if (colored is null && inked is null)
            return null;

        var ink = new bool[side, side];
        for (var row = 0; row < side; row++)
        {
            for (var column = 0; column < side; column++)
                ink[row, column] = inked?[row, column] > 0;
        }
        // Without a colour puzzle, the picture keeps its reduced cells. Nudge may have removed the
        // last cell of a colour, so unused colours are dropped again.
        var clean = new Board(colored ?? picture.Cells, picture.Colors).WithoutUnusedColors();
        return new(
            choice.Title,
            [.. clean.Colors.Select(color => new PaletteColor(color.Red, color.Green, color.Blue))],
            clean.Cells,
            ink,
            inked is not null,
            colored is not null
        );
    }

    private static int EmptyLines(byte[,] cells)
    {
        var lines = Enumerable.Range(0, cells.GetLength(0)).ToArray();
        return lines.Count(row => lines.All(column => cells[row, column] == 0)) + lines.Count(column => lines.All(row => cells[row, column] == 0));
    }
}
