namespace Gridwise.Press.Composer;

/// <summary>A tile of a template, with its place on the usual grid of 4 x 4 cells and on the 3 x 5 cells of tall windows.</summary>
/// <param name="IsSnippet">Whether it is the tile for the daily snippet.</param>
/// <param name="IsOffers">Whether it is the tile with offers of more to play.</param>
public sealed record PageTile(TileArea Usual, TileArea Tall, bool IsSnippet, bool IsOffers)
{
    /// <summary>Marks a tile with offers that is two cells wide.</summary>
    private const int Wide = 0x10000;

    /// <summary>The place of a tile with offers, in its stored form.</summary>
    public int OffersCode => Wide | Position;

    /// <summary>The first cells on both grids in their stored form, with the usual grid in the high byte.</summary>
    public int Position => Usual.CellCode << 8 | Tall.CellCode;

    /// <summary>The sizes on both grids, in the same form.</summary>
    public int LayoutSize => Usual.SizeCode << 8 | Tall.SizeCode;
}
