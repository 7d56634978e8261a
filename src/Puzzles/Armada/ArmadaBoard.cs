/*
 * Draws the board in layers from state that ArmadaGame sets: the fade values of each ArmadaCell,
 * the list of solved boats and the two fleet arrays. OnPaint reads them afresh at each repaint and
 * changes none of them. Area, AreaOf and MiddleOf come from the base class, while Room and
 * CellSide are overridden here. Miniature, IsAlone and HasNumbers choose between the layouts for a
 * tile, the wide sheet, the page and a board without numbers.
 */
using System.Numerics;
using Gridwise.Rules.Armada;
using SkiaSharp;

namespace Gridwise.Puzzles.Armada;

/// <summary>Paints the board of battleships: the sea with its numbers, and the fleet above it.</summary>
public sealed class ArmadaBoard : CountedBoard<ArmadaCell>
{
    /// <summary>The width and height of a miniature.</summary>
    public const float MiniatureSide = 1152;

    private const float FleetCell = 50;
    /// <summary>
    /// The centre line of the row, not its upper edge: at a cell of 50 a boat is 36 units high, so
    /// it spans 52 to 88, above the sea that begins at 142.
    /// </summary>
    private const float FleetTop = 70;

    private static readonly SKRect OnPaper = SKRect.Create(99, 142, 1180, 1180);
    private static readonly SKRect Alone = SKRect.Create(24, 24, 1320, 1320);
    private static readonly SKRect OnTile = SKRect.Create(5, 5, 1040, 1040);
    private static readonly Color Printed = Color.Bytes(48, 48, 48);
    private static readonly Color Refused = Color.Bytes(255, 80, 80);
    private static readonly Color Lines = Color.Bytes(166, 186, 214);

    private int[] fleet = [];
    private int[] found = [];
    private bool isAlone;

    /// <summary>Whether this is a miniature for a page tile.</summary>
    public bool Miniature { get; init; }

    /// <summary>Whether the sea fills the whole paper, because the fleet is shown elsewhere.</summary>
    public bool IsAlone
    {
        get => isAlone;
        set => Set(ref isAlone, value);
    }

    /// <summary>The boats in their colours, once the puzzle is solved.</summary>
    public IReadOnlyList<SolvedBoat> Solved { get; set; } = [];

    /// <summary>
    /// Rounded down, so that the grid lines lie a whole number of units from the corner of Area.
    /// </summary>
    public override float CellSide => MathF.Floor(base.CellSide);

    protected override SKRect Room =>
        !HasNumbers ? base.Room
        : Miniature ? OnTile
        : isAlone ? Alone
        : OnPaper;

    protected override float NumberDistance => Miniature ? 52 : 49;

    protected override float NumberSize => Miniature ? 74 : 60;

    /// <summary>Shows the fleet above the sea, with the number of boats of each length, and how many of them have been found.</summary>
    public void ShowFleet(int[] boats, int[] boatsFound)
    {
        (fleet, found) = (boats, boatsFound);
        // Both arrays are indexed by boat length and need entries up to ArmadaContent.LongestBoat.
        // They are kept by reference, so the caller must not reuse them for other counts.
        Repaint();
    }

    protected override IReadOnlyList<IBoardPart> Parts => Solved;

    protected override void OnPaint(Painter painter, SKSize size)
    {
        if (Cells.Length == 0)
            return;
        if (fleet.Length > 0 && !Miniature && !isAlone)
            PaintFleet(painter);
        // Grounds, lines and pieces need separate passes: boat pieces reach slightly over the edge
        // of their cell, and a neighbour's ground painted later would cut them off.
        for (var i = 0; i < Count; i++)
            PaintGround(painter, Cells[i], AreaOf(i));
        PaintLines(painter);
        for (var i = 0; i < Count; i++)
            PaintCell(painter, Cells[i], MiddleOf(i));
        foreach (var boat in Solved)
            PaintSolved(painter, boat);
        painter.Canvas.DrawRoundRect(Area, 4, 4, painter.Stroke(Theme.Ink, Miniature ? 10 : 6));
        for (var i = 0; i < Count; i++)
            ErrorMark.Paint(painter, MiddleOf(i), CellSide, Cells[i].ErrorAlpha);
        if (Cursor >= 0)
            PaintCursor(painter, AreaOf(Cursor), 6);
        PaintNumbers(painter);
    }

    private static void PaintGround(Painter painter, ArmadaCell cell, SKRect area)
    {
        // The stronger fade keeps the ground steady while water turns into boat: with water at 0.3
        // and boat at 0.6, it is 0.6. At 0 the paper shows through.
        var known = Math.Max(cell.WaterAlpha, cell.BoatAlpha);
        var ground = cell.Highlighted ? Color.Lerp(Theme.Paper, Theme.Chosen, 0.35f) : Color.Lerp(SeaArt.Sea, SeaArt.SolvedSea, cell.Solved);
        if (known > 0)
            painter.Canvas.DrawRect(area, painter.Fill(ground.Fade(known)));
        if (cell.RefusedAlpha > 0)
            painter.Canvas.DrawRect(area, painter.Fill(Refused.Fade(cell.RefusedAlpha)));
    }

    private void PaintLines(Painter painter)
    {
        var (canvas, area, line) = (painter.Canvas, Area, painter.Stroke(Lines, Miniature ? 4 : 2));
        for (var x = 1; x < Columns; x++)
            canvas.DrawLine(area.Left + x * CellSide, area.Top, area.Left + x * CellSide, area.Bottom, line);
        for (var y = 1; y < Rows; y++)
            canvas.DrawLine(area.Left, area.Top + y * CellSide, area.Right, area.Top + y * CellSide, line);
    }

    private void PaintCell(Painter painter, ArmadaCell cell, Vector2 middle)
    {
        var canvas = painter.Canvas;
        canvas.Save();
        canvas.Translate(middle.X, middle.Y);
        canvas.Scale(CellSide / SeaArt.CellSide);
        if (cell.WaterAlpha > 0 && !Miniature)
        {
            // The lift is 0 when Solved is 0 or 1, and 18 units at 0.5, so the wave ends where it
            // began. The inner Save keeps the lift away from the boat piece.
            canvas.Save();
            // When the puzzle is solved, a wave moves across the sea.
            canvas.Translate(0, -18 * MathF.Sin(MathF.PI * cell.Solved));
            SeaArt.PaintWave(painter, cell.WaterAlpha);
            canvas.Restore();
        }
        if (cell.BoatAlpha > 0)
            SeaArt.PaintPiece(painter, cell.Piece, (cell.Locked ? Printed : GameSaveManager.InkColor).Fade(cell.BoatAlpha), !Miniature);
        canvas.Restore();
    }

    private void PaintSolved(Painter painter, SolvedBoat solved)
    {
        if (solved.Shown <= 0)
            return;
        var (canvas, boat, half) = (painter.Canvas, solved.Boat, SeaArt.CellSide / 2);
        var middle = MiddleOf(boat.First);
        canvas.Save();
        canvas.Translate(middle.X, middle.Y);
        canvas.Scale(CellSide / SeaArt.CellSide);
        if (boat.Upright)
            canvas.RotateDegrees(90);
        // Uncovers the boat from its first cell: with Shown at 0.5 and length 4, the clip runs
        // from -50 to 150, half of the 400 units. As the canvas is already turned, upright boats
        // appear from the top down.
        canvas.ClipRect(new SKRect(-half, -half, -half + solved.Shown * boat.Length * SeaArt.CellSide, half));
        canvas.DrawRect(-half, -half, boat.Length * SeaArt.CellSide, SeaArt.CellSide, painter.Fill(SeaArt.SolvedSea));
        // The middle of the boat, 100 for length 3, about which it tilts. The clip and the sea are
        // set before the tilt, so they stay level.
        var turn = (boat.Length - 1) * half;
        canvas.RotateDegrees(solved.Tilt, turn, 0);
        SeaArt.PaintBoat(painter, boat.Length);
        canvas.Restore();
    }

    /// <summary>Paints all boats in a row as wide as the sea, the longest first.
    /// Boats that have been found are faded, starting with the last of their length.</summary>
    private void PaintFleet(Painter painter)
    {
        // With three boats of a length and one found, the places are 0, 1 and 2 and the limit is 3
        // - 1 = 2, so just the last one is faded.
        var boats = Enumerable
            .Range(1, ArmadaContent.LongestBoat)
            .Reverse()
            .SelectMany(length => Enumerable.Range(0, fleet[length]).Select(place => (Length: length, Found: place >= fleet[length] - found[length])))
            .ToArray();
        // Spreads the remaining width between the boats: ten boats with 20 cells on a width of
        // 1180 leave 180, or 20 for each of nine gaps. Math.Max avoids a division by zero for a
        // single boat, which then stands at the left.
        var gap = (Area.Width - FleetCell * boats.Sum(static boat => boat.Length)) / Math.Max(1, boats.Length - 1);
        var left = Area.Left;
        foreach (var (length, isFound) in boats)
        {
            SeaArt.PaintPrinted(painter, length, left, FleetTop, FleetCell, isFound);
            left += length * FleetCell + gap;
        }
    }
}
