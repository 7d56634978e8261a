using SkiaSharp;

namespace Gridwise.Ui.Pieces;

/// <summary>The background around the magazine in wide and tall windows: squared paper with a few filled squares.</summary>
public sealed class SquaredDesk : Graphic
{
    private const float Square = 96;
    private const float ShadowWidth = 72;
    private const string Written = "GRIDWISE5739OX";

    /// <summary>A quiet colour, so that the desk stays in the background while a popup dims the sheet.</summary>
    private static readonly Color Ground = Color.Bytes(43, 64, 101);

    private static readonly Gradient Beside = Gradient.Across((0, Color.Black.Fade(0)), (1, Color.Black.Fade(0.28f)));

    public static Node Build()
    {
        var desk = new Node("Desk");
        desk.Add<SquaredDesk>(static paper => paper.TakesHits = false);
        return desk;
    }

    protected override bool IsSolid => true;

    protected override void OnPaint(Painter painter, SKSize size)
    {
        var sheet = SKRect.Create(-World.View.Left, -World.View.Top, World.Width, World.Height);
        var canvas = painter.Canvas;
        canvas.DrawRect(0, 0, size.Width, size.Height, painter.Fill(Ground));
        // Start the squares at the sheet's corner, so that they stay in place when the window is resized.
        var (left, top) = ((int)MathF.Ceiling(sheet.Left / Square), (int)MathF.Ceiling(sheet.Top / Square));
        for (var x = -left; sheet.Left + x * Square < size.Width; x++)
        for (var y = -top; sheet.Top + y * Square < size.Height; y++)
            Fill(painter, x, y, SKRect.Create(sheet.Left + x * Square, sheet.Top + y * Square, Square, Square));
        for (var x = sheet.Left - left * Square; x < size.Width; x += Square)
            canvas.DrawLine(x, 0, x, size.Height, painter.Stroke(Color.White.Fade(0.07f), 3));
        for (var y = sheet.Top - top * Square; y < size.Height; y += Square)
            canvas.DrawLine(0, y, size.Width, y, painter.Stroke(Color.White.Fade(0.07f), 3));
        if (sheet.Left > 0)
            PaintShadows(painter, sheet);
    }

    private static void Fill(Painter painter, int x, int y, SKRect square)
    {
        var lot = new SeededRandom(x * 1000 + y);
        switch (lot.Next(9))
        {
            case 0 or 1:
                painter.Canvas.DrawRect(square, painter.Fill(Color.Black.Fade(0.1f)));
                break;
            case 2:
                painter.Write(Written.Substring(lot.Next(Written.Length), 1), square, 72, Color.White.Fade(0.13f), Face.PatrickHand);
                break;
        }
    }

    private static void PaintShadows(Painter painter, SKRect sheet)
    {
        var canvas = painter.Canvas;
        foreach (var side in new[] { 1, -1 })
        {
            canvas.Save();
            canvas.Translate(side > 0 ? sheet.Left - ShadowWidth : sheet.Right + ShadowWidth, 0);
            canvas.Scale(side, 1);
            canvas.DrawRect(0, 0, ShadowWidth, sheet.Bottom + sheet.Top, painter.Fill(Beside, new SKSize(ShadowWidth, 1)));
            canvas.Restore();
        }
    }
}
