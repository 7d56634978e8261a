namespace Gridwise.Press.Composer;

/// <summary>One tile of a page template: where it lies on the usual grid of 4 by 4 cells, and where on the 3 by 5 cells of tall screens.</summary>
/// <param name="IsSnippet">The place of the daily snippet.</param>
/// <param name="IsOffers">The place where the magazine shows what else it has.</param>
public sealed record PageTile(TileArea Usual, TileArea Tall, bool IsSnippet, bool IsOffers)
{
    /// <summary>Marks an offers' tile as two cells wide.</summary>
    private const int Wide = 0x10000;

    /// <summary>The place of an offers' tile as the page stores it.</summary>
    public int OffersCode => Wide | Position;

    /// <summary>Both cells as the catalogue stores them, the usual grid in the high byte.</summary>
    public int Position => Usual.CellCode << 8 | Tall.CellCode;

    /// <summary>Both sizes in the same form.</summary>
    public int LayoutSize => Usual.SizeCode << 8 | Tall.SizeCode;
}
