using System.Numerics;
using Gridwise.Puzzles.Pictures;
using SkiaSharp;

namespace Gridwise.Puzzles.PictureCross;

/// <summary>Highlights the current cell while the player draws, and shows the lengths of the runs through it beside the clues.</summary>
public sealed class Crosshair : Graphic
{
    /// <summary>The colour of the length badges on a one-colour board.</summary>
    private static readonly Color Count = Color.Bytes(255, 149, 79);

    private const float BadgeRadius = 31;
    private const float Speed = 30;
    private const float CountTime = 0.1f;

    private Vector2 shown;
    private Vector2 target;
    private Color badge = Count;
    private string across = "";
    private string down = "";
    private ClueStrip? row;
    private ClueStrip? column;
    private bool lines;

    /// <summary>The opacity of the lengths.</summary>
    private Glide counts;

    /// <summary>Whether a single length is the one along the row.</summary>
    private bool isAcross;

    /// <summary>The grid below the crosshair.</summary>
    public required PictureGrid Grid { get; init; }

    /// <summary>Whether the lines across the board and both lengths are visible. Otherwise, there is only one length, which fades in and out.</summary>
    public bool ShowsAll { get; set; } = true;

    /// <summary>Whether to frame the cell, because the keyboard acts on it.</summary>
    public bool Focused { get; set; }

    /// <summary>Shows the crosshair on a cell. With several colours, there are only the badges, in the colour that is drawn.</summary>
    public void Show(int column, int row, Color? drawn)
    {
        shown = target = new Vector2(column, row);
        lines = drawn is null;
        badge = drawn ?? Count;
        counts.Set(ShowsAll ? 1 : 0);
        Enabled = true;
        Repaint();
    }

    /// <summary>Hides it, after the single length has faded out.</summary>
    public void Hide()
    {
        if (!ShowsAll)
            counts.To(0, CountTime);
        Enabled = counts.Moving;
    }

    /// <summary>Shows the length along a stroke.</summary>
    public void ShowCount(bool isAcross)
    {
        this.isAcross = isAcross;
        counts.To(1, CountTime);
    }

    public void MoveTo(float column, float row) => target = new Vector2(column, row);

    /// <summary>Shows the lengths of the runs in the row and the column, next to the first clue of each line.</summary>
    public void ShowCounts(int runAcross, int runDown, ClueStrip rowClues, ClueStrip columnClues)
    {
        (across, down) = (Numbers.Text(runAcross), Numbers.Text(runDown));
        (row, column) = (rowClues, columnClues);
        Repaint();
    }

    protected override void OnFrame()
    {
        if (counts.Step(Clock.FrameTime))
        {
            Enabled = counts.Goal > 0 || counts.Moving;
            Repaint();
        }
        if (shown == target)
            return;
        shown = Vector2.Distance(shown, target) < 0.01f ? target : Vector2.Lerp(shown, target, Math.Min(1, Speed * Clock.FrameTime));
        Repaint();
    }

    protected override void OnPaint(Painter painter, SKSize size)
    {
        var canvas = painter.Canvas;
        var (side, left) = (Grid.CellSize, size.Width - Grid.Rect.Width);
        var (x, y) = (left + shown.X * side, left + shown.Y * side);
        if (lines && ShowsAll)
        {
            var line = painter.Fill(Count.Fade(0.22f));
            canvas.DrawRect(left, y, size.Width - left, side, line);
            canvas.DrawRect(x, left, side, size.Height - left, line);
            canvas.DrawRect(x, y, side, side, painter.Stroke(Count, 6));
        }
        if (Focused)
        {
            canvas.DrawRect(x + 3, y + 3, side - 6, side - 6, painter.Stroke(Color.White, 6));
            canvas.DrawRect(x - 2, y - 2, side + 4, side + 4, painter.Stroke(Theme.Action, 4));
        }
        if ((ShowsAll || isAcross) && row is not null)
            PaintBadge(painter, PlaceIn(row), y + side / 2, across);
        if ((ShowsAll || !isAcross) && column is not null)
            PaintBadge(painter, x + side / 2, PlaceIn(column), down);
    }

    private static float PlaceIn(ClueStrip strip) => Math.Max(BadgeRadius, strip.PlaceOf(strip.Clues) - (strip.Clues < 5 ? 8 : 0));

    private void PaintBadge(Painter painter, float x, float y, string count)
    {
        painter.Canvas.DrawCircle(x, y, BadgeRadius, painter.Fill(badge.Fade(badge.A * counts.Value)));
        painter.Canvas.DrawCircle(x, y, BadgeRadius, painter.Stroke(Color.White.Fade(counts.Value), 5));
        painter.Write(
            count,
            new SKPoint(x, y + 15),
            42,
            (PictureColors.ShouldTextBeBlack(badge) ? Theme.Ink : Color.White).Fade(counts.Value),
            Face.Figtree700
        );
    }
}
