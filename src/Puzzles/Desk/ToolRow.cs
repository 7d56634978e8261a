namespace Gridwise.Puzzles.Desk;

/// <summary>The tools between a board and its helpers. They are in one row, or in two if there are many in a narrow column.
/// An option that affects the tools can be added at the right end, as a square.</summary>
public sealed class ToolRow : LayoutGroup, IColumnPart
{
    public const float Left = 37;
    public const float Top = 1716;
    public const float Width = 1462;
    public const float Height = 154;

    private const int MostInRow = 8;

    private bool inColumn;
    private int rows = 1;

    /// <summary>The object at the right end, beside the tools.</summary>
    public Node? Last { get; set; }

    /// <summary>Whether the right corner stays free on the page, for something that has another place in the column.</summary>
    public bool SparesCorner { get; init; }

    public static ToolRow Build(WideDesk desk, bool sparesCorner = false) =>
        Node.At("Tools", desk.Column, Left, Top, Width, Height).Add(new ToolRow { SparesCorner = sparesCorner });

    public float LayIn(float width, float height)
    {
        inColumn = true;
        CollectItems();
        rows = Tools.Count() > MostInRow ? 2 : 1;
        LayoutSystem.Changed(Node);
        return rows * (Height + WideDesk.Gap) - WideDesk.Gap;
    }

    public void LayOnPage()
    {
        (inColumn, rows) = (false, 1);
        LayoutSystem.Changed(Node);
    }

    protected override void MeasureHeight() { }

    protected override void ArrangeAcross()
    {
        var spared = Last is not null || SparesCorner && !inColumn ? Height + Theme.Gap : 0;
        var perRow = PerRow;
        var width = (Rect.Width - spared + Theme.Gap) / perRow - Theme.Gap;
        foreach (var (place, tool) in Tools.Index())
            PlaceItem(tool, LayoutAxis.Horizontal, place % perRow * (width + Theme.Gap), width);
        if (Last is not null)
            PlaceItem(Last, LayoutAxis.Horizontal, Rect.Width - Height, Height);
    }

    protected override void ArrangeDown()
    {
        var perRow = PerRow;
        foreach (var (place, tool) in Tools.Index())
            PlaceItem(tool, LayoutAxis.Vertical, place / perRow * (Height + Theme.Gap), Height);
        if (Last is not null)
            PlaceItem(Last, LayoutAxis.Vertical, 0, Height);
    }

    private IEnumerable<Node> Tools => Items.Where(item => item != Last);

    private int PerRow => Math.Max(1, (Tools.Count() + rows - 1) / rows);
}
