namespace Gridwise.Press.Kinds;

/// <summary>The card that a puzzle is to show.</summary>
/// <param name="Round">How often it was shown before.</param>
/// <param name="Spares">Replacements, in case no puzzle can be made from this card. Those that other issues need least come first.</param>
public sealed record DealtCard(Deck Deck, int Card, int Round, IEnumerable<int> Spares)
{
    /// <summary>Whether the card belongs to the date of its page, such as Christmas.</summary>
    public bool StaysOnPage { get; init; }
}
