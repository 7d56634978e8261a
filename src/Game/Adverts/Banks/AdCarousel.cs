namespace Gridwise.Adverts;

/// <summary>Chooses what is advertised next: the highest rank first, and in turn where several have it.</summary>
/// <param name="turn">How many have had their turn before, so that a new start goes on where the last one ended.</param>
public sealed class AdCarousel(int turn)
{
    private readonly List<Func<AdFormat, IEnumerable<Advert>>> sources = [];

    /// <summary>Has somebody asked for his adverts whenever one is chosen.</summary>
    public void Add(Func<AdFormat, IEnumerable<Advert>> source) => sources.Add(source);

    /// <summary>All that can be shown now.</summary>
    public IEnumerable<Advert> All(AdFormat format) => sources.SelectMany(source => source(format));

    /// <summary>The next one, and behind it those that take its place if it can't be shown.</summary>
    public IReadOnlyList<Advert> Next(AdFormat format)
    {
        var now = turn++;
        return [.. All(format).GroupBy(advert => advert.Rank(format)).OrderByDescending(static group => group.Key).SelectMany(group => From(now, [.. group]))];
    }

    private static IEnumerable<Advert> From(int turn, IReadOnlyList<Advert> adverts) => adverts.Skip(turn % adverts.Count).Concat(adverts.Take(turn % adverts.Count));
}
