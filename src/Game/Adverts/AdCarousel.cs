namespace Gridwise.Adverts;

/// <summary>Chooses what is advertised next: the highest priority first, and in turn where several have it.</summary>
/// <param name="turn">How many have had their turn before, so that a new start goes on where the last one ended.</param>
public sealed class AdCarousel(int turn)
{
    private readonly List<Func<AdFormat, IEnumerable<Advert>>> sources = [];

    /// <summary>Has somebody asked for his adverts whenever one is chosen.</summary>
    public void Add(Func<AdFormat, IEnumerable<Advert>> source) => sources.Add(source);

    /// <summary>All that can be shown now.</summary>
    public IEnumerable<Advert> All(AdFormat format) => sources.SelectMany(source => source(format));

    /// <summary>The next one, or null.</summary>
    /// <param name="failed">Those that can't be shown, and hold up no other.</param>
    public Advert? Next(AdFormat format, IReadOnlyCollection<Advert> failed) =>
        All(format).Where(advert => !failed.Any(advert.IsAbout)).GroupBy(static advert => advert.Priority).MaxBy(static group => group.Key)?.ToList() is { } best ? best[turn++ % best.Count] : null;
}
