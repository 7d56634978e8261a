namespace Gridwise.Adverts;

/// <summary>Something that can be advertised.</summary>
/// <param name="Offer">What it is about, and where it leads.</param>
/// <param name="Priority">The highest comes first.</param>
/// <param name="Worth">What a showing earns the publisher.</param>
/// <param name="Published">The publisher's own; null for those of the magazine.</param>
public sealed record Advert(MoreGameOffer.Offer Offer, int Priority, double Worth = 0, PublishedAdvert? Published = null)
{
    /// <summary>What it is known by in the measurements.</summary>
    public string Name => Published?.Name ?? Offer.Words;

    /// <summary>The highest comes first. A strip stays for long, so of those it is the one that earns most; the others take turns.</summary>
    public (int Priority, double Worth) Rank(AdFormat format) => (Priority, format == AdFormat.Banner ? Worth : 0);

    /// <summary>Whether two that were made at different times are about the same.</summary>
    public bool IsAbout(Advert other) => Published == other.Published && Offer.Issue == other.Offer.Issue && Offer.Title == other.Offer.Title;
}
