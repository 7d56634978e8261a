using SkiaSharp;

namespace Gridwise.Pages;

/// <summary>The thin lines between the columns, as in a newspaper. They are interrupted where a tile spans several columns.</summary>
public sealed class ColumnRules : Graphic
{
    private const float Thickness = 2;

    private bool[,] joined = new bool[0, 0];

    public ColumnRules() => TakesHits = false;

    /// <summary>Sets the cells that belong to the same tile as their left neighbour.</summary>
    public void Show(bool[,] joinedToTheLeft)
    {
        joined = joinedToTheLeft;
        Repaint();
    }

    protected override void OnPaint(Painter painter, SKSize size)
    {
        var grid = PageGrid.InUse;
        if (joined.GetLength(0) != grid.Columns)
            return;
        for (var column = 1; column < grid.Columns; column++)
        {
            for (var row = 0; row < grid.Rows; row++)
            {
                if (joined[column, row])
                    continue;
                var first = row;
                while (row + 1 < grid.Rows && !joined[column, row + 1])
                    row++;
                var (left, top, width, height) = grid.CellArea(column, first + 1, 1, row - first + 1);
                var next = grid.CellArea(column + 1, 1, 1, 1).Left;
                painter.Canvas.DrawRect((left + width + next - Thickness) / 2, top, Thickness, height, painter.Fill(Color));
            }
        }
    }
}
