using SkiaSharp;

namespace Gridwise.Hub;

/// <summary>A slice for each kind of puzzle, golden from the middle by how much of it is solved. The slices pop in one after the other.</summary>
public sealed class HUBStatPieChart : Graphic
{
    private const float LeastShare = 0.035f, LetterSize = 28, SmallestLetters = 22, SmallestSign = 34, LargestSign = 56, Rim = 9, WideRim = 26, WideShare = 0.12f, Line = 4;
    private const float PopStep = 0.03f, PopTime = 0.32f;

    /// <summary>Less would not be seen; a slice that bears its count has less room.</summary>
    private const int LeastSeen = 15, LeastSeenWithCount = 5;

    private readonly List<Slice> slices = [];
    private float age;

    /// <summary>The lines between the slices have the colour of what lies below.</summary>
    public Color Ground { get; set; }

    /// <summary>The month up to a day: slices as wide as their part of its puzzles.</summary>
    public void ShowIssueStats(Issue issue, int totalDays)
    {
        var counts = issue.puzzleStats.Keys.Order().Select(type => (Type: type, SoFar: issue.GetTotalPuzzlesToDay(totalDays, type, Issue.AllSizes), InMonth: issue.GetTotalPuzzlesToDay(31, type, Issue.AllSizes))).ToList();
        if (counts.Sum(static count => count.SoFar) == 0) return;
        var shares = ShareOut([.. counts.Select(static count => (count.SoFar, count.InMonth))]);
        Show([.. counts.Select((count, i) => new Slice(PuzzleDataManager.GetPuzzleName(count.Type), PuzzleDataManager.GetPuzzleIcon(count.Type), shares[i],
            Seen(Math.Max(0, issue.GetPuzzlesCompletedToDay(true, totalDays, count.Type, Issue.AllSizes)), LeastSeen)))]);
    }

    /// <summary>All kinds in equal slices, golden by how much of each the player has solved, compared with the kind solved most.</summary>
    public void ShowGameStats(Statistics stats)
    {
        var kinds = PuzzleKinds.Playable.Order().ToList();
        var scale = (Math.Max(10, kinds.Max(stats.GetPuzzleCount)) + 9) / 10 * 10;
        Show([.. kinds.Select(kind => (Kind: kind, Count: stats.GetPuzzleCount(kind))).Select(kind => new Slice(
            PuzzleDataManager.GetPuzzleName(kind.Kind), PuzzleDataManager.GetPuzzleIcon(kind.Kind), 1f / kinds.Count,
            Seen(kind.Count == 0 ? 0 : Math.Max(1, kind.Count * 100 / scale), LeastSeenWithCount), Numbers.Text(kind.Count)))]);
    }

    /// <summary>Each kind's part of the pie. A small one, and one that comes later in the month, gets a least width, which the large ones pay for.</summary>
    public static float[] ShareOut(IReadOnlyList<(int SoFar, int InMonth)> counts)
    {
        var all = (float)counts.Sum(static count => count.SoFar);
        var shares = counts.Select(count => count.InMonth > 0 ? Math.Max(LeastShare, count.SoFar / all) : 0).ToArray();
        var excess = shares.Sum() - 1;
        if (excess <= 0) return shares;
        var enough = excess / shares.Count(static share => share > LeastShare) + LeastShare;
        var paying = shares.Count(share => share >= enough);
        return [.. shares.Select(share => share >= enough ? share - excess / paying : share)];
    }

    protected override void OnEnabled() => age = 0;

    protected override void OnFrame()
    {
        if (age > slices.Count * PopStep + PopTime) return;
        age += Clock.SmoothFrameTime;
        Repaint();
    }

    protected override void OnPaint(Painter painter, SKSize size)
    {
        var canvas = painter.Canvas;
        var radius = Math.Min(size.Width, size.Height) / 2 - Line;
        var letters = LettersThatFit(radius);
        canvas.Save();
        canvas.Translate(size.Width / 2, size.Height / 2);
        var start = 0f;
        for (var i = 0; i < slices.Count; i++)
        {
            var slice = slices[i];
            var grown = radius * Curve.Ease((age - i * PopStep) / PopTime);
            if (slice.Share > 0 && grown > 0)
            {
                Wedge(grown, painter.Fill(Theme.Paper));
                Wedge(grown * MathF.Sqrt(slice.Solved), painter.Fill(Theme.Done));
                var edge = painter.Stroke(Ground, Line);
                edge.StrokeJoin = SKStrokeJoin.Round;
                Wedge(grown, edge);
                if (grown >= radius) PaintName(painter, slice, (start + slice.Share / 2) * 360, radius - RimOf(slice), letters);
            }
            start += slice.Share;

            void Wedge(float reach, SKPaint paint)
            {
                if (reach > 0) canvas.DrawArc(new SKRect(-reach, -reach, reach, reach), start * 360 - 90, slice.Share * 360, true, paint);
            }
        }
        canvas.Restore();
    }

    private static float RimOf(Slice slice) => slice.Share < WideShare ? Rim : WideRim;

    /// <summary>The largest letters in which every name keeps to its own slice; 0 when there are none.</summary>
    private float LettersThatFit(float radius)
    {
        var letters = LetterSize;
        while (letters >= SmallestLetters && !slices.TrueForAll(slice => slice.Share == 0 || Fits(slice))) letters -= 2;
        return letters < SmallestLetters ? 0 : letters;

        bool Fits(Slice slice)
        {
            // Near the middle a slice is narrower than its letters are high.
            var narrow = slice.Share >= 0.5f ? WideRim : letters * 0.6f / MathF.Tan(slice.Share * MathF.PI);
            return narrow + PaintedWords.WidthOf(slice.Label, letters, Face.Figtree600) <= radius - RimOf(slice);
        }
    }

    /// <summary>Names run along their slices and can be read on both sides. Without room for all of them, each slice has its sign.</summary>
    private static void PaintName(Painter painter, Slice slice, float angle, float reach, float letters)
    {
        var canvas = painter.Canvas;
        canvas.Save();
        if (letters == 0)
        {
            var side = Math.Clamp(reach * slice.Share * 3, SmallestSign, LargestSign);
            canvas.RotateDegrees(angle);
            canvas.Translate(0, -reach + side / 2);
            canvas.RotateDegrees(-angle);
            World.Pictures[slice.Sign].Drawing?.Paint(painter, new SKRect(-side / 2, -side / 2, side / 2, side / 2), Theme.Ink);
            // A long count needs more room beside its sign than below it.
            const float size = LetterSize - 4;
            var (sin, cos) = MathF.SinCos(angle * MathF.PI / 180);
            var away = side / 2 + 4 + MathF.Abs(cos) * size / 2 + MathF.Abs(sin) * PaintedWords.WidthOf(slice.Count, size, Face.Figtree700) / 2;
            painter.Write(slice.Count, SKRect.Create(-sin * away - side, cos * away - side, 2 * side, 2 * side), size, Theme.Ink, Face.Figtree700);
        }
        else
        {
            var right = angle < 180;
            canvas.RotateDegrees(right ? angle - 90 : angle + 90);
            painter.Write(slice.Label, right ? new SKRect(0, 0, reach, 0) : new SKRect(-reach, 0, 0, 0), letters, Theme.Ink, Face.Figtree600, right ? TextAlign.Right : TextAlign.Left);
        }
        canvas.Restore();
    }

    private void Show(List<Slice> now)
    {
        if (now.SequenceEqual(slices)) return;
        slices.Clear();
        slices.AddRange(now);
        Repaint();
    }

    private static float Seen(int percent, int least) => percent <= 0 ? 0 : percent > 98 ? 1 : Math.Max(percent, least) / 100f;

    /// <param name="Solved">How much of its area is golden.</param>
    private sealed record Slice(string Name, string Sign, float Share, float Solved, string Count = "")
    {
        public string Label => Count.Length == 0 ? Name : $"{Name} ({Count})";
    }
}
