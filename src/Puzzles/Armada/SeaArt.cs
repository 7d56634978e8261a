/*
 * Holds the shapes and colours shared by the board, the fleet list and the tool keys. Pieces,
 * waves and solved boats are drawn around the canvas origin, so the caller first moves and scales
 * the canvas; PaintPrinted does this itself from the position and cell size it is given. Marked
 * boats are put together from one piece per cell, whereas solved and printed boats are drawn
 * whole, horizontally and from their first cell to the right.
 */
using Gridwise.Rules.Armada;
using SkiaSharp;

namespace Gridwise.Puzzles.Armada;

/// <summary>Draws boats and water, centred in a cell of 100 units.</summary>
public static class SeaArt
{
    public const float CellSide = 100;

    public static readonly Color Sea = Color.Bytes(196, 227, 248);
    public static readonly Color SolvedSea = Color.Bytes(146, 204, 240);

    private static readonly Color Wave = Color.Bytes(92, 160, 212);
    private static readonly Color Deck = Color.Bytes(255, 242, 218);

    /// <summary>
    /// A circle of radius 36 made of two half arcs, as a single SVG arc can't return to its
    /// starting point.
    /// </summary>
    private static readonly SKPath Single = SKPath.ParseSvgPathData("M0 -36a36 36 0 0 1 0 72a36 36 0 0 1 0 -72z");
    /// <summary>
    /// The left end of a boat, round on the left and flat on the right. The flat side goes 0.3 past
    /// the cell's edge at 50, so that joined pieces overlap and show no gap.
    /// </summary>
    private static readonly SKPath End = SKPath.ParseSvgPathData("M50.3 -36H0a36 36 0 0 0 0 72H50.3z");
    private static readonly SKPath Middle = SKPath.ParseSvgPathData("M-50.3 -36H50.3V36H-50.3z");
    private static readonly SKPath Open = SKPath.ParseSvgPathData("M-22 -30H22a8 8 0 0 1 8 8V22a8 8 0 0 1 -8 8H-22a8 8 0 0 1 -8 -8V-22a8 8 0 0 1 8 -8z");
    private static readonly SKPath Waves = SKPath.ParseSvgPathData("M-27 4c9 -13 18 -13 27 0s18 13 27 0");

    /// <summary>The colours of solved boats by their length.</summary>
    private static readonly Color[] hulls =
    [
        default,
        Color.Bytes(250, 190, 52),
        Color.Bytes(0, 150, 156),
        Color.Bytes(146, 104, 212),
        Color.Bytes(222, 66, 56),
    ];

    /// <summary>Draws a part of a boat. It is a plain block if the direction isn't known yet.</summary>
    public static void PaintPiece(Painter painter, aCellState piece, Color color, bool withHole = true)
    {
        // Positive angles turn clockwise, so 90 degrees bring the round side of the left end to
        // the top, 180 to the right and 270 to the bottom.
        var (shape, turn) = piece switch
        {
            aCellState.Buoy_Single => (Single, 0),
            aCellState.Boat_Left => (End, 0),
            aCellState.Boat_Top => (End, 90),
            aCellState.Boat_Right => (End, 180),
            aCellState.Boat_Bottom => (End, 270),
            aCellState.Boat_MiddleH => (Middle, 0),
            aCellState.Boat_MiddleV => (Middle, 90),
            _ => (Open, 0),
        };
        var canvas = painter.Canvas;
        canvas.Save();
        canvas.RotateDegrees(turn);
        canvas.DrawPath(shape, painter.Fill(color));
        // The hole takes half the alpha of the piece, so both fade together: a piece at 0.4 has a
        // hole at 0.2.
        if (withHole && shape != Open)
            canvas.DrawCircle(0, 0, 10, painter.Fill(Color.White.Fade(0.5f * color.A)));
        canvas.Restore();
    }

    public static void PaintWave(Painter painter, float alpha = 1)
    {
        var line = painter.Stroke(Wave.Fade(alpha), 7);
        line.StrokeCap = SKStrokeCap.Round;
        painter.Canvas.DrawPath(Waves, line);
    }

    /// <summary>Draws a solved horizontal boat, starting at the centre of its left cell. A boat of length 1 is a lifebuoy.</summary>
    public static void PaintBoat(Painter painter, int length)
    {
        // The length is the index into the colours, so it must be from 1 to 4; entry 0 just fills
        // the place.
        var (canvas, hull) = (painter.Canvas, hulls[length]);
        if (length == 1)
        {
            canvas.DrawCircle(0, 0, 35, painter.Fill(hull));
            // White arcs of 45 degrees start at 0, 90, 180 and 270, leaving equal stretches of the
            // hull colour between them.
            for (var quarter = 0; quarter < 4; quarter++)
                canvas.DrawArc(new SKRect(-35, -35, 35, 35), 90 * quarter, 45, false, painter.Stroke(Color.White, 11));
            // The hole is painted in the colour that the board lays under solved boats, so it
            // looks open.
            canvas.DrawCircle(0, 0, 15, painter.Fill(SolvedSea));
            return;
        }
        canvas.Save();
        // The drawing was made for cells of 120 units.
        canvas.Scale(CellSide / 120);
        // The right edge of the last cell, in units of 120: for length 3 the cells are centred at
        // 0, 120 and 240, and the edge is at 300. The hull keeps 6 units away from it, as it does
        // at the stern.
        var bow = 120 * length - 60;
        Hull(-54, 40, bow - 6, 64, 12, hull);
        Hull(-40, 25, bow - 36, 38, 6, Deck);
        // One fitting fewer than cells leaves the bow free. Length 4 gets a cabin at 10, a round
        // one at 130 and another cabin at 250.
        for (var place = 0; place < length - 1; place++)
        {
            var middle = 120 * place + 10;
            if (place % 2 == 1)
            {
                canvas.DrawCircle(middle, 0, 15, painter.Fill(Theme.Ink));
                canvas.DrawCircle(middle, 0, 7, painter.Fill(hull));
            }
            else
            {
                canvas.DrawRoundRect(middle - 28, -15, 56, 30, 6, 6, painter.Fill(hull));
                var window = painter.Stroke(Color.White, 6);
                window.StrokeCap = SKStrokeCap.Round;
                canvas.DrawLine(middle + 16, -8, middle + 16, 8, window);
            }
        }
        canvas.Restore();

        // The hull is square at the stern and pointed at the bow.
        void Hull(float stern, float half, float tip, float taper, float corner, Color color)
        {
            using var shape = new SKPathBuilder();
            // The outline runs along the upper side to the tip and back along the lower one. The
            // sides bend inwards from taper units before the tip, and the arcs round the two stern
            // corners.
            shape.MoveTo(stern + corner, -half);
            shape.LineTo(tip - taper, -half);
            shape.QuadTo(tip - 18, -half * 0.85f, tip, 0);
            shape.QuadTo(tip - 18, half * 0.85f, tip - taper, half);
            shape.LineTo(stern + corner, half);
            shape.ArcTo(new SKPoint(stern, half), new SKPoint(stern, half - corner), corner);
            shape.LineTo(stern, corner - half);
            shape.ArcTo(new SKPoint(stern, -half), new SKPoint(stern + corner, -half), corner);
            shape.Close();
            canvas.DrawPath(shape, painter.Fill(color));
        }
    }

    /// <summary>Draws a boat of the fleet's list. It is faded when it has been found.</summary>
    public static void PaintPrinted(Painter painter, int length, float left, float middle, float cell, bool isFound)
    {
        const float half = 36;
        var (canvas, hull) = (painter.Canvas, Theme.DeepBlue.Fade(isFound ? 0.3f : 1));
        canvas.Save();
        // The origin becomes the centre of the first cell, as left is that cell's edge. At a cell
        // of 50, a boat of length 3 is 272 units long, or 136 after scaling, and starts 7 to the
        // right of left.
        canvas.Translate(left + cell / 2, middle);
        canvas.Scale(cell / CellSide);
        // Draw it as a single shape, as overlapping transparent shapes would show a seam.
        canvas.DrawRoundRect(-half, -half, (length - 1) * CellSide + 2 * half, 2 * half, half, half, painter.Fill(hull));
        // The holes follow the alpha of the hull, so on a found boat they drop from 0.5 to 0.15.
        for (var place = 0; place < length; place++)
            canvas.DrawCircle(place * CellSide, 0, 10, painter.Fill(Color.White.Fade(0.5f * hull.A)));
        canvas.Restore();
    }
}
