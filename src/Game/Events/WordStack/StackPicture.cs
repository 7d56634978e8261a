using System.Numerics;
using Gridwise.Rules.WordStack;
using SkiaSharp;

namespace Gridwise.Events.WordStack;

/// <summary>A miniature of a stack. It shows which letters are uncovered, but not the letters themselves.</summary>
public sealed class StackPicture : Graphic
{
    private LetterStack stack = new([]);
    private int columns = 8;
    private int rows = 6;

    /// <summary>The distance between two blocks.</summary>
    public float Step => Math.Min(Rect.Width / columns, Rect.Height / rows);

    /// <summary>Shows a stack, in a size in which this number of columns and rows would fit.</summary>
    public void Show(LetterStack shown, int width, int height)
    {
        (stack, columns, rows) = (shown, width, height);
        Repaint();
    }

    /// <summary>The middle of a block, measured from the top left corner.</summary>
    public Vector2 PlaceOf(int column, int row) => new((Rect.Width - Step * (stack.Columns.Count - 1)) / 2 + column * Step, Rect.Height - (row + 0.5f) * Step);

    protected override void OnPaint(Painter painter, SKSize size)
    {
        for (var x = 0; x < stack.Columns.Count; x++)
        for (var y = 0; y < stack.Columns[x].Length; y++)
            LetterBlock.Paint(
                painter,
                PlaceOf(x, y),
                Step * 0.92f,
                (char.IsAsciiLetterLower(stack.Columns[x][y]) ? LetterBlock.Covered : LetterBlock.Default).Fade(Color.A)
            );
    }
}
