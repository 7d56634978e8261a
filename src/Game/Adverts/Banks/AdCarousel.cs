namespace Gridwise.Adverts;

/// <summary>Chooses the next advert: the one with the highest rank. Adverts of the same rank take turns.</summary>
/// <param name="turn">How many adverts were chosen before, so that the order continues after a restart.</param>
public sealed class AdCarousel(int turn)
{
    private readonly List<Func<AdFormat, IEnumerable<Advert>>> sources = [];

    /// <summary>Adds a source, which is asked for its adverts each time one is chosen.</summary>
    public void Add(Func<AdFormat, IEnumerable<Advert>> source) => sources.Add(source);

    /// <summary>All adverts that can be shown now.</summary>
    public IEnumerable<Advert> All(AdFormat format) => sources.SelectMany(source => source(format));

    /// <summary>The next advert, followed by its alternatives if it can't be loaded.</summary>
    public IReadOnlyList<Advert> Next(AdFormat format)
    {
        var now = turn++;
        return [.. All(format).GroupBy(advert => advert.Rank(format)).OrderByDescending(static group => group.Key).SelectMany(group => From(now, [.. group]))];
    }

    private static IEnumerable<Advert> From(int turn, IReadOnlyList<Advert> adverts) =>
        adverts.Skip(turn % adverts.Count).Concat(adverts.Take(turn % adverts.Count));
}
