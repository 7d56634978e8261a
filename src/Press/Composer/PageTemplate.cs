namespace Gridwise.Press.Composer;

/// <summary>A layout of tiles that fills both page grids without gaps.</summary>
public sealed class PageTemplate
{
    private const char Snippet = '*';
    private const char Offers = '+';

    private PageTemplate(IReadOnlyList<PageTile> tiles) => Tiles = tiles;

    public IReadOnlyList<PageTile> Tiles { get; }

    /// <summary>The tiles for puzzles.</summary>
    public IReadOnlyList<PageTile> Places => field ??= [.. Tiles.Where(static tile => tile is { IsSnippet: false, IsOffers: false })];

    /// <summary>Reads templates from drawings, which are separated by empty lines. The usual grid is at the left, the tall one at the right.
    /// Each letter is a tile, and is the same on both grids; "*" is the daily snippet, "+" the tile with offers.</summary>
    public static IReadOnlyList<PageTemplate> ReadAll(string drawings) =>
        [.. drawings.ReplaceLineEndings("\n").Split("\n\n", StringSplitOptions.RemoveEmptyEntries).Select(Read)];

    private static PageTemplate Read(string drawing)
    {
        var lines = drawing.Split('\n', StringSplitOptions.RemoveEmptyEntries);
        var usual = Areas([.. lines.Take(4).Select(line => line[..4])], 4, drawing);
        var tall = Areas([.. lines.Select(line => line[5..])], 3, drawing);
        if (lines.Length != 5 || !usual.Keys.Order().SequenceEqual(tall.Keys.Order()))
            throw new FormatException($"The two grids don't hold the same tiles:\n{drawing}");
        return new([.. usual.Select(area => new PageTile(area.Value, tall[area.Key], area.Key == Snippet, area.Key == Offers))]);
    }

    private static Dictionary<char, TileArea> Areas(string[] rows, int width, string drawing)
    {
        if (rows.Any(row => row.Length != width || row.Contains(' ')))
            throw new FormatException($"A row is not filled:\n{drawing}");
        var cells = rows.SelectMany((row, y) => row.Select((letter, x) => (letter, x, y)));
        var areas = new Dictionary<char, TileArea>();
        foreach (var tile in cells.GroupBy(cell => cell.letter))
        {
            var (left, top) = (tile.Min(cell => cell.x), tile.Min(cell => cell.y));
            var area = new TileArea(left + 1, top + 1, tile.Max(cell => cell.x) - left + 1, tile.Max(cell => cell.y) - top + 1);
            if (area.Width > 2 || area.Height > 2 || area.Width * area.Height != tile.Count())
                throw new FormatException($"Tile {tile.Key} is no tile:\n{drawing}");
            areas.Add(tile.Key, area);
        }
        return areas;
    }
}
