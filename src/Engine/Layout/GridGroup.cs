using System.Numerics;

namespace Gridwise.Engine;

/// <summary>Lays its children in rows and columns of equal cells.</summary>
public sealed class GridGroup : LayoutGroup
{
    private Vector2 cellSize = new(100), spacing;
    private int columns, rows;
    private bool downFirst, alignsEachRow;

    public Vector2 CellSize { get => cellSize; set => Set(ref cellSize, value); }

    public Vector2 Spacing { get => spacing; set => Set(ref spacing, value); }

    /// <summary>The number of columns; 0 takes as many as fit.</summary>
    public int Columns { get => columns; set => Set(ref columns, Math.Max(0, value)); }

    /// <summary>The number of rows, if the columns aren't set; 0 takes as many as needed.</summary>
    public int Rows { get => rows; set => Set(ref rows, Math.Max(0, value)); }

    /// <summary>Fills columns before rows.</summary>
    public bool DownFirst { get => downFirst; set => Set(ref downFirst, value); }

    /// <summary>Aligns every row by itself, so that a short last one stands in the middle too.</summary>
    public bool AlignsEachRow { get => alignsEachRow; set => Set(ref alignsEachRow, value); }

    protected internal override void MeasureWidth()
    {
        base.MeasureWidth();
        var fixedColumns = columns > 0 ? columns : rows > 0 ? CountFor(rows) : 0;
        var preferred = fixedColumns > 0 ? fixedColumns : (int)MathF.Ceiling(MathF.Sqrt(Items.Count));
        Report(LayoutAxis.Horizontal, new LayoutWish(WidthOf(fixedColumns > 0 ? fixedColumns : 1), WidthOf(preferred)));
    }

    protected internal override void MeasureHeight()
    {
        var height = Padding.Vertical + Math.Max(0, RowsNow() * (cellSize.Y + spacing.Y) - spacing.Y);
        Report(LayoutAxis.Vertical, new LayoutWish(height, height));
    }

    protected internal override void ArrangeAcross() => Arrange(LayoutAxis.Horizontal);

    protected internal override void ArrangeDown() => Arrange(LayoutAxis.Vertical);

    private int CountFor(int other) => (Items.Count + other - 1) / other;

    private float WidthOf(int count) => Padding.Horizontal + Math.Max(0, count * (cellSize.X + spacing.X) - spacing.X);

    private int ColumnsNow()
    {
        if (columns > 0) return columns;
        if (rows > 0) return Math.Max(1, CountFor(rows));
        var step = cellSize.X + spacing.X;
        return step <= 0 ? Math.Max(1, Items.Count) : Math.Max(1, (int)((Rect.Width - Padding.Horizontal + spacing.X + 0.001f) / step));
    }

    private int RowsNow() => columns == 0 && rows > 0 ? rows : CountFor(ColumnsNow());

    private void Arrange(LayoutAxis axis)
    {
        if (Items.Count == 0) return;
        var (across, down) = (ColumnsNow(), Math.Max(1, RowsNow()));
        var along = (int)axis;
        var used = axis == LayoutAxis.Horizontal ? Math.Min(across, downFirst ? CountFor(down) : Items.Count) : Math.Min(down, downFirst ? Items.Count : down);
        var start = StartOffset(axis, used * (cellSize[along] + spacing[along]) - spacing[along]);
        for (var i = 0; i < Items.Count; i++)
        {
            var (column, row) = downFirst ? (i / down, i % down) : (i % across, i / across);
            var index = axis == LayoutAxis.Horizontal ? column : row;
            if (alignsEachRow && axis == LayoutAxis.Horizontal && !downFirst && column == 0)
                start = StartOffset(axis, Math.Min(across, Items.Count - i) * (cellSize.X + spacing.X) - spacing.X);
            PlaceItem(Items[i], axis, start + index * (cellSize[along] + spacing[along]), cellSize[along]);
        }
    }
}
