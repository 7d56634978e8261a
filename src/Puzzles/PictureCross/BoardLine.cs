using Gridwise.Rules.PictureCross;

namespace Gridwise.Puzzles.PictureCross;

/// <summary>A row or column with its clues, in the form that the line solver needs.</summary>
/// <param name="solution">The solution of each cell: its palette index or ink, 0 if it is empty.</param>
/// <param name="crossing">With several colours, the clues of the crossing lines, which limit the possible colours of a cell.</param>
/// <param name="palette">The board's colours. Null with one colour.</param>
public sealed class BoardLine(PictureCrossPixel[] cells, List<rcVal> clues, byte[] solution, IReadOnlyList<List<rcVal>>? crossing, Color[]? palette)
{
    private readonly List<PCpixel> pixels = [.. cells.Select(static _ => new PCpixel(pixelstate.blank))];

    public bool Colored => palette is not null;

    /// <summary>For each clue, whether its run has certainly been drawn.</summary>
    public bool[] Struck { get; } = new bool[clues.Count];

    /// <summary>Whether exactly the runs of the clues are drawn, in the right order.</summary>
    public bool Complete { get; private set; }

    /// <summary>Finds out which clues the drawn runs belong to.</summary>
    public void Match()
    {
        Array.Clear(Struck);
        var runs = Solver.Matcher.Find(Read(), clues);
        foreach (var run in runs)
            if (run is { strike: true, matched: >= 0 })
                Struck[run.matched] = true;
        Complete =
            clues[0].value == 0
            || runs.Count == clues.Count && !Struck.Contains(false) && runs.Select(static run => new rcVal(run.number, run.color)).SequenceEqual(clues);
    }

    /// <summary>Finds the next step on the line, without changing any cells.
    /// Without the advanced rules, it only finds the empty cells of a complete line.</summary>
    public Deduction FindStep(bool advanced) => Solver.Helper.Deduce(Read(), clues, advanced, crossing, solution);

    /// <summary>Draws the next step on the line. False if there is none.</summary>
    public bool Perform(bool advanced, Action<PictureCrossPixel> changed)
    {
        if (FindStep(advanced).Grade == 0)
            return false;
        for (var i = 0; i < cells.Length; i++)
            if (TakeStep(cells[i], pixels[i]))
                changed(cells[i]);
        return true;
    }

    /// <summary>Copies the result of a step to a cell. False if the cell doesn't change.</summary>
    private bool TakeStep(PictureCrossPixel cell, PCpixel pixel)
    {
        if (!pixel.Altered || pixel.Filled && pixel.color >= palette?.Length)
            return false;
        if (pixel.Filled)
        {
            if (palette is not null)
                cell.SetFillColor(pixel.color, palette[pixel.color]);
            cell.Fill(true);
        }
        else
            cell.Cross(pixel.Crossed);
        return true;
    }

    private List<PCpixel> Read()
    {
        for (var i = 0; i < pixels.Count; i++)
        {
            pixels[i].state = cells[i].State;
            pixels[i].color = cells[i].IsFilled() ? cells[i].FillColorIndex : (byte)0;
        }
        return pixels;
    }
}
