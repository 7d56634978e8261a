/*
 * Holds the vector pictures of the car park, drawn around the origin in a cell of 120 units.
 * Callers move and scale the canvas first, as CampsiteBoard does for its cells and the tool keys
 * do for their icons. Cars and chargers share PaintCable, which draws the half of a cable inside
 * one cell, so two connected cells together show a whole cable.
 */
using Gridwise.Rules.ChargeUp;
using SkiaSharp;

namespace Gridwise.Puzzles.ChargeUp;

/// <summary>Draws cars and chargers, centred in a cell of 120 units.</summary>
public static class CarParkArt
{
    public const float CellSide = 120;

    public static readonly Color Tarmac = Color.Bytes(214, 221, 236);

    private static readonly Color Tyre = Theme.Ink;
    private static readonly Color Glass = Color.Bytes(40, 56, 92);
    private static readonly Color Lamp = Color.Bytes(255, 244, 200);
    private static readonly Color Free = Color.Bytes(112, 124, 152);
    private static readonly Color Cross = Color.Bytes(150, 163, 192);

    /// <summary>
    /// PaintCar uses its look as an index here, so it must be from 0 to 3. CampsiteCell.Link
    /// ensures that with a remainder of 4; keep the two in step.
    /// </summary>
    private static readonly (Color Body, Color Edge)[] paints =
    [
        (Color.Bytes(222, 66, 56), Color.Bytes(176, 42, 38)),
        (Color.Bytes(250, 190, 52), Color.Bytes(208, 142, 18)),
        (Color.Bytes(0, 150, 156), Color.Bytes(0, 110, 118)),
        (Color.Bytes(146, 104, 212), Color.Bytes(106, 70, 168)),
    ];

    private static readonly SKPath Wheels = SKPath.ParseSvgPathData("M-29 -20h58M-29 25h58");
    private static readonly SKPath Windows = SKPath.ParseSvgPathData("M-21 -20q21 -11 42 0l-5 16h-32zM-18 34q18 7 36 0l-4 -12h-28z");
    private static readonly SKPath Lamps = SKPath.ParseSvgPathData("M-20 -40h9M11 -40h9");
    private static readonly SKPath Beams = SKPath.ParseSvgPathData("M-21 -42l-9 -18h24l-5 18zM11 -42l-5 -18h24l-9 18z");
    private static readonly SKPath Bolt = SKPath.ParseSvgPathData("M1.5 -25.7v10h8.5l-11.4 15.6v-10h-8.5z");

    /// <summary>Draws a car that faces up, with the end of its cable.</summary>
    /// <param name="charge">The charge of its battery, from 0 to 1. Its lights are on while it is charged.</param>
    public static void PaintCar(Painter painter, int look, Connected plug, float alpha = 1, float charge = 0)
    {
        var canvas = painter.Canvas;
        var (body, edge) = paints[look];
        // One unit less than half the car's length (48) or width (30), so that the cable ends
        // under the body, which is painted later.
        var reach = plug is Connected.North or Connected.South ? 47 : 29;
        // A car that is still fading has no cable, which would otherwise show through the body.
        if (alpha >= 1)
            PaintCable(painter, plug, reach, hasPlug: true);
        if (charge > 0)
            canvas.DrawPath(Beams, painter.Fill(Lamp.Fade(0.85f * charge)));
        // The round caps add half the stroke, 7.5, to each end, so the wheels reach 36.5 and stick
        // out of a body that ends at 30.
        canvas.DrawPath(Wheels, Round(painter.Stroke(Tyre.Fade(alpha), 15)));
        var shape = new SKRect(-30, -48, 30, 48);
        canvas.DrawRoundRect(shape, 20, 20, painter.Fill(body.Fade(alpha)));
        canvas.DrawRoundRect(shape, 20, 20, painter.Stroke(edge.Fade(alpha), 4));
        canvas.DrawPath(Windows, painter.Fill(Glass.Fade(alpha)));
        canvas.DrawPath(Lamps, Round(painter.Stroke(Color.Lerp(Lamp, Color.White, charge).Fade(alpha), 7)));
    }

    /// <param name="charge">The charging animation's progress, from 0 to 1.</param>
    public static void PaintCharger(Painter painter, Connected plug, float charge = 0)
    {
        var canvas = painter.Canvas;
        // Grey-blue when free and the action colour when connected; charging blends either towards
        // the collect colour. The bolt uses the same result.
        var color = Color.Lerp(plug == Connected.NotConnected ? Free : Theme.Action, Theme.Collect, charge);
        PaintCable(painter, plug, 20, hasPlug: false);
        canvas.DrawRoundRect(new SKRect(-27, -42, 27, 42), 13, 13, painter.Fill(color));
        canvas.DrawRoundRect(new SKRect(-18, -33, 18, 7), 6, 6, painter.Fill(Color.White));
        canvas.DrawPath(Bolt, painter.Fill(color));
        canvas.DrawLine(-12, 22, 12, 22, Round(painter.Stroke(Color.White, 6)));
    }

    /// <summary>Draws the small cross that marks a cell as floor.</summary>
    public static void PaintFloor(Painter painter, float alpha = 1)
    {
        var stroke = Round(painter.Stroke(Cross.Fade(alpha), 7));
        painter.Canvas.DrawLine(-13, -13, 13, 13, stroke);
        painter.Canvas.DrawLine(-13, 13, 13, -13, stroke);
    }

    private static void PaintCable(Painter painter, Connected side, float from, bool hasPlug)
    {
        if (side == Connected.NotConnected)
            return;
        var canvas = painter.Canvas;
        canvas.Save();
        // The cable is drawn towards the north and turned clockwise to its side, so north needs no
        // turn. Save and Restore keep the turn away from the rest of the picture.
        canvas.RotateDegrees(
            side switch
            {
                Connected.East => 90,
                Connected.South => 180,
                Connected.West => 270,
                _ => 0,
            }
        );
        // Runs one unit past the cell's edge, to -61, so that it overlaps the neighbour's half
        // without a gap.
        canvas.DrawLine(0, -CellSide / 2 - 1, 0, -from, painter.Stroke(Theme.Ink, 9));
        if (hasPlug)
            canvas.DrawRoundRect(new SKRect(-11, -from - 17, 11, -from + 2), 5, 5, painter.Fill(Theme.Ink));
        canvas.Restore();
    }

    private static SKPaint Round(SKPaint stroke)
    {
        // Changes the given paint itself and returns it, so that the call fits inside a draw call.
        stroke.StrokeCap = SKStrokeCap.Round;
        return stroke;
    }
}
