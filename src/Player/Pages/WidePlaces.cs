namespace Gridwise.Player.Pages;

/// <summary>Arranges a page's tiles on the wide grid. Issues only store positions for the other two grids,
/// but as all three have about the same number of cells, the tiles also fit here.</summary>
public static class WidePlaces
{
    private const int Columns = 5;
    private const int Rows = 3;

    private static readonly (int Across, int Down) Lying = (2, 1),
        Upright = (1, 2),
        Single = (1, 1);

    /// <summary>Returns the first cell of each tile as column x 10 + row, and its size in the same format.</summary>
    /// <param name="isOdd">Whether to mirror the page, so that neighbouring pages look different.</param>
    public static (int Cell, int Size)[] Find(IReadOnlyList<Tile> tiles, bool isOdd)
    {
        var places = new (int Cell, int Size)[tiles.Count];
        var taken = new bool[Columns, Rows];
        // Tiles without a puzzle go to the last row, and are always 2 x 1.
        foreach (var (index, tile) in tiles.Index())
            if (tile.Role != Role.Puzzle)
                Put(index, tile.Role == Role.Quiz ? Columns - 2 : 0, Rows - 1, Lying);
        foreach (
            var (index, tile) in tiles
                .Index()
                .Where(static entry => entry.Item.Role == Role.Puzzle)
                .OrderByDescending(static entry => entry.Item.Cells)
                .ThenBy(static entry => (entry.Item.UsualCell % 10, entry.Item.UsualCell / 10))
        )
        {
            var lies = tile.UsualSize == 21;
            (int Across, int Down)[] forms = tile.Cells switch
            {
                4 => [(2, 2), Lying, Upright, Single],
                2 => [lies ? Lying : Upright, lies ? Upright : Lying, Single],
                _ => [Single],
            };
            foreach (var form in forms)
                if (PutFirst(index, form))
                    break;
        }
        return places;

        bool PutFirst(int index, (int Across, int Down) form)
        {
            for (var row = 0; row + form.Down <= Rows; row++)
            {
                for (var column = 0; column + form.Across <= Columns; column++)
                {
                    if (!IsFree(column, row, form))
                        continue;
                    Put(index, column, row, form);
                    return true;
                }
            }
            return false;
        }

        bool IsFree(int column, int row, (int Across, int Down) form)
        {
            for (var x = column; x < column + form.Across; x++)
            for (var y = row; y < row + form.Down; y++)
                if (taken[x, y])
                    return false;
            return true;
        }

        void Put(int index, int column, int row, (int Across, int Down) form)
        {
            for (var x = column; x < column + form.Across; x++)
            for (var y = row; y < row + form.Down; y++)
                taken[x, y] = true;
            var first = isOdd ? Columns - column - form.Across : column;
            places[index] = ((first + 1) * 10 + row + 1, form.Across * 10 + form.Down);
        }
    }

    public enum Role
    {
        Puzzle,
        Quiz,
        Offers,
    }

    /// <summary>A tile's data in the issue.</summary>
    /// <param name="TallSize">Its size on the grid of 3 x 5, which has as many cells as the wide one.</param>
    /// <param name="UsualCell">Its first cell on the grid of 4 x 4.</param>
    public readonly record struct Tile(Role Role, int TallSize, int UsualCell, int UsualSize)
    {
        public int Cells => TallSize / 10 * (TallSize % 10);
    }
}
