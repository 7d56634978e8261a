using System.Numerics;

namespace Gridwise.Engine;

/// <summary>Lays its children in rows of equal cells.</summary>
public sealed class GridGroup : LayoutGroup
{
    private Vector2 cellSize = new(100), spacing;
    private int columns;
    private bool alignsEachRow;

    public Vector2 CellSize { get => cellSize; set => Set(ref cellSize, value); }

    public Vector2 Spacing { get => spacing; set => Set(ref spacing, value); }

    /// <summary>The number of columns; 0 takes as many as fit.</summary>
    public int Columns { get => columns; set => Set(ref columns, Math.Max(0, value)); }

    /// <summary>Aligns every row by itself, so that a short last one stands in the middle too.</summary>
    public bool AlignsEachRow { get => alignsEachRow; set => Set(ref alignsEachRow, value); }

    protected internal override void MeasureWidth()
    {
        base.MeasureWidth();
        // Free to choose, it would like to be about as wide as high.
        var preferred = columns > 0 ? columns : (int)MathF.Ceiling(MathF.Sqrt(Items.Count));
        Report(LayoutAxis.Horizontal, new LayoutWish(Padding.Horizontal + Length(0, Math.Max(1, columns)), Padding.Horizontal + Length(0, preferred)));
    }

    protected internal override void MeasureHeight()
    {
        var height = Padding.Vertical + Length(1, CountRows(CountColumns()));
        Report(LayoutAxis.Vertical, new LayoutWish(height, height));
    }

    protected internal override void ArrangeAcross()
    {
        var across = CountColumns();
        var start = StartOffset(LayoutAxis.Horizontal, Length(0, Math.Min(across, Items.Count)));
        for (var i = 0; i < Items.Count; i++)
        {
            if (alignsEachRow && i % across == 0) start = StartOffset(LayoutAxis.Horizontal, Length(0, Math.Min(across, Items.Count - i)));
            PlaceItem(Items[i], LayoutAxis.Horizontal, start + i % across * (cellSize.X + spacing.X), cellSize.X);
        }
    }

    protected internal override void ArrangeDown()
    {
        var across = CountColumns();
        var start = StartOffset(LayoutAxis.Vertical, Length(1, CountRows(across)));
        for (var i = 0; i < Items.Count; i++) PlaceItem(Items[i], LayoutAxis.Vertical, start + i / across * (cellSize.Y + spacing.Y), cellSize.Y);
    }

    /// <summary>The room that so many cells in a line take, with the gaps between them.</summary>
    private float Length(int along, int cells) => Math.Max(0, cells * (cellSize[along] + spacing[along]) - spacing[along]);

    private int CountRows(int across) => (Items.Count + across - 1) / across;

    private int CountColumns()
    {
        if (columns > 0) return columns;
        var step = cellSize.X + spacing.X;
        return step <= 0 ? Math.Max(1, Items.Count) : Math.Max(1, (int)((Rect.Width - Padding.Horizontal + spacing.X + 0.001f) / step));
    }
}
