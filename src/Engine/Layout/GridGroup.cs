using System.Numerics;

namespace Gridwise.Engine;

/// <summary>Arranges its children in equal cells, in rows and columns.</summary>
public class GridGroup : LayoutGroup
{
    private Vector2 cellSize = new(100);
    private Vector2 spacing;
    private int columns;
    private int rows;
    private bool alignsEachRow;
    private Corner startCorner;
    private LayoutAxis startAxis;

    public Vector2 CellSize
    {
        get => cellSize;
        set => Set(ref cellSize, value);
    }

    public Vector2 Spacing
    {
        get => spacing;
        set => Set(ref spacing, value);
    }

    /// <summary>The number of columns. With 0, it follows from <see cref="Rows"/>, or if that is 0, too, from the available width.</summary>
    public int Columns
    {
        get => columns;
        set => Set(ref columns, Math.Max(0, value));
    }

    /// <summary>The number of rows. Only used if <see cref="Columns"/> is 0.</summary>
    public int Rows
    {
        get => rows;
        set => Set(ref rows, Math.Max(0, value));
    }

    /// <summary>Whether each row is aligned separately, so that an incomplete last row can be centred, too.</summary>
    public bool AlignsEachRow
    {
        get => alignsEachRow;
        set => Set(ref alignsEachRow, value);
    }

    /// <summary>The corner where the first child is placed.</summary>
    public Corner StartCorner
    {
        get => startCorner;
        set => Set(ref startCorner, value);
    }

    /// <summary>Whether the cells are filled row by row or column by column.</summary>
    public LayoutAxis StartAxis
    {
        get => startAxis;
        set => Set(ref startAxis, value);
    }

    protected internal override void MeasureWidth()
    {
        base.MeasureWidth();
        // If neither rows nor columns are set, prefer about as many columns as rows.
        var given =
            columns > 0 ? columns
            : rows > 0 ? LinesOf(rows)
            : 0;
        var preferred = given > 0 ? given : (int)MathF.Ceiling(MathF.Sqrt(Items.Count));
        Report(LayoutAxis.Horizontal, new SizeRequest(Padding.Horizontal + Length(0, Math.Max(1, given)), Padding.Horizontal + Length(0, preferred)));
    }

    protected internal override void MeasureHeight()
    {
        var height = Padding.Vertical + Length(1, columns == 0 && rows > 0 ? rows : LinesOf(CountColumns()));
        Report(LayoutAxis.Vertical, new SizeRequest(height, height));
    }

    protected internal override void ArrangeAcross() => Arrange(LayoutAxis.Horizontal);

    protected internal override void ArrangeDown()
    {
        // The number of columns may depend on the height.
        if (startAxis == LayoutAxis.Vertical)
            Arrange(LayoutAxis.Horizontal);
        Arrange(LayoutAxis.Vertical);
    }

    private void Arrange(LayoutAxis axis)
    {
        var along = (int)axis;
        var inLine = startAxis == LayoutAxis.Horizontal ? CountColumns() : CountRows();
        var (isLine, fromEnd) = (
            axis == startAxis,
            axis == LayoutAxis.Horizontal ? startCorner is Corner.UpperRight or Corner.LowerRight : startCorner is Corner.LowerLeft or Corner.LowerRight
        );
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

    /// <summary>The length of a line of cells, including the gaps.</summary>
    private float Length(int along, int cells) => Math.Max(0, cells * (cellSize[along] + spacing[along]) - spacing[along]);

    /// <summary>The number of lines that all children need, with this many cells in each.</summary>
    private int LinesOf(int cells) => (Items.Count + cells - 1) / cells;

    private int CountColumns() =>
        columns > 0 ? columns
        : rows > 0 ? Math.Max(1, LinesOf(rows))
        : CountFitting(0, Padding.Horizontal);

    private int CountRows() =>
        columns > 0 ? Math.Max(1, LinesOf(columns))
        : rows > 0 ? rows
        : CountFitting(1, Padding.Vertical);

    private int CountFitting(int along, float padding)
    {
        var step = cellSize[along] + spacing[along];
        return step <= 0 ? Math.Max(1, Items.Count) : Math.Max(1, (int)((Rect.Size[along] - padding + spacing[along] + 0.001f) / step));
    }
}
