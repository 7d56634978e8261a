/*
 * Connects a row or column of a one-coloured board to its solvers, using pixels as the working
 * copy. Match and FindStep refresh it from the cells, and TakeStep writes the step found there
 * back, so nothing may refresh it in between.
 */
using Gridwise.Rules.PicCross;
using Gridwise.Rules.PictureCross;

namespace Gridwise.Games.PictureCross;

/// <summary>A line of a board in one colour.</summary>
public sealed class OneColorLine(PictureCrossPixel[] cells, byte[] clues, bool[] solution) : BoardLine(cells, clues.Length)
{
    private readonly List<int> values = [.. clues];
    private readonly List<PCpixel> pixels = [.. cells.Select(static cell => new PCpixel(cell.State))];

    public override void Match()
    {
        Array.Clear(Struck);
        var runs = Solver.Matcher.Find(Read(), values);
        foreach (var run in runs)
            if (run is { strike: true, matched: >= 0 }) Struck[run.matched] = true;
        // Lengths must agree in number and order: runs of 2 and 1 don't complete the clues 1 and
        // 2. A first clue of 0 completes the line at once.
        Complete = values[0] == 0 || runs.Count == values.Count && !Struck.Contains(false) && runs.Select(static run => run.number).SequenceEqual(values);
    }

    public override Deduction FindStep(bool advanced) => Solver.Helper.Deduce(Read(), values, advanced, solution);

    protected override bool TakeStep(int cell)
    {
        // Unaltered pixels report false, so Perform announces just the cells that the step
        // touched.
        if (!pixels[cell].Altered) return false;
        if (pixels[cell].Filled) Cells[cell].Fill(true);
        else Cells[cell].Cross(pixels[cell].Crossed);
        return true;
    }

    private List<PCpixel> Read()
    {
        for (var i = 0; i < pixels.Count; i++) pixels[i].state = Cells[i].State;
        return pixels;
    }
}
