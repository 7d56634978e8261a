using System.Numerics;

namespace Gridwise.Engine;

/// <summary>Lays its children in rows of equal cells, or in columns.</summary>
public class GridGroup : LayoutGroup
{
    private Vector2 cellSize = new(100), spacing;
    private int columns, rows;
    private bool alignsEachRow;
    private Corner startCorner;
    private LayoutAxis startAxis;

    public Vector2 CellSize { get => cellSize; set => Set(ref cellSize, value); }

    public Vector2 Spacing { get => spacing; set => Set(ref spacing, value); }

    /// <summary>The number of columns; 0 takes as many as fit, or as the number of rows leaves.</summary>
    public int Columns { get => columns; set => Set(ref columns, Math.Max(0, value)); }

    /// <summary>The number of rows, where that of columns is free.</summary>
    public int Rows { get => rows; set => Set(ref rows, Math.Max(0, value)); }

    /// <summary>Aligns every row by itself, so that a short last one stands in the middle too.</summary>
    public bool AlignsEachRow { get => alignsEachRow; set => Set(ref alignsEachRow, value); }

    /// <summary>Where the first child stands.</summary>
    public Corner StartCorner { get => startCorner; set => Set(ref startCorner, value); }

    /// <summary>Fills row after row, or column after column.</summary>
    public LayoutAxis StartAxis { get => startAxis; set => Set(ref startAxis, value); }

    protected internal override void MeasureWidth()
    {
        base.MeasureWidth();
        // Free to choose, it would like to be about as wide as high.
        var given = columns > 0 ? columns : rows > 0 ? LinesOf(rows) : 0;
        var preferred = given > 0 ? given : (int)MathF.Ceiling(MathF.Sqrt(Items.Count));
        Report(LayoutAxis.Horizontal, new LayoutWish(Padding.Horizontal + Length(0, Math.Max(1, given)), Padding.Horizontal + Length(0, preferred)));
    }

    protected internal override void MeasureHeight()
    {
        var height = Padding.Vertical + Length(1, columns == 0 && rows > 0 ? rows : LinesOf(CountColumns()));
        Report(LayoutAxis.Vertical, new LayoutWish(height, height));
    }

    protected internal override void ArrangeAcross() => Arrange(LayoutAxis.Horizontal);

    protected internal override void ArrangeDown()
    {
        // How many columns there are may follow from the height.
        if (startAxis == LayoutAxis.Vertical) Arrange(LayoutAxis.Horizontal);
        Arrange(LayoutAxis.Vertical);
    }

    private void Arrange(LayoutAxis axis)
    {
        var along = (int)axis;
        var inLine = startAxis == LayoutAxis.Horizontal ? CountColumns() : CountRows();
        var (isLine, fromEnd) = (axis == startAxis, axis == LayoutAxis.Horizontal ? startCorner is Corner.UpperRight or Corner.LowerRight : startCorner is Corner.LowerLeft or Corner.LowerRight);
        var cells = isLine ? Math.Min(inLine, Items.Count) : LinesOf(inLine);
        var start = StartOffset(axis, Length(along, cells));
        for (var i = 0; i < Items.Count; i++)
        {
            if (alignsEachRow && isLine && axis == LayoutAxis.Horizontal && i % inLine == 0)
            {
                cells = Math.Min(inLine, Items.Count - i);
                start = StartOffset(axis, Length(along, cells));
            }
            var place = isLine ? i % inLine : i / inLine;
            PlaceItem(Items[i], axis, start + (fromEnd ? cells - 1 - place : place) * (cellSize[along] + spacing[along]), cellSize[along]);
        }
    }

    /// <summary>The room that so many cells in a line take, with the gaps between them.</summary>
    private float Length(int along, int cells) => Math.Max(0, cells * (cellSize[along] + spacing[along]) - spacing[along]);

    /// <summary>How many rows, or columns, of so many cells there are.</summary>
    private int LinesOf(int cells) => (Items.Count + cells - 1) / cells;

    private int CountColumns() => columns > 0 ? columns : rows > 0 ? Math.Max(1, LinesOf(rows)) : CountFitting(0, Padding.Horizontal);

    private int CountRows() => columns > 0 ? Math.Max(1, LinesOf(columns)) : rows > 0 ? rows : CountFitting(1, Padding.Vertical);

    private int CountFitting(int along, float padding)
    {
        var step = cellSize[along] + spacing[along];
        return step <= 0 ? Math.Max(1, Items.Count) : Math.Max(1, (int)((Rect.Size[along] - padding + spacing[along] + 0.001f) / step));
    }
}
