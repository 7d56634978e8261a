using SkiaSharp;

namespace Gridwise.Hub;

/// <summary>A day's ring, large enough to name each puzzle on its arc. A press on an arc chooses its puzzle.</summary>
public sealed class HUBDay_Titles : Graphic, IPointerClick
{
    private const float ArcShare = 0.96f, Thickness = 0.19f, LetterSize = 32, LineStep = 34, Faded = 0.3f;

    private HUBDay? day;

    /// <summary>Stands in the ring's middle.</summary>
    public Text Centre { get; set; } = null!;

    public event Action<PuzzleOnAPage>? Chosen;

    public void Show(HUBDay shown)
    {
        day = shown;
        Repaint();
    }

    public void SetCentreText(string title) => Centre.Value = title;

    public void OnPointerClick(PointerEvent pointer)
    {
        if (SegmentAt(Rect.FromCanvas(pointer.Position)) is { } segment) Chosen?.Invoke(segment.Puzzle);
    }

    protected override void OnPaint(Painter painter, SKSize size)
    {
        if (day is null) return;
        var canvas = painter.Canvas;
        var middle = new SKPoint(size.Width / 2, size.Height / 2);
        var thickness = size.Width * Thickness;
        var radius = (size.Width - thickness) / 2;
        var box = SKRect.Create(middle.X - radius, middle.Y - radius, 2 * radius, 2 * radius);
        var turn = 360f / Math.Max(1, day.Segments.Count);
        for (var i = 0; i < day.Segments.Count; i++)
        {
            var (puzzle, found) = day.Segments[i];
            var color = HUBDay.ColorOf(puzzle, Theme.Page);
            canvas.DrawArc(box, -90 + turn * (i + (1 - ArcShare) / 2), turn * ArcShare, false, painter.Stroke(color.Fade(found ? 1 : Faded), thickness));

            // Names on the lower half stand the other way round, so that all can be read.
            var angle = turn * (i + 0.5f);
            var turned = angle is > 90 and < 270;
            canvas.Save();
            canvas.RotateDegrees(angle, middle.X, middle.Y);
            canvas.Translate(middle.X, middle.Y - radius);
            if (turned) canvas.RotateDegrees(180);
            var name = PuzzleDataManager.GetPuzzleName(puzzle.Type);
            // Short words beside each other read better than below each other.
            var lines = name.Split(' ') is { Length: 2 } words ? words : [name];
            for (var line = 0; line < lines.Length; line++)
            {
                var place = new SKRect(-1, -1, 1, 1);
                place.Offset(0, (line - (lines.Length - 1) / 2f) * LineStep);
                painter.Write(lines[line], place, LetterSize, Theme.Ink.Fade(found ? 1 : Faded), Face.Figtree600);
            }
            canvas.Restore();
        }
    }

    private HUBDay.Segment? SegmentAt(System.Numerics.Vector2 point)
    {
        if (day is not { Segments.Count: > 0 }) return null;
        var way = point - Rect.LocalCentre;
        if (way.Length() < Rect.Width * (0.5f - Thickness) || way.Length() > Rect.Width / 2) return null;
        var turn = MathF.Atan2(way.X, way.Y) / MathF.Tau;
        return day.Segments[(int)((turn < 0 ? turn + 1 : turn) * day.Segments.Count) % day.Segments.Count];
    }
}
