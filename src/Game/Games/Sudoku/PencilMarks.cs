namespace Gridwise.Games.Sudoku;

/// <summary>Where the pencil marks stand in a cell.</summary>
public static class PencilMarks
{
    /// <summary>The middle and the room of a mark, from the cell's top left corner. In Killer Sudoku they keep clear of the cage's sum.</summary>
    public static (float X, float Y, float Width, float Height) Place(int side, bool killer, int mark)
    {
        var across = side == 4 ? 2 : 3;
        int column = (mark - 1) % across, row = (mark - 1) / across;
        return (side, killer) switch
        {
            (9, false) => (25 + 48 * column, 25 + 48 * row, 40, 42),
            (9, true) => (26 + 46 * column, 55 + 32 * row, 34, 30),
            (_, false) => (25 + 96f / (across - 1) * column, 25 + 96 * row, 40, 42),
            (_, true) => (29 + 88f / (across - 1) * column, 67 + 44 * row, 40, 38),
        };
    }
}
