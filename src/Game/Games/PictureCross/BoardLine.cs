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

    /// <summary>How hard the line's next deduction is: 0 for none, 1 when only blanks of a complete line are left to cross, up to 3.</summary>
    public abstract int ComputeLevel(bool advanced);

    /// <summary>Draws the next deduction into the cells; false when there is none.</summary>
    public abstract bool Perform(bool advanced, Action<PictureCrossPixel> changed);
}
