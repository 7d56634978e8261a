namespace Gridwise.Puzzles.Framework;

/// <summary>The button of a paid helper.</summary>
public sealed class HelpButton : Component, IResponsivePart
{
    /// <summary>The name of the content setting with its price.</summary>
    public required string CostKey { get; init; }

    /// <summary>The helper's type in the ledger.</summary>
    public required Transactions.Helper Kind { get; init; }

    public required string AnalyticsName { get; init; }

    public required Button Button { get; init; }

    public required Icon Sign { get; init; }

    public required Text Words { get; init; }

    public required Icon Coin { get; init; }

    /// <summary>The price, such as "-20", or "Free", or the remaining seconds of a boost.</summary>
    public required Text Price { get; init; }

    public void ShowPrice(string text) => Price.Value = text;

    public void SetUsable(bool usable) => Button.Interactable = usable;

    /// <summary>Arranges the button in a single line.</summary>
    public void LayOnPage()
    {
        // Use less space if three buttons share the row.
        var (width, height) = (Rect.Width, Rect.Height);
        var (inset, size, coin) = width > 500 ? (28f, 36f, 40f) : (18f, Theme.Label, 38f);
        var priceLeft = width - inset - 2.05f * size;
        Sign.Rect.Place(inset, 30, 52, 52);
        Place(Words, inset + 52 + inset / 2, 0, priceLeft - coin - inset * 2 - 64, height, size, 26);
        Coin.Rect.Place(priceLeft - coin - 6, (height - coin) / 2, coin, coin);
        Place(Price, priceLeft, 0, 2.1f * size, height, size, 24);
        Price.Color = Theme.Ink;
    }

    /// <summary>Arranges the button with its price below the label, which gives the label more width.</summary>
    public void LayInColumn()
    {
        var (width, height) = (Rect.Width, Rect.Height);
        var (inset, gap, side) = width > 500 ? (28f, 18f, 56f) : (20f, 14f, 50f);
        var left = inset + side + gap;
        var top = (height - 82) / 2;
        Sign.Rect.Place(inset, (height - side) / 2, side, side);
        Place(Words, left, top, width - left - inset / 2, 42, 34, 24);
        Coin.Rect.Place(left, top + 45, 34, 34);
        Place(Price, left + 42, top + 42, width - left - 42 - inset, 40, 30, 24);
        Price.Color = Theme.InkSoft;
    }

    private static void Place(Text words, float left, float top, float width, float height, float size, float shrinkTo)
    {
        words.Rect.Place(left, top, width, height);
        (words.Size, words.ShrinkTo) = (size, shrinkTo);
    }
}
