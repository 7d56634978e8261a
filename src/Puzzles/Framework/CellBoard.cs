using System.Numerics;
using SkiaSharp;

namespace Gridwise.Puzzles.Framework;

/// <summary>A printed grid that paints all its cells as one. A cell's number is row x columns + column; points are measured from the board's top left corner, y downwards.</summary>
public abstract class CellBoard : Graphic
{
    private int cursor = -1;

    public int Columns { get; private set; } = 1;

    public int Rows { get; private set; } = 1;

    public int Count => Columns * Rows;

    /// <summary>The cell in the middle, where the keys begin.</summary>
    public int MiddleCell => Rows / 2 * Columns + Columns / 2;

    /// <summary>The cell that the arrow keys have reached, for as long as they are in use; -1 for none.</summary>
    public int Cursor { get => cursor; set => Set(ref cursor, value); }

    /// <summary>From the edge of the board to its first cell, at least.</summary>
    protected virtual float Frame => 0;

    /// <summary>Between two cells.</summary>
    protected virtual float Gap => 0;

    /// <summary>The part of the board in whose middle the grid stands.</summary>
    protected virtual SKRect Room => SKRect.Create(Frame, Frame, Rect.Width - 2 * Frame, Rect.Height - 2 * Frame);

    /// <summary>The side of a cell, as large as there is room for.</summary>
    public virtual float CellSide => Math.Min((Room.Width - Gap * (Columns - 1)) / Columns, (Room.Height - Gap * (Rows - 1)) / Rows);

    /// <summary>The width and height of a cell, where it isn't square.</summary>
    protected virtual Vector2 CellSize => new(CellSide);

    /// <summary>The top left corner of the first cell.</summary>
    public Vector2 Origin => new Vector2(Room.MidX, Room.MidY) - Span(new Vector2(Columns, Rows)) / 2;

    /// <summary>The grid without its frame.</summary>
    public SKRect Area => SKRect.Create(Origin.X, Origin.Y, Span(new Vector2(Columns, Rows)).X, Span(new Vector2(Columns, Rows)).Y);

    /// <summary>The cell at a point; -1 beside the grid. A gap belongs to the cell before it.</summary>
    public int CellAt(Vector2 point)
    {
        var (column, row) = PlaceOf(point);
        return column >= 0 && column < Columns && row >= 0 && row < Rows ? row * Columns + column : -1;
    }

    /// <summary>The cell at a point, or the one on the edge that is nearest to it.</summary>
    public int CellNear(Vector2 point)
    {
        var (column, row) = PlaceOf(point);
        return Math.Clamp(row, 0, Rows - 1) * Columns + Math.Clamp(column, 0, Columns - 1);
    }

    /// <summary>The cells on a hand's way, however fast it went: each beside the one before it, unless the hand went right over a corner.</summary>
    public IEnumerable<int> CellsBetween(Vector2 from, Vector2 to)
    {
        var (last, next) = (CellNear(from), CellNear(to));
        if (last == next || Distance(last, next) <= 1 || Vector2.Distance(from, to) < 1) return [next];
        var middle = (from + to) / 2;
        return CellsBetween(from, middle).Concat(CellsBetween(middle, to));
    }

    public SKRect AreaOf(int cell)
    {
        var corner = Origin + new Vector2(cell % Columns, cell / Columns) * (CellSize + new Vector2(Gap));
        return SKRect.Create(corner.X, corner.Y, CellSize.X, CellSize.Y);
    }

    public Vector2 MiddleOf(int cell) => Origin + new Vector2(cell % Columns, cell / Columns) * (CellSize + new Vector2(Gap)) + CellSize / 2;

    /// <summary>Cells apart, as the crow flies.</summary>
    public float Distance(int cell, int other) => Vector2.Distance(new(cell % Columns, cell / Columns), new(other % Columns, other / Columns));

    /// <summary>One cell of it, with the marks that all games give their cells.</summary>
    public abstract IGridCell this[int cell] { get; }

    protected void Resize(int columns, int rows)
    {
        (Columns, Rows) = (columns, rows);
        cursor = -1;
        Repaint();
    }

    /// <summary>A line with round ends and corners through the middles of cells; a single one gets a dot.</summary>
    protected void PaintPath(Painter painter, IEnumerable<int> cells, Color color, float thickness)
    {
        using var way = new SKPathBuilder();
        foreach (var (place, cell) in cells.Index())
        {
            var middle = MiddleOf(cell);
            if (place == 0) way.MoveTo(middle.X, middle.Y);
            way.LineTo(middle.X, middle.Y);
        }
        var stroke = painter.Stroke(color, thickness);
        (stroke.StrokeJoin, stroke.StrokeCap) = (SKStrokeJoin.Round, SKStrokeCap.Round);
        painter.Canvas.DrawPath(way, stroke);
    }

    /// <summary>The white and blue frame of the keyboard, around a cell.</summary>
    protected static void PaintCursor(Painter painter, SKRect cell, float radius)
    {
        Around(5, Color.White, 10);
        Around(8, Theme.Action, 4);

        void Around(float inset, Color color, float thickness) => painter.Canvas.DrawRoundRect(SKRect.Inflate(cell, -inset, -inset), radius, radius, painter.Stroke(color, thickness));
    }

    private (int Column, int Row) PlaceOf(Vector2 point)
    {
        var place = (point - Origin) / (CellSize + new Vector2(Gap));
        return ((int)MathF.Floor(place.X), (int)MathF.Floor(place.Y));
    }

    private Vector2 Span(Vector2 cells) => cells * CellSize + (cells - Vector2.One) * Gap;
}

/// <summary>The same with its cells typed, which is what a board derives from.</summary>
public abstract class CellBoard<TCell> : CellBoard where TCell : IGridCell
{
    /// <summary>The cells it paints; there may be more than the grid has.</summary>
    protected TCell[] Cells { get; private set; } = [];

    /// <summary>What moves on it besides the cells.</summary>
    protected virtual IReadOnlyList<IBoardPart> Parts => [];

    public sealed override IGridCell this[int cell] => Cells[cell];

    public void Show(TCell[] cells, int columns, int rows)
    {
        Cells = cells;
        Resize(columns, rows);
    }

    protected override void OnFrame()
    {
        var changed = false;
        for (var cell = 0; cell < Math.Min(Count, Cells.Length); cell++) changed |= Cells[cell].Step(Clock.FrameTime);
        var parts = Parts;
        for (var part = 0; part < parts.Count; part++) changed |= parts[part].Step(Clock.FrameTime);
        if (changed) Repaint();
    }
}
