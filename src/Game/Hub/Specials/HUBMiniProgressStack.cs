using SkiaSharp;

namespace Gridwise.Hub;

/// <summary>A summary of a shelf: a dot for each issue, grouped into completed, begun and not begun.</summary>
public sealed class HUBMiniProgressStack : Graphic
{
    public const float Width = 270;
    public const float Dot = 52;

    private const float SmallGroup = 90;
    private const float Radius = 20;

    private static readonly Color Waiting = Theme.OnColour.Fade(0.75f);
    private static readonly Color Locked = Theme.OnColour.Fade(0.3f);

    private readonly List<Issue>[] groups =
    [
        [],
        [],
        [],
    ];

    /// <summary>The width of all dots.</summary>
    public float DotsWidth => Shares.Sum();

    private float[] Shares => ShareOut(groups[0].Count, groups[1].Count, groups[2].Count);

    public void Show(IReadOnlyList<Issue> issues)
    {
        foreach (var group in groups)
            group.Clear();
        foreach (var issue in issues)
            groups[
                issue.PercentComplete >= 100 ? 0
                : issue.PercentComplete < 0 ? 2
                : 1
            ]
                .Add(issue);
        Repaint();
    }

    /// <summary>Calculates the width of each group. If they don't fit, small groups keep their width, and the others share the rest.</summary>
    public static float[] ShareOut(params ReadOnlySpan<int> dots)
    {
        var widths = new float[dots.Length];
        for (var i = 0; i < widths.Length; i++)
            widths[i] = dots[i] * Dot;
        if (widths.Sum() <= Width)
            return widths;
        var rest = (Width - widths.Where(width => width <= SmallGroup).Sum()) / widths.Count(width => width > SmallGroup);
        return [.. widths.Select(width => width <= SmallGroup ? width : rest)];
    }

    protected override void OnPaint(Painter painter, SKSize size)
    {
        var widths = Shares;
        var left = size.Width - widths.Sum();
        for (var i = 0; i < groups.Length; i++)
        {
            var count = groups[i].Count;
            var step = count < 2 ? Dot : Math.Min(Dot, (widths[i] - Dot) / (count - 1));
            // Paint from right to left, so that each dot covers the edge of the next.
            for (var dot = count - 1; dot >= 0; dot--)
                PaintDot(painter, groups[i][dot], left + dot * step + Dot / 2, size.Height / 2);
            left += widths[i];
        }
    }

    private static void PaintDot(Painter painter, Issue issue, float x, float y)
    {
        var canvas = painter.Canvas;
        if (issue.PercentComplete >= 100)
        {
            PuzzleMark.Paint(painter, x, y, Radius + 2, true, false, Waiting);
            return;
        }
        canvas.DrawCircle(x, y, Radius, painter.Fill(Theme.DeepGreen));
        canvas.DrawCircle(x, y, Radius - 2, painter.Stroke(issue.Locked ? Locked : Waiting, 4));
        if (issue.PercentComplete < 0)
            return;
        var pie = new SKRect(x - Radius + 7, y - Radius + 7, x + Radius - 7, y + Radius - 7);
        canvas.DrawArc(pie, -90, Math.Max(20, 3.6f * issue.PercentComplete), true, painter.Fill(Theme.Going));
    }
}
