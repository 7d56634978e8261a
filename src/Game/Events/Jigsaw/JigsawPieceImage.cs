using SkiaSharp;

namespace Gridwise.Events.Jigsaw;

/// <summary>Draws a single piece in the middle of its rectangle: with its part of the picture, or as a shape in one colour.</summary>
public sealed class JigsawPieceImage : Graphic
{
    // The size of a piece with its tabs, relative to its cell.
    private const float Room = 1 + 2 * JigsawGenerator.Tab;

    private JigsawEvent? held;
    private int piece;
    private bool inColor;

    public JigsawPieceImage() => TakesHits = false;

    public void Show(JigsawEvent from, int id, bool asPicture)
    {
        (held, piece, inColor) = (from, id, asPicture);
        if (asPicture)
            from.Picture.Prepare();
        Repaint();
    }

    protected override void OnPaint(Painter painter, SKSize size)
    {
        if (held is null)
            return;
        var (table, canvas) = (held.Table, painter.Canvas);
        var corner = table.CornerOf(piece);
        canvas.Translate(size.Width / 2, size.Height / 2);
        canvas.Scale(Math.Min(size.Width / table.Cell.X, size.Height / table.Cell.Y) / Room);
        canvas.Translate(-corner.X - table.Cell.X / 2, -corner.Y - table.Cell.Y / 2);
        if (inColor)
            held.Picture.Paint(painter, piece, 0, 0, true);
        else
            canvas.DrawPath(held.Picture.Outline(piece), painter.Fill(Color));
    }
}
