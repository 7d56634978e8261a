using System.Globalization;
using SkiaSharp;

namespace Gridwise.Hub;

/// <summary>A special issue by its cover, with how far the player is: a disc that fills, a lock, or a medal with its number.</summary>
public sealed class HUBSpecialIssue : Graphic
{
    public const float Width = 256, Height = 360;

    private const float MarkX = 204, MarkY = 308, MarkRadius = 44, RingRadius = 36, RingThickness = 7, Blur = 28, Fall = 10;

    private static readonly Color OnMedal = Color.Bytes(122, 78, 16), Locked = Color.Bytes(18, 28, 56).Fade(0.5f);

    private bool plain, showZeroProgress;
    private float completion = 1;
    private EventTileContainer? eventTiles;

    public Issue? issue { get; private set; }

    /// <summary>The cover alone, without any mark.</summary>
    public bool Plain { get => plain; set => Set(ref plain, value); }

    /// <summary>Draws the disc also while no puzzle was begun.</summary>
    public bool ShowZeroProgress { get => showZeroProgress; set => Set(ref showZeroProgress, value); }

    /// <summary>How far the medal of a completed issue has come up.</summary>
    public float Completion { get => completion; set => Set(ref completion, value); }

    protected override float Overhang => Blur + Fall;

    public void Configure(Issue shown)
    {
        issue = shown;
        ShowEventTiles();
        Repaint();
    }

    /// <summary>Shows the pieces of events that lie on its puzzles.</summary>
    public void ShowEventTiles()
    {
        if (plain || issue is null || eventTiles is null && !PuzzleEvents.AnyActive) return;
        eventTiles ??= Node.Filling("Pieces", Node).Add<EventTileContainer>();
        eventTiles.Show(PuzzleEvents.PiecesIn(issue), Rect.Width);
    }

    protected override void OnResized()
    {
        base.OnResized();
        if (eventTiles is not null) ShowEventTiles();
    }

    protected override void OnPaint(Painter painter, SKSize size)
    {
        if (issue is null) return;
        var canvas = painter.Canvas;
        var scale = size.Width / Width;
        var shape = new SKRect(0, 0, Width, Height);
        canvas.Save();
        canvas.Scale(scale);
        painter.DrawShadow(new SKRect(0, Fall, Width, Height + Fall), Theme.RadiusSmall, Blur, Theme.PaperShadow);
        canvas.Save();
        canvas.ClipRoundRect(new SKRoundRect(shape, Theme.RadiusSmall), SKClipOperation.Intersect, true);
        if (issue.coverTexture is { } cover) painter.DrawTexture(cover, new SKRect(0, 0, cover.Width, cover.Height), shape, Color);
        else PaintKind(painter, shape);
        if (!plain && issue.Locked) canvas.DrawRect(shape, painter.Fill(Locked));
        canvas.Restore();
        if (!plain) PaintMark(painter);
        canvas.Restore();
    }

    /// <summary>Stands in for a cover that was not printed.</summary>
    private void PaintKind(Painter painter, SKRect shape)
    {
        painter.Canvas.DrawRect(shape, painter.Fill(Theme.Action * Color));
        Sign(painter, PuzzleDataManager.GetPuzzleIcon(issue!.puzzleType_Icon) is { Length: > 0 } kind ? kind : "star", shape.MidX, shape.MidY, 120);
    }

    private void PaintMark(Painter painter)
    {
        var canvas = painter.Canvas;
        var place = new SKRect(MarkX - MarkRadius, MarkY - MarkRadius, MarkX + MarkRadius, MarkY + MarkRadius);
        if (issue!.PercentComplete >= 100)
        {
            Rosette.Paint(painter, MarkX - 8, MarkY - 8, MarkRadius + 10, completion);
            place.Offset(-8, -8);
            painter.Write(HUBSpecialIssueContainer.NumberOf(issue).ToString("D2", CultureInfo.InvariantCulture), place, 44, OnMedal.Fade(completion), Face.Figtree700);
            return;
        }
        if (!issue.Locked && issue.PercentComplete < 0 && !showZeroProgress) return;
        canvas.DrawCircle(MarkX, MarkY, MarkRadius, painter.Fill(Theme.Ink));
        if (issue.Locked)
        {
            Sign(painter, "lock", MarkX, MarkY, 48);
            return;
        }
        var percent = Math.Max(0, issue.PercentComplete);
        var ring = new SKRect(MarkX - RingRadius, MarkY - RingRadius, MarkX + RingRadius, MarkY + RingRadius);
        canvas.DrawOval(ring, painter.Stroke(Theme.OnColour.Fade(0.22f), RingThickness));
        canvas.DrawArc(ring, -90, 3.6f * percent, false, painter.Stroke(Theme.Done, RingThickness));
        painter.Write(string.Create(CultureInfo.InvariantCulture, $"{percent}%"), place, 25, Theme.OnColour, Face.Figtree700);
    }

    private void Sign(Painter painter, string name, float x, float y, float side)
    {
        World.Pictures[name].Drawing?.Paint(painter, new SKRect(x - side / 2, y - side / 2, x + side / 2, y + side / 2), Theme.OnColour);
    }
}
