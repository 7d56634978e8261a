using SkiaSharp;

namespace Gridwise.Overview;

/// <summary>A bar chart with a bar for each group of puzzles, divided into solved, begun and not begun.</summary>
public sealed class HUBStatBarChart : Graphic
{
    public const float RowStep = 68;

    private const float Least = 0.09f;
    private const float Bar = 52;
    private const float NamesWidth = 240;
    private const float Radius = 12;
    private const float HighStep = 144;
    private const float HighNames = 54;
    private const float HighBar = 64;

    private static readonly Color Waiting = Color.Bytes(225, 229, 238);

    private readonly List<(string Title, int[] Counts)> segments = [];

    public void Reset() => segments.Clear();

    public void ConfigureSegment(string title, int completed, int inProgress, int unplayed)
    {
        segments.Add((title, [completed, inProgress, unplayed]));
        Repaint();
    }

    /// <summary>Calculates the parts of a bar. Small ones get the minimum width for their number, at the expense of the large ones.
    /// The solved part is always there, even with a 0.</summary>
    public static float[] ShareOut(IReadOnlyList<int> counts)
    {
        var all = (float)counts.Sum();
        var shares = counts.Select((count, i) => count == 0 && i > 0 ? 0 : Math.Max(Least, count / all)).ToArray();
        var excess = shares.Sum() - 1;
        var large = shares.Count(static share => share > Least);
        return excess <= 0 ? shares : [.. shares.Select(share => share > Least ? share - excess / large : share)];
    }

    protected override void OnPaint(Painter painter, SKSize size)
    {
        for (var row = 0; row < segments.Count; row++)
        {
            var (title, counts) = segments[row];
            // In a narrow chart, the names are above the bars.
            var isNarrow = size.Width < 3 * NamesWidth;
            var top = row * (isNarrow ? HighStep : RowStep);
            painter.Write(title, SKRect.Create(0, top, NamesWidth, isNarrow ? HighNames - 10 : Bar), Theme.Label, Theme.Ink, Face.Figtree600, TextAlign.Left);
            var whole = isNarrow ? SKRect.Create(0, top + HighNames, size.Width, HighBar) : SKRect.Create(NamesWidth, top, size.Width - NamesWidth, Bar);
            if (counts.Sum() == 0)
            {
                painter.Write(StringTable.Get("calendar_search.none"), whole, Theme.Label, Theme.InkSoft, Face.Figtree500, TextAlign.Left);
                continue;
            }
            painter.Canvas.Save();
            painter.Canvas.ClipRoundRect(whole, Radius);
            var (shares, left) = (ShareOut(counts), whole.Left);
            for (var i = 0; i < counts.Length; i++)
            {
                var part = SKRect.Create(left, whole.Top, whole.Width * shares[i], whole.Height);
                painter.Canvas.DrawRect(
                    part,
                    painter.Fill(
                        i == 0 ? Theme.Done
                        : i == 1 ? Theme.Going
                        : Waiting
                    )
                );
                if (counts[i] > 0 || i == 0)
                    painter.Write(Numbers.Text(counts[i]), part, Theme.Label, Theme.Ink, Face.Figtree700);
                left = part.Right;
            }
            painter.Canvas.Restore();
        }
    }
}
