/*
 * Draws the car park from the state of its CampsiteCell objects and fades in a plate that warns of
 * touching cars. The game changes the cells and calls ShowTouchingCars; OnFrame steps that warning
 * and asks for a repaint when the step reports a change. OnPaint builds the picture in layers,
 * from the tarmac up to the warning, and CarParkArt supplies the cars, chargers and crosses. A
 * miniature uses the same painting with its own room, number size and scale.
 */
using System.Numerics;
using Gridwise.Rules.ChargeUp;
using SkiaSharp;

namespace Gridwise.Puzzles.ChargeUp;

/// <summary>Paints the car park with its numbers.</summary>
public sealed class CampsiteBoard : CountedBoard<CampsiteCell>
{
    private const float MiniatureCell = 100;
    private const float MiniatureNumbers = 104;
    private const float MiniatureFrame = 4;

    private static readonly SKRect OnPaper = SKRect.Create(106, 98, 960, 1320);

    private const float WarningComes = 0.15f;
    private const float WarningGoes = 0.25f;

    private Glide warning;

    /// <summary>Whether this is a miniature for a page tile.</summary>
    public bool Miniature { get; init; }

    /// <summary>
    /// MiniatureSize adds 104 + 4 around the cells and this takes them off again: 8 columns give a
    /// width of 908, and the room from 104 to 904 leaves 100 per cell. Change both together.
    /// </summary>
    protected override SKRect Room =>
        !HasNumbers ? base.Room
        : Miniature ? new(MiniatureNumbers, MiniatureNumbers, Rect.Width - MiniatureFrame, Rect.Height - MiniatureFrame)
        : OnPaper;

    /// <summary>
    /// Rounded down to whole units, so that a side of 87.27 becomes 87 and the grid may not quite
    /// fill its room.
    /// </summary>
    public override float CellSide => MathF.Floor(base.CellSide);

    protected override float NumberDistance => Miniature ? -52 : -50;

    protected override float NumberSize => Miniature ? 84 : 60;

    /// <summary>
    /// At full warning the numbers keep a fifth of their strength: 1 - 0.8 * 1 = 0.2.
    /// </summary>
    protected override float NumberAlpha => 1 - 0.8f * warning.Value;

    /// <summary>The size of a miniature, which has no paper around the cells and numbers.</summary>
    public static Vector2 MiniatureSize(int columns, int rows) => new Vector2(columns, rows) * MiniatureCell + new Vector2(MiniatureNumbers + MiniatureFrame);

    /// <summary>Shows or hides a warning that cars are touching. The numbers are faded meanwhile.</summary>
    public void ShowTouchingCars(bool touching) => warning.To(touching ? 1 : 0, touching ? WarningComes : WarningGoes);

    /// <summary>
    /// Jumps to zero without a fade, so that a warning from the previous puzzle doesn't linger on a
    /// new board.
    /// </summary>
    public void HideWarning() => warning.Set(0);

    protected override void OnFrame()
    {
        base.OnFrame();
        if (warning.Step(Clock.FrameTime))
            Repaint();
    }

    protected override void OnPaint(Painter painter, SKSize size)
    {
        if (Cells.Length == 0)
            return;
        var canvas = painter.Canvas;
        for (var i = 0; i < Count; i++)
            if (Cells[i].FloorAlpha > 0)
                canvas.DrawRect(AreaOf(i), painter.Fill(CarParkArt.Tarmac.Fade(Cells[i].FloorAlpha)));
        for (var i = 0; i < Count; i++)
            if (Cells[i].Highlighted)
                canvas.DrawRect(AreaOf(i), painter.Fill(Theme.Chosen.Fade(0.35f)));
        PaintLines(painter);
        for (var i = 0; i < Count; i++)
            PaintCell(painter, Cells[i], MiddleOf(i));
        canvas.DrawRoundRect(Area, 4, 4, painter.Stroke(Theme.Ink, 6));
        // Marks and cursor follow the cells and the frame, which would otherwise cover them.
        for (var i = 0; i < Count; i++)
            ErrorMark.Paint(painter, MiddleOf(i), CellSide, Cells[i].ErrorAlpha);
        if (Cursor >= 0)
            PaintCursor(painter, AreaOf(Cursor), 6);
        PaintNumbers(painter);
        PaintWarning(painter);
    }

    private void PaintLines(Painter painter)
    {
        var (canvas, area, line) = (painter.Canvas, Area, painter.Stroke(Theme.InkFaint, 2));
        // Starts at 1 and stops before the last column, as the outer edge belongs to the thicker
        // frame.
        for (var x = 1; x < Columns; x++)
            canvas.DrawLine(area.Left + x * CellSide, area.Top, area.Left + x * CellSide, area.Bottom, line);
        for (var y = 1; y < Rows; y++)
            canvas.DrawLine(area.Left, area.Top + y * CellSide, area.Right, area.Top + y * CellSide, line);
    }

    private void PaintCell(Painter painter, CampsiteCell cell, Vector2 middle)
    {
        if (cell.FloorAlpha <= 0 && cell.CarAlpha <= 0)
            return;
        // The art is made for a cell of 120, so a miniature's cell of 100 gets 100 / 120 * 1.2 =
        // 1.
        var (canvas, scale) = (painter.Canvas, CellSide / CarParkArt.CellSide * (Miniature ? 1.2f : 1));
        canvas.Save();
        canvas.Translate(middle.X, middle.Y);
        // When the puzzle is solved, each car hops while its battery is charged.
        canvas.Scale(scale * (1 + 0.12f * MathF.Sin(MathF.PI * cell.Charge)));
        // A car being cleared already has the state Blank, so its alpha decides here and keeps it
        // visible until the fade ends.
        if (cell.cellstate == CellType.Charger)
            CarParkArt.PaintCharger(painter, cell.chargerDirection, cell.Charge);
        else if (cell.CarAlpha > 0)
            CarParkArt.PaintCar(painter, cell.carType, cell.chargerDirection, cell.CarAlpha, cell.Charge);
        else if (!Miniature)
            CarParkArt.PaintFloor(painter, cell.FloorAlpha);
        canvas.Restore();
    }

    private void PaintWarning(Painter painter)
    {
        if (warning.Value <= 0)
            return;
        // Place the warning below the board, where it covers no numbers.
        const float height = 46;
        const float width = 340;
        var plate = SKRect.Create(Area.MidX - width / 2, Area.Bottom, width, height);
        painter.Canvas.DrawRoundRect(plate, 10, 10, painter.Fill(Theme.Wrong.Fade(warning.Value)));
        painter.Write(StringTable.Get("ChargeUp_touching"), plate, Theme.Label, Theme.OnColour.Fade(warning.Value), Face.Figtree700);
    }
}
