namespace Gridwise.Puzzles.Framework;

/// <summary>An animated part of a board, such as a cell or a clue. The board paints it.</summary>
public interface IBoardPart
{
    /// <summary>Advances by one frame. True if the part's look has changed.</summary>
    bool Step(float frameTime);
}

/// <summary>A cell of a grid, with the animations that all games use.</summary>
public interface IGridCell : IBoardPart
{
    /// <summary>Whether the cell is marked as wrong.</summary>
    bool ShowsError { get; }

    /// <summary>Marks the cell as wrong, after a delay.</summary>
    void ShowError(float delay);

    /// <summary>Animates the cell as a part of the wave over a solved board, after a delay.</summary>
    void Wave(float delay);
}
