using SkiaSharp;

namespace Gridwise.Puzzles.Letters;

/// <summary>The base class of boards whose frame and shadow follow the shape of the grid, even if cells are missing.</summary>
public abstract class ShapedBoard<TCell> : CellBoard<TCell>
    where TCell : IGridCell
{
    private const float Corner = 18;
    private const float ShadowBlur = 28;
    private const float ShadowDrop = 10;
    private const float PaperEdge = 6;

    /// <summary>The corner cells of the rectangles that make up the shape, for painting the shadow.</summary>
    private readonly List<(int First, int Last)> parts = [];

    private bool[] outside = [];

    /// <summary>Whether this is a miniature for a page tile.</summary>
    public bool Miniature { get; init; }

    public override float CellSide => MathF.Floor(base.CellSide);

    /// <summary>Whether any cells are missing in the grid.</summary>
    protected bool HasShape { get; private set; }

    protected override float Frame => Miniature ? 9 : 6;

    protected override float Overhang => Miniature ? 0 : ShadowBlur + ShadowDrop;

    /// <summary>Whether a cell is missing, so that the background is visible there.</summary>
    protected abstract bool IsHole(TCell cell);

    public void ShowGrid(TCell[] cells, int columns, int rows)
    {
        HasShape = Array.Exists(cells, IsHole);
        Show(cells, columns, rows);
        FindOutline();
    }

    /// <summary>Whether a missing cell is completely surrounded by others.</summary>
    protected bool IsEnclosed(int cell) => !outside[cell];

    /// <summary>Paints the paper's shadow, and a dark area below the cells that becomes their frame.</summary>
    protected void PaintPaper(Painter painter)
    {
        if (!Miniature)
            PaintShadow(painter);
        if (!HasShape)
        {
            painter.Canvas.DrawRoundRect(SKRect.Inflate(Area, Frame, Frame), Corner, Corner, painter.Fill(Theme.Ink));
            return;
        }
        // There is no shadow inside enclosed holes, which may be several cells wide.
        for (var cell = 0; cell < Count; cell++)
            if (!Miniature && IsHole(Cells[cell]) && IsEnclosed(cell))
                painter.Canvas.DrawRect(SKRect.Inflate(AreaOf(cell), 1, 1), painter.Fill(Theme.Page));
        for (var cell = 0; cell < Count; cell++)
            if (!IsHole(Cells[cell]))
                painter.Canvas.DrawRoundRect(SKRect.Inflate(AreaOf(cell), Frame, Frame), Frame, Frame, painter.Fill(Theme.Ink));
    }

    /// <summary>Clips the following painting to the round corners of a complete grid.</summary>
    protected void ClipToGrid(SKCanvas canvas)
    {
        if (!HasShape)
            canvas.ClipRoundRect(Area, Corner - Frame);
    }

    /// <summary>Paints the shadow of the whole shape. It is combined from several rectangles, and no darker where they overlap.</summary>
    private void PaintShadow(Painter painter)
    {
        var radius = HasShape ? Frame : Corner;
        Together(Theme.PaperShadow, (part, color) =>
            painter.DrawShadow(SKRect.Create(part.Left, part.Top + ShadowDrop, part.Width, part.Height), radius, ShadowBlur, color)
        );
        Together(Theme.PaperEdge, (part, color) =>
            painter.Canvas.DrawRoundRect(part.Left, part.Top + PaperEdge, part.Width, part.Height, radius, radius, painter.Fill(color))
        );

        void Together(Color color, Action<SKRect, Color> paint)
        {
            if (parts.Count > 1)
                painter.Canvas.SaveLayer(SKRect.Inflate(SKRect.Create(Rect.Width, Rect.Height), Overhang, Overhang), painter.Fill(color));
            foreach (var (first, last) in parts)
                paint(SKRect.Inflate(SKRect.Union(AreaOf(first), AreaOf(last)), Frame, Frame), parts.Count > 1 ? color.Fade(1) : color);
            if (parts.Count > 1)
                painter.Canvas.Restore();
        }
    }

    /// <summary>Finds out which missing cells are connected to the edge, and divides the rest into rectangles.</summary>
    private void FindOutline()
    {
        outside = new bool[Count];
        for (var found = true; found; )
        {
            found = false;
            for (var cell = 0; cell < Count; cell++)
            {
                if (outside[cell] || !IsHole(Cells[cell]) || !OpensOutwards(cell))
                    continue;
                found = outside[cell] = true;
            }
        }
        parts.Clear();
        for (var first = 0; first < Count; first++)
        {
            if (outside[first] || first % Columns > 0 && !outside[first - 1])
                continue;
            var last = first;
            while (last % Columns < Columns - 1 && !outside[last + 1])
                last++;
            var (width, end) = (last - first, last);
            while (end + Columns < Count && Enumerable.Range(end + Columns - width, width + 1).All(IsEnclosed))
                end += Columns;
            if (!parts.Exists(part => Contains(part, first) && Contains(part, end)))
                parts.Add((first, end));
        }

        bool OpensOutwards(int cell) =>
            cell % Columns == 0
            || cell % Columns == Columns - 1
            || cell < Columns
            || cell >= Count - Columns
            || outside[cell - 1]
            || outside[cell + 1]
            || outside[cell - Columns]
            || outside[cell + Columns];

        bool Contains((int First, int Last) part, int cell) =>
            cell % Columns >= part.First % Columns
            && cell % Columns <= part.Last % Columns
            && cell / Columns >= part.First / Columns
            && cell / Columns <= part.Last / Columns;
    }
}
