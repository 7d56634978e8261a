namespace Gridwise.Adverts;

/// <summary>An advert that can be chosen.</summary>
/// <param name="Offer">What is advertised, and what a click opens.</param>
/// <param name="Priority">Adverts with the highest priority are shown first.</param>
/// <param name="Worth">What the publisher earns by a showing.</param>
/// <param name="Published">The publisher's advert, or null for one of the magazine's own.</param>
public sealed record Advert(MoreGameOffer.Offer Offer, int Priority, double Worth = 0, PublishedAdvert? Published = null)
{
    /// <summary>The name used in analytics.</summary>
    public string Name => Published?.Name ?? Offer.Words;

    /// <summary>Determines the order of adverts, highest first.
    /// Banners stay for long, so among them the one that earns the most comes first; the others take turns.</summary>
    public (int Priority, double Worth) Rank(AdFormat format) => (Priority, format == AdFormat.Banner ? Worth : 0);

    /// <summary>Whether two adverts, created at different times, advertise the same thing.</summary>
    public bool IsAbout(Advert other) => Published == other.Published && Offer.Issue == other.Offer.Issue && Offer.Title == other.Offer.Title;
}
