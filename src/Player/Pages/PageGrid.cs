using System.Numerics;

namespace Gridwise.Player.Pages;

/// <summary>The layout of a page's tiles: the grid in use, its scale, and the space that is left over.</summary>
/// <param name="Shape">The number of columns and rows.</param>
/// <param name="PaddingW">The horizontal space that the grid doesn't need, in the grid's units.</param>
/// <param name="PaddingH">The same for the vertical space.</param>
public readonly record struct PageGrid(PageShape Shape, float Scale, float PaddingW, float PaddingH)
{
    private const float CellWidth = 304;
    private const float CellHeight = 384;
    private const float GapAcross = 32;
    private const float GapDown = 16;
    private const float Margin = 16;

    /// <summary>The maximum growth of a cell. Any further space widens the gaps.</summary>
    private const float MostGrowthAcross = 96;
    private const float MostGrowthDown = 54;

    private static readonly Vector2 SizeOf4x4 = new(1344, 1616);
    private static readonly Vector2 SizeOf3x5 = new(1008, 2016);
    private static readonly Vector2 SizeOf5x3 = new(1680, 1216);

    private static readonly WorldLocal<PageGrid> Chosen = new(static () => For(new Vector2(1344, 1616)));

    /// <summary>The current layout of all pages.</summary>
    public static PageGrid InUse
    {
        get => Chosen.Value;
        set => Chosen.Value = value;
    }

    public bool FourByFour => Shape == PageShape.FourByFour;

    public int Columns =>
        Shape switch
        {
            PageShape.FourByFour => 4,
            PageShape.ThreeByFive => 3,
            _ => 5,
        };

    public int Rows =>
        Shape switch
        {
            PageShape.FourByFour => 4,
            PageShape.ThreeByFive => 5,
            _ => 3,
        };

    /// <summary>Whether the grid has its full size or more. It then has a margin at the top.</summary>
    public bool Border => Scale >= 1;

    private Vector2 Extra => new(PaddingW / (Columns + 1), PaddingH / (Rows + 1));

    private Vector2 Growth => Vector2.Min(Extra / 2, new Vector2(MostGrowthAcross, MostGrowthDown));

    /// <summary>Chooses the grid for a view of this size.</summary>
    public static PageGrid For(Vector2 view)
    {
        // In wide windows, tiles may be enlarged.
        if (view.X > view.Y)
            return Within(view, SizeOf5x3, PageShape.FiveByThree, float.MaxValue);
        // Use five rows if the window is so tall that their tiles aren't smaller than in four rows.
        if (view.X >= SizeOf4x4.X && view.Y >= SizeOf3x5.Y)
            return Within(view, SizeOf3x5, PageShape.ThreeByFive, float.MaxValue);
        var scale = view / SizeOf4x4;
        var tall = view.Y / SizeOf3x5.Y;
        var fourByFour = scale.X >= 1 || scale.Y < 1 || Math.Abs(1 - tall) > Math.Abs(1 - scale.X);
        return fourByFour ? Within(view, SizeOf4x4, PageShape.FourByFour, 1) : Within(view, SizeOf3x5, PageShape.ThreeByFive, 1);
    }

    /// <summary>The area of a tile, relative to the grid's top left corner.</summary>
    /// <param name="column">The tile's first column, counted from 1.</param>
    /// <param name="across">The number of columns that it covers.</param>
    public (float Left, float Top, float Width, float Height) CellArea(int column, int row, int across, int down)
    {
        var cell = new Vector2(CellWidth, CellHeight) + Growth;
        var spare = Extra - Growth;
        var gap = new Vector2(GapAcross, GapDown) + spare;
        var top = Border ? Margin + 1.5f * spare.Y : 0;
        return (
            Margin + 1.5f * spare.X + (column - 1) * (cell.X + gap.X),
            top + (row - 1) * (cell.Y + gap.Y),
            cell.X * across + gap.X * (across - 1),
            cell.Y * down + gap.Y * (down - 1)
        );
    }

    public void Place(RectTransform tile, int column, int row, int across, int down)
    {
        var (left, top, width, height) = CellArea(column, row, across, down);
        tile.Place(left, top, width, height);
    }

    private static PageGrid Within(Vector2 view, Vector2 whole, PageShape shape, float most)
    {
        var scale = Math.Min(most, Math.Min(view.X / whole.X, view.Y / whole.Y));
        return new PageGrid(shape, scale, view.X / scale - whole.X, view.Y / scale - whole.Y);
    }
}
