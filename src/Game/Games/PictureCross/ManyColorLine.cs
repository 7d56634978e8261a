/*
 * Connects a row or column of a many-coloured board to the solvers. Match and FindStep copy the
 * cells into pixels through Read and pass that list on; Match turns the runs found into Struck and
 * Complete, while TakeStep carries the step from pixels back to the cells. TakeStep therefore has
 * to follow FindStep with no other Read between them, as in BoardLine.Perform.
 */
using Gridwise.Rules.PicCrossColor;
using Gridwise.Rules.PictureCross;

namespace Gridwise.Games.PictureCross;

/// <summary>A line of a board in several colours. It also knows the clues of the lines that cross it, since they tell which colours a cell can have.</summary>
public sealed class ManyColorLine(PictureCrossPixel[] cells, List<rcVal> clues, byte[] solution, IReadOnlyList<List<rcVal>?> crossing, Color[] palette) : BoardLine(cells, clues.Count)
{
    private readonly List<PCpixel> pixels = [.. cells.Select(static _ => new PCpixel(pixelstate.blank))];

    /// <summary>
    /// Each row of the table is one clue: its value, then its colour.
    /// </summary>
    public static List<rcVal> ReadClues(byte[,] table)
    {
        var clues = new List<rcVal>(table.GetLength(0));
        for (var i = 0; i < table.GetLength(0); i++) clues.Add(new rcVal(table[i, 0], table[i, 1]));
        return clues;
    }

    public override void Match()
    {
        Array.Clear(Struck);
        var runs = Solver.Matcher.Find(Read(), clues);
        foreach (var run in runs)
            if (run is { strike: true, matched: >= 0 }) Struck[run.matched] = true;
        // A first clue of 0 stands for a line without runs, which counts as complete whatever is
        // drawn. There must be at least one clue.
        Complete = clues[0].value == 0 || runs.Count == clues.Count && !Struck.Contains(false) && runs.Select(static run => new rcVal(run.number, run.color)).SequenceEqual(clues);
    }

    public override Deduction FindStep(bool advanced) => Solver.Helper.Deduce(Read(), clues, advanced, crossing, solution);

    protected override bool TakeStep(int cell)
    {
        var pixel = pixels[cell];
        // Refuses a colour that the palette lacks, which would otherwise index past its end.
        if (!pixel.Altered || pixel.Filled && pixel.color >= palette.Length) return false;
        if (pixel.Filled)
        {
            Cells[cell].SetFillColor(pixel.color, palette[pixel.color]);
            Cells[cell].Fill(true);
        }
        else Cells[cell].Cross(pixel.Crossed);
        return true;
    }

    private List<PCpixel> Read()
    {
        for (var i = 0; i < pixels.Count; i++)
        {
            // Any cell state above filled is read as filled.
            pixels[i].state = (pixelstate)Math.Min((int)Cells[i].State, (int)pixelstate.filled);
            pixels[i].color = Cells[i].IsFilled() ? Cells[i].FillColorIndex : (byte)0;
        }
        return pixels;
    }
}
