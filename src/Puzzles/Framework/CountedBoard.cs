using System.Numerics;
using SkiaSharp;

namespace Gridwise.Puzzles.Framework;

/// <summary>A board with a number for each row and column. Lines are the rows, followed by the columns.</summary>
public abstract class CountedBoard<TCell> : CellBoard<TCell>
    where TCell : IGridCell
{
    private static readonly Color Reached = Color.Bytes(0, 128, 0);

    private IReadOnlyList<int> numbers = [];
    private LineCount[] states = [];

    /// <summary>The distance from the grid's edge to the centre of a number. Negative if the numbers are on the left and above.</summary>
    protected abstract float NumberDistance { get; }

    protected abstract float NumberSize { get; }

    /// <summary>The opacity of the numbers. It is less than 1 while something else needs attention.</summary>
    protected virtual float NumberAlpha => 1;

    /// <summary>Whether the board shows its numbers. Help pages print them beside the board instead.</summary>
    protected bool HasNumbers => numbers.Count > 0;

    public void ShowNumbers(IReadOnlyList<int> rows, IReadOnlyList<int> columns)
    {
        numbers = [.. rows, .. columns];
        states = new LineCount[numbers.Count];
    }

    /// <summary>Shows whether a line has the right number of pieces.</summary>
    public void ShowCount(int line, LineCount state) => Set(ref states[line], state);

    /// <summary>The line whose number is at this point; -1 for none.</summary>
    public int LineAt(Vector2 point)
    {
        var (area, reach) = (Area, 2 * Math.Abs(NumberDistance));
        if (CellAt(point) >= 0 || !SKRect.Inflate(area, reach, reach).Contains(point.X, point.Y))
            return -1;
        var cell = CellNear(point);
        if (point.Y >= area.Top && point.Y < area.Bottom)
            return point.X < area.Left == NumberDistance < 0 ? cell / Columns : -1;
        return point.X >= area.Left && point.X < area.Right && point.Y < area.Top == NumberDistance < 0 ? Rows + cell % Columns : -1;
    }

    /// <summary>The cells of a line.</summary>
    public IEnumerable<int> CellsOf(int line) =>
        line < Rows ? Enumerable.Range(line * Columns, Columns) : Enumerable.Range(0, Rows).Select(row => row * Columns + line - Rows);

    protected void PaintNumbers(Painter painter)
    {
        for (var line = 0; line < numbers.Count; line++)
        {
            var middle = MiddleOf(line < Rows ? line * Columns : line - Rows);
            if (line < Rows)
                middle.X = NumberDistance < 0 ? Area.Left + NumberDistance : Area.Right + NumberDistance;
            else
                middle.Y = NumberDistance < 0 ? Area.Top + NumberDistance : Area.Bottom + NumberDistance;
            PaintNumber(painter, middle, numbers[line], states[line]);
        }
    }

    private void PaintNumber(Painter painter, Vector2 middle, int number, LineCount state)
    {
        var half = NumberSize / 2;
        var color = state switch
        {
            LineCount.Open => Theme.Ink,
            LineCount.Exceeded => Theme.Wrong,
            _ => Reached,
        };
        painter.Write(
            number.ToString(),
            new SKRect(middle.X - half, middle.Y - half, middle.X + half, middle.Y + half),
            NumberSize,
            color.Fade(state == LineCount.Full ? 0.7f * NumberAlpha : NumberAlpha),
            Face.Figtree700
        );
        if (state != LineCount.Full)
            return;
        var stroke = painter.Stroke(Reached.Fade(NumberAlpha), NumberSize * 0.12f);
        stroke.StrokeCap = SKStrokeCap.Round;
        painter.Canvas.DrawLine(middle.X - half * 0.93f, middle.Y + half * 0.3f, middle.X + half * 0.93f, middle.Y - half * 0.3f, stroke);
    }
}
