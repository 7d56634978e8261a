using SkiaSharp;

namespace Gridwise.Hub;

/// <summary>A pie chart with a slice for each kind of puzzle. The golden part of a slice, from the middle, is the solved share.
/// The slices pop in one after the other.</summary>
public sealed class HUBStatPieChart : Graphic
{
    private const float LeastShare = 0.035f;
    private const float LetterSize = 28;
    private const float SmallestLetters = 22;
    private const float SmallestCount = 14;
    private const float SmallestSign = 34;
    private const float LargestSign = 56;
    private const float Rim = 9;
    private const float WideRim = 26;
    private const float WideShare = 0.12f;
    private const float Line = 4;
    private const float DigitHeight = 0.7f;
    private const float PopStep = 0.03f;
    private const float PopTime = 0.32f;

    /// <summary>The minimum golden part in percent, as less would be invisible. Slices with a count have less space for it.</summary>
    private const int LeastSeen = 15;
    private const int LeastSeenWithCount = 5;

    /// <summary>The share of the reveal in which a name fades in, and the latest moment at which one begins.</summary>
    private const float NameFades = 0.4f;
    private const float LatestName = 0.5f;

    private readonly List<Slice> slices = [];

    // Use separate random numbers, as this is only decoration and must not affect those of the game.
    private readonly Random random = new(5);
    private float[] namesFrom = [];
    private float age;

    /// <summary>The colour of the background, used for the lines between the slices.</summary>
    public Color Ground { get; set; }

    /// <summary>Shows a month up to a day. The width of a slice is the kind's share of all puzzles.</summary>
    public void ShowIssueStats(Issue issue, int totalDays)
    {
        var counts = issue
            .puzzleStats.Keys.Order()
            .Select(type =>
                (Type: type, SoFar: issue.GetTotalPuzzlesToDay(totalDays, type, Issue.AllSizes), InMonth: issue.GetTotalPuzzlesToDay(31, type, Issue.AllSizes))
            )
            .ToList();
        if (counts.Sum(static count => count.SoFar) == 0)
            return;
        var shares = ShareOut([.. counts.Select(static count => (count.SoFar, count.InMonth))]);
        Show([
            .. counts.Select(
                (count, i) =>
                    new Slice(
                        PuzzleDataManager.GetPuzzleName(count.Type),
                        PuzzleDataManager.GetPuzzleIcon(count.Type),
                        shares[i],
                        // A month's slices fill quickly at first.
                        MathF.Sin(MathF.PI / 2 * Seen(Math.Max(0, issue.GetPuzzlesCompletedToDay(true, totalDays, count.Type, Issue.AllSizes)), LeastSeen))
                    )
            ),
        ]);
    }

    /// <summary>Shows all kinds in equal slices. The golden part is the number solved, relative to the kind solved most.</summary>
    public void ShowGameStats(Statistics stats)
    {
        var kinds = PuzzleKinds.Playable.Order().ToList();
        var scale = (Math.Max(10, kinds.Max(stats.GetPuzzleCount)) + 9) / 10 * 10;
        Show([
            .. kinds
                .Select(kind => (Kind: kind, Count: stats.GetPuzzleCount(kind)))
                .Select(kind => new Slice(
                    PuzzleDataManager.GetPuzzleName(kind.Kind),
                    PuzzleDataManager.GetPuzzleIcon(kind.Kind),
                    1f / kinds.Count,
                    Seen(kind.Count == 0 ? 0 : Math.Max(1, kind.Count * 100 / scale), LeastSeenWithCount),
                    Numbers.Text(kind.Count)
                )),
        ]);
    }

    /// <summary>Calculates the width of each slice. Small ones, and those of kinds that come later in the month,
    /// get a minimum width at the expense of the large ones.</summary>
    public static float[] ShareOut(IReadOnlyList<(int SoFar, int InMonth)> counts)
    {
        var all = (float)counts.Sum(static count => count.SoFar);
        var shares = counts.Select(count => count.InMonth > 0 ? Math.Max(LeastShare, count.SoFar / all) : 0).ToArray();
        var excess = shares.Sum() - 1;
        if (excess <= 0)
            return shares;
        var enough = excess / shares.Count(static share => share > LeastShare) + LeastShare;
        var paying = shares.Count(share => share >= enough);
        return [.. shares.Select(share => share >= enough ? share - excess / paying : share)];
    }

    protected override void OnEnabled() => age = 0;

    protected override void OnFrame()
    {
        if (age > RevealTime)
            return;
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
                Wedge(grown * slice.Solved, painter.Fill(Theme.Done));
                var edge = painter.Stroke(Ground, Line);
                edge.StrokeJoin = SKStrokeJoin.Round;
                Wedge(grown, edge);
                var shown = grown / radius * Curve.Ease((age / RevealTime - namesFrom[i]) / NameFades);
                if (shown > 0)
                    PaintName(painter, slice, (start + slice.Share / 2) * 360, radius - RimOf(slice), letters, shown);
            }
            start += slice.Share;

            void Wedge(float reach, SKPaint paint)
            {
                if (reach > 0)
                    canvas.DrawArc(new SKRect(-reach, -reach, reach, reach), start * 360 - 90, slice.Share * 360, true, paint);
            }
        }
        canvas.Restore();
    }

    private float RevealTime => slices.Count * PopStep + PopTime;

    private static float RimOf(Slice slice) => slice.Share < WideShare ? Rim : WideRim;

    /// <summary>The largest font size at which every name fits into its slice; 0 if there is none.</summary>
    private float LettersThatFit(float radius)
    {
        var letters = LetterSize;
        while (letters >= SmallestLetters && !slices.TrueForAll(slice => slice.Share == 0 || Fits(slice)))
            letters -= 2;
        return letters < SmallestLetters ? 0 : letters;

        bool Fits(Slice slice)
        {
            // The tip of a slice is too narrow for the letters.
            var narrow = slice.Share >= 0.5f ? WideRim : letters * 0.6f / MathF.Tan(slice.Share * MathF.PI);
            return narrow + PaintedWords.WidthOf(slice.Label, letters, Face.Figtree600) <= radius - RimOf(slice);
        }
    }

    /// <summary>Paints a name along its slice, never upside down. If the names don't all fit, paints the kind's icon instead.</summary>
    private static void PaintName(Painter painter, Slice slice, float angle, float reach, float letters, float alpha)
    {
        var (canvas, ink) = (painter.Canvas, Theme.Ink.Fade(alpha));
        canvas.Save();
        if (letters == 0)
        {
            var side = Math.Clamp(reach * slice.Share * 3, SmallestSign, LargestSign);
            canvas.RotateDegrees(angle);
            canvas.Translate(0, -reach + side / 2);
            canvas.RotateDegrees(-angle);
            World.Pictures[slice.Sign].Drawing?.Paint(painter, new SKRect(-side / 2, -side / 2, side / 2, side / 2), Theme.Ink, null, alpha);
            // Move the count further away from the icon if it stands beside it, as it is wider than high.
            const float size = LetterSize - 4;
            var (sin, cos) = MathF.SinCos(angle * MathF.PI / 180);
            var away = side / 2 + 4 + MathF.Abs(cos) * size / 2 + MathF.Abs(sin) * PaintedWords.WidthOf(slice.Count, size, Face.Figtree700) / 2;
            // The more upright a slice is, the less space it has for a long number.
            var across = 2 * (reach - side / 2 - away) * MathF.Tan(slice.Share * MathF.PI);
            var room = Math.Clamp((across - MathF.Abs(sin) * size * DigitHeight) / MathF.Abs(cos), 1, 2 * side);
            painter.Write(
                slice.Count,
                SKRect.Create(-sin * away - room / 2, cos * away - side, room, 2 * side),
                size,
                ink,
                Face.Figtree700,
                shrinkTo: SmallestCount
            );
        }
        else
        {
            var right = angle < 180;
            canvas.RotateDegrees(right ? angle - 90 : angle + 90);
            painter.Write(
                slice.Label,
                right ? new SKRect(0, 0, reach, 0) : new SKRect(-reach, 0, 0, 0),
                letters,
                ink,
                Face.Figtree600,
                right ? TextAlign.Right : TextAlign.Left
            );
        }
        canvas.Restore();
    }

    private void Show(List<Slice> now)
    {
        if (now.SequenceEqual(slices))
            return;
        slices.Clear();
        slices.AddRange(now);
        namesFrom = [.. slices.Select(_ => random.NextSingle() * LatestName)];
        Repaint();
    }

    private static float Seen(int percent, int least) =>
        percent <= 0 ? 0
        : percent > 98 ? 1
        : Math.Max(percent, least) / 100f;

    /// <param name="Solved">How far out the golden part reaches.</param>
    private sealed record Slice(string Name, string Sign, float Share, float Solved, string Count = "")
    {
        public string Label => Count.Length == 0 ? Name : $"{Name} ({Count})";
    }
}
