using Gridwise.Rules.PictureCross;

namespace Gridwise.Games.PictureCross;

/// <summary>One row or column with its clues, as the line solvers see it.</summary>
public abstract class BoardLine(PictureCrossPixel[] cells, int clues)
{
    protected PictureCrossPixel[] Cells { get; } = cells;

    /// <summary>For each clue whether its run has certainly been drawn.</summary>
    public bool[] Struck { get; } = new bool[clues];

    /// <summary>Whether exactly the clues' runs are drawn, in their order.</summary>
    public bool Complete { get; protected set; }

    /// <summary>Finds which clues the drawn runs belong to.</summary>
    public abstract void Match();

    /// <summary>Finds the line's next step and leaves the cells as they are. Without the advanced rules it finds only the blanks of a complete line.</summary>
    public abstract Deduction FindStep(bool advanced);

    /// <summary>Draws the next step into the cells; false when there is none.</summary>
    public bool Perform(bool advanced, Action<PictureCrossPixel> changed)
    {
        if (FindStep(advanced).Grade == 0) return false;
        for (var i = 0; i < Cells.Length; i++)
            if (TakeStep(i)) changed(Cells[i]);
        return true;
    }

    /// <summary>Gives a cell what the step just found says of it; false when that is nothing.</summary>
    protected abstract bool TakeStep(int cell);
}
