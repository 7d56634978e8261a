namespace Gridwise.Puzzles.Framework;

/// <summary>A cell or clue that a board paints itself.</summary>
public interface IBoardPart
{
    /// <summary>Lives through one frame; true when it looks different after it.</summary>
    bool Step(float frameTime);
}

/// <summary>A cell of a grid, with the marks that all games give their cells.</summary>
public interface IGridCell : IBoardPart
{
    /// <summary>Comes up as wrong, after a wait.</summary>
    void ShowError(float delay);

    /// <summary>Joins the wave that runs over a finished board.</summary>
    void Wave(float delay);
}
