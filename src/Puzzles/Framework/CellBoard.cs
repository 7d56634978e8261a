using System.Numerics;
using SkiaSharp;

namespace Gridwise.Puzzles.Framework;

/// <summary>The base class of boards with a grid of cells, which are all painted by this graphic. The index of a cell is row x columns + column.
/// Points are relative to the board's top left corner, y downwards.</summary>
public abstract class CellBoard : Graphic
{
    private int cursor = -1;

    public int Columns { get; private set; } = 1;

    public int Rows { get; private set; } = 1;

    public int Count => Columns * Rows;

    /// <summary>The cell in the centre, where the keyboard cursor starts.</summary>
    public int MiddleCell => Rows / 2 * Columns + Columns / 2;

    /// <summary>The cell with the keyboard cursor. -1 if the arrow keys aren't in use.</summary>
    public int Cursor
    {
        get => cursor;
        set => Set(ref cursor, value);
    }

    /// <summary>The minimum distance from the board's edge to the first cell.</summary>
    protected virtual float Frame => 0;

    /// <summary>The gap between two cells.</summary>
    protected virtual float Gap => 0;

    /// <summary>The area in which the grid is centred.</summary>
    protected virtual SKRect Room => SKRect.Create(Frame, Frame, Rect.Width - 2 * Frame, Rect.Height - 2 * Frame);

    /// <summary>The size of a cell. By default, it is as large as possible.</summary>
    public virtual float CellSide => Math.Min((Room.Width - Gap * (Columns - 1)) / Columns, (Room.Height - Gap * (Rows - 1)) / Rows);

    /// <summary>The width and height of a cell, for cells that aren't square.</summary>
    protected virtual Vector2 CellSize => new(CellSide);

    /// <summary>The top left corner of the first cell.</summary>
    public Vector2 Origin => new Vector2(Room.MidX, Room.MidY) - Span(new Vector2(Columns, Rows)) / 2;

    /// <summary>The area of the grid, without its frame.</summary>
    public SKRect Area => SKRect.Create(Origin.X, Origin.Y, Span(new Vector2(Columns, Rows)).X, Span(new Vector2(Columns, Rows)).Y);

    /// <summary>The cell at a point; -1 if it is outside the grid. A gap belongs to the cell before it.</summary>
    public int CellAt(Vector2 point)
    {
        var (column, row) = PlaceOf(point);
        return column >= 0 && column < Columns && row >= 0 && row < Rows ? row * Columns + column : -1;
    }

    /// <summary>The cell at a point. If that is outside the grid, the nearest cell.</summary>
    public int CellNear(Vector2 point)
    {
        var (column, row) = PlaceOf(point);
        return Math.Clamp(row, 0, Rows - 1) * Columns + Math.Clamp(column, 0, Columns - 1);
    }

    /// <summary>The cell so many columns and rows away from another; -1 if that is outside the grid.</summary>
    public int CellBeside(int cell, int x, int y)
    {
        var (column, row) = (cell % Columns + x, cell / Columns + y);
        return column >= 0 && column < Columns && row >= 0 && row < Rows ? row * Columns + column : -1;
    }

    /// <summary>The cells between two pointer positions, so that fast movements don't skip any.
    /// Each cell is next to the previous one, or diagonal to it if the pointer has passed exactly through a corner.</summary>
    public IEnumerable<int> CellsBetween(Vector2 from, Vector2 to)
    {
        var (last, next) = (CellNear(from), CellNear(to));
        if (last == next || Distance(last, next) <= 1 || Vector2.Distance(from, to) < 1)
            return [next];
        var middle = (from + to) / 2;
        return CellsBetween(from, middle).Concat(CellsBetween(middle, to));
    }

    public SKRect AreaOf(int cell)
    {
        var corner = Origin + new Vector2(cell % Columns, cell / Columns) * (CellSize + new Vector2(Gap));
        return SKRect.Create(corner.X, corner.Y, CellSize.X, CellSize.Y);
    }

    public Vector2 MiddleOf(int cell) => Origin + new Vector2(cell % Columns, cell / Columns) * (CellSize + new Vector2(Gap)) + CellSize / 2;

    /// <summary>The straight distance between two cells, in cells.</summary>
    public float Distance(int cell, int other) => Vector2.Distance(new(cell % Columns, cell / Columns), new(other % Columns, other / Columns));

    /// <summary>A cell, through the interface that is the same for all games.</summary>
    public abstract IGridCell this[int cell] { get; }

    protected void Resize(int columns, int rows)
    {
        (Columns, Rows) = (columns, rows);
        cursor = -1;
        Repaint();
    }

    /// <summary>Paints a line through the centres of cells, with round ends and corners. For a single cell, paints a dot.</summary>
    protected void PaintPath(Painter painter, IEnumerable<int> cells, Color color, float thickness)
    {
        using var way = new SKPathBuilder();
        foreach (var (place, cell) in cells.Index())
        {
            var middle = MiddleOf(cell);
            if (place == 0)
                way.MoveTo(middle.X, middle.Y);
            way.LineTo(middle.X, middle.Y);
        }
        var stroke = painter.Stroke(color, thickness);
        (stroke.StrokeJoin, stroke.StrokeCap) = (SKStrokeJoin.Round, SKStrokeCap.Round);
        painter.Canvas.DrawPath(way, stroke);
    }

    /// <summary>Paints the white and blue frame of the keyboard cursor around a cell.</summary>
    protected static void PaintCursor(Painter painter, SKRect cell, float radius)
    {
        Around(5, Color.White, 10);
        Around(8, Theme.Action, 4);

        void Around(float inset, Color color, float thickness) =>
            painter.Canvas.DrawRoundRect(SKRect.Inflate(cell, -inset, -inset), radius, radius, painter.Stroke(color, thickness));
    }

    /// <summary>The column and row of a point, which can be outside the grid.</summary>
    public (int Column, int Row) PlaceOf(Vector2 point)
    {
        var place = (point - Origin) / (CellSize + new Vector2(Gap));
        return ((int)MathF.Floor(place.X), (int)MathF.Floor(place.Y));
    }

    private Vector2 Span(Vector2 cells) => cells * CellSize + (cells - Vector2.One) * Gap;
}

/// <summary>The base class of boards with a certain type of cell.</summary>
public abstract class CellBoard<TCell> : CellBoard
    where TCell : IGridCell
{
    /// <summary>The cells. There may be more than the grid has.</summary>
    protected TCell[] Cells { get; private set; } = [];

    /// <summary>Other animated parts of the board.</summary>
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
        for (var cell = 0; cell < Math.Min(Count, Cells.Length); cell++)
            changed |= Cells[cell].Step(Clock.FrameTime);
        var parts = Parts;
        for (var part = 0; part < parts.Count; part++)
            changed |= parts[part].Step(Clock.FrameTime);
        if (changed)
            Repaint();
    }
}
