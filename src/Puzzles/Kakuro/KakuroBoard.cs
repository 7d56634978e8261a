/*
 * Draws a Kakuro grid in layers: a dark ground, a triangle for each run's clue, then the value
 * cells with frames and digits. The runs and sums come in through ShowRuns, which Lay calls with
 * the puzzle's data and a help page calls directly; before that, nothing is painted. ShowClues
 * then passes the puzzle's verdict on each run to its triangle. The sums and the clue colours are
 * parallel lists, both indexed by the run's number.
 */
using Gridwise.Puzzles.Digits;
using Gridwise.Rules.Kakuro;
using SkiaSharp;

namespace Gridwise.Puzzles.Kakuro;

/// <summary>Paints the cells of a Kakuro, with its clues: triangles with the sums.</summary>
public sealed class KakuroBoard : DigitBoard<PuzzleData_Kakuro, DigitSquare>
{
    /// <summary>With at least this many columns, the miniature has no room for sums.</summary>
    private const int ManyColumns = 12;

    private const float Line = 3;
    private const float Corner = 4;
    private const float Sum = 0.31f;
    private const float SumOnTile = 0.42f;

    private static readonly Color Ground = Color.Bytes(46, 60, 92);
    private static readonly Color Clue = Color.Bytes(74, 94, 140);

    private KakuroShape? shape;
    private IReadOnlyList<int> sums = [];
    private SumColor[] clues = [];

    protected override float Frame => Line;

    protected override (float Written, float Printed, float Marks) Sizes => (117, 94, 44);

    public override void Lay(DigitSquare[] cells, PuzzleData_Kakuro model)
    {
        ShowRuns(model.Shape, model.Sums);
        base.Lay(cells, model);
    }

    public void ShowRuns(KakuroShape runs, IReadOnlyList<int> sumsOfRuns)
    {
        (shape, sums) = (runs, sumsOfRuns);
        // New objects replace all earlier colour states, so ShowClues has to run again after this
        // to show the verdicts.
        clues = [.. sums.Select(static _ => new SumColor())];
    }

    public void ShowClues(PuzzleData_Kakuro model, bool animate)
    {
        for (var run = 0; run < clues.Length; run++)
            clues[run].Show(model.IsCorrect(run), animate);
    }

    protected override IReadOnlyList<IBoardPart> Parts => clues;

    /// <summary>
    /// Marks 1 to 9 form three rows of three. For example, mark 6 is in column 2 and row 1, counted
    /// from 0, so it is placed at 0.8 and 0.5 of the cell.
    /// </summary>
    protected override (float X, float Y, float Width, float Height) PlaceOf(int mark) =>
        (cellSize * (0.2f + 0.3f * ((mark - 1) % 3)), cellSize * (0.2f + 0.3f * ((mark - 1) / 3)), 42, 44);

    protected override void OnPaint(Painter painter, SKSize size)
    {
        if (shape is null)
            return;
        painter.Canvas.Save();
        painter.Canvas.ClipRoundRect(SKRect.Create(size.Width, size.Height), 18);
        painter.Canvas.DrawRect(0, 0, size.Width, size.Height, painter.Fill(Ground));
        // Runs are numbered from 0, so without a selection, -1 matches none of them.
        var (across, down) = Selected < 0 ? (-1, -1) : shape.RunsOf[Selected];
        for (var run = 0; run < clues.Length; run++)
            PaintClue(painter, run, run == across || run == down);
        EachCell(painter, PaintGround);
        EachCell(painter, PaintFrame);
        EachCell(painter, PaintDigits);
        painter.Canvas.Restore();
    }

    /// <summary>
    /// An across run gets the upper right triangle and a down run the lower left one, so a cell
    /// with two clues is split along its diagonal.
    /// </summary>
    private void PaintClue(Painter painter, int run, bool isChosen)
    {
        var (isAcross, area) = (shape!.IsAcross(run), AreaOf(shape.ClueOf(run)));
        area.Inflate(-Line / 2, -Line / 2);
        using var half = new SKPathBuilder();
        half.MoveTo(area.Left, area.Top);
        if (isAcross)
            half.LineTo(area.Right, area.Top);
        else
            half.LineTo(area.Left, area.Bottom);
        half.LineTo(area.Right, area.Bottom);
        half.Close();
        // The selection recolours only clues in state 0. In other states, the triangle keeps its
        // usual base colour and the sum stays white.
        isChosen &= clues[run].State == 0;
        painter.Canvas.DrawPath(half, painter.Fill(clues[run].Mix(isChosen ? Theme.Chosen : Clue)));
        painter.Canvas.DrawLine(area.Left, area.Top, area.Right, area.Bottom, painter.Stroke(Ground, Line));
        if (Small && Columns >= ManyColumns)
            return;
        var middle = isAcross
            ? new SKPoint(area.Left + 0.68f * area.Width, area.Top + 0.3f * area.Height)
            : new SKPoint(area.Left + 0.32f * area.Width, area.Top + 0.77f * area.Height);
        var height = CellSide * (Small ? SumOnTile : Sum);
        painter.Write(Numbers.Text(sums[run]), new SKPoint(middle.X, middle.Y + 0.355f * height), height, isChosen ? Theme.Ink : Color.White, Face.Figtree700);
    }

    private void PaintGround(Painter painter, int place)
    {
        if (shape!.Types[place] != CellType.Value)
            return;
        var cell = Cells[place];
        var ground = place != Selected && IsBesideSelected(place) ? Bar : Theme.Paper;
        // Converts half a line to the units of the cell, whose side is cellSize here. If CellSide
        // is half of that, the inset is 3 instead of 1.5.
        var inset = Line / 2 * cellSize / CellSide;
        painter.Canvas.DrawRoundRect(
            inset,
            inset,
            cellSize - 2 * inset,
            cellSize - 2 * inset,
            Corner,
            Corner,
            painter.Fill(Color.Lerp(Color.Lerp(ground, Marker, cell.HighlightAlpha), Theme.Done, 0.5f * cell.WaveGlow))
        );
    }

    /// <summary>Whether a cell is in the same run as the selected one.</summary>
    private bool IsBesideSelected(int place) =>
        Selected >= 0 && (shape!.RunsOf[place].Across == shape.RunsOf[Selected].Across || shape.RunsOf[place].Down == shape.RunsOf[Selected].Down);
}
