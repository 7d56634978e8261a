using Gridwise.Rules.PicCross;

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
        Complete = values[0] == 0 || runs.Count == values.Count && !Struck.Contains(false) && runs.Select(static run => run.number).SequenceEqual(values);
    }

    public override int ComputeLevel(bool advanced) => Solver.Helper.ComputeLevels(Read(), values, advanced, solution);

    public override bool Perform(bool advanced, Action<PictureCrossPixel> changed)
    {
        if (!Solver.Helper.Perform(Read(), values, advanced, solution)) return false;
        for (var i = 0; i < pixels.Count; i++)
        {
            if (!pixels[i].Altered) continue;
            if (pixels[i].Filled) Cells[i].Fill(true);
            else Cells[i].Cross(pixels[i].Crossed);
            changed(Cells[i]);
        }
        return true;
    }

    private List<PCpixel> Read()
    {
        for (var i = 0; i < pixels.Count; i++)
        {
            pixels[i].state = Cells[i].State;
            pixels[i].ClearAltered();
        }
        return pixels;
    }
}
