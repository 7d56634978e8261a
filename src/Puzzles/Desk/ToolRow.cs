namespace Gridwise.Puzzles.Desk;

/// <summary>The tools between a board and its helpers: they share one row, or two in a narrow column if they are many. What changes how they work stands at the right, as wide as high.</summary>
public sealed class ToolRow : LayoutGroup, IColumnPart
{
    public const float Left = 37, Top = 1716, Width = 1462, Height = 154;

    private const int MostInRow = 8;

    private bool inColumn;
    private int rows = 1;

    /// <summary>Stands at the right, beside the tools.</summary>
    public Node? Last { get; set; }

    /// <summary>On the page, the right corner is for something that lies elsewhere in a column.</summary>
    public bool SparesCorner { get; init; }

    public static ToolRow Build(WideDesk desk, bool sparesCorner = false) => Node.At("Tools", desk.Column, Left, Top, Width, Height).Add(new ToolRow { SparesCorner = sparesCorner });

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
        foreach (var (place, tool) in Tools.Index()) PlaceItem(tool, LayoutAxis.Horizontal, place % perRow * (width + Theme.Gap), width);
        if (Last is not null) PlaceItem(Last, LayoutAxis.Horizontal, Rect.Width - Height, Height);
    }

    protected override void ArrangeDown()
    {
        var perRow = PerRow;
        foreach (var (place, tool) in Tools.Index()) PlaceItem(tool, LayoutAxis.Vertical, place / perRow * (Height + Theme.Gap), Height);
        if (Last is not null) PlaceItem(Last, LayoutAxis.Vertical, 0, Height);
    }

    private IEnumerable<Node> Tools => Items.Where(item => item != Last);

    private int PerRow => Math.Max(1, (Tools.Count() + rows - 1) / rows);
}
