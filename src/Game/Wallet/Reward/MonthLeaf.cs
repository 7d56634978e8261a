/*
 * Paints a calendar leaf with the year in a band at the top and the month's short name below.
 * OnPaint blends the paper, the band and both texts by the one gold value, so they turn together.
 */
using System.Globalization;
using SkiaSharp;

namespace Gridwise.Wallet;

/// <summary>The page of a month from a wall calendar, with a band in the year's colour. It turns golden when the whole month is solved.</summary>
public sealed class MonthLeaf : Graphic
{
    private const float Band = 0.34f;

    private static readonly Color GoldPaper = Color.Bytes(255, 232, 164);
    private static readonly Color[] Years = [Theme.Action, Theme.Right, Theme.FavouriteTask, Theme.NewTask, Theme.BegunTask];

    private DateTime month;
    private float gold;

    public DateTime Month
    {
        get => month;
        set => Set(ref month, value);
    }

    /// <summary>The progress of turning golden, from 0 to 1.</summary>
    public float Gold
    {
        get => gold;
        set => Set(ref gold, value);
    }

    protected override void OnPaint(Painter painter, SKSize size)
    {
        var canvas = painter.Canvas;
        var (leaf, band) = (SKRect.Create(size), size.Height * Band);
        canvas.Save();
        canvas.ClipRoundRect(leaf, Theme.RadiusSmall);
        canvas.DrawRect(leaf, painter.Fill(Color.Lerp(Theme.Paper, GoldPaper, gold)));
        // The remainder by five picks the band's colour: 2024 gives index 4, and 2025 starts again
        // at 0.
        canvas.DrawRect(0, 0, size.Width, band, painter.Fill(Color.Lerp(Years[month.Year % Years.Length], Theme.Done, gold)));
        // Ends the rounded clip, which only the paper and band need.
        canvas.Restore();
        // The invariant culture prints the Gregorian year, the same number that picks the band's
        // colour. A culture with another calendar could print a different one.
        painter.Write(
            month.ToString("yyyy", CultureInfo.InvariantCulture),
            SKRect.Create(0, 0, size.Width, band),
            band * 0.72f,
            Color.Lerp(Theme.OnColour, Theme.OnGold, gold),
            Face.Figtree700
        );
        painter.Write(
            month.ToString("MMM", StringTable.Dates),
            SKRect.Create(0, band, size.Width, size.Height - band),
            size.Height * 0.38f,
            Color.Lerp(Theme.Ink, Theme.OnGold, gold),
            Face.Fraunces700
        );
    }
}
