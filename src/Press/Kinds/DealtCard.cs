namespace Gridwise.Press.Kinds;

/// <summary>The card of a stock that a puzzle is to show.</summary>
/// <param name="Round">How often it was shown before.</param>
/// <param name="Spares">What can stand in for it, should no puzzle come of it: others will miss the first ones least.</param>
public sealed record DealtCard(Deck Deck, int Card, int Round, IEnumerable<int> Spares)
{
    /// <summary>It belongs to the day of its page, such as Christmas.</summary>
    public bool StaysOnPage { get; init; }
}
