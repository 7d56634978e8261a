namespace Gridwise.Press.Composer;

/// <summary>The scene of a special issue's cover, which also gives the issue the end of its name.</summary>
public sealed record CoverTheme(string Words)
{
    private static readonly CoverTheme[] all =
    [
        new("in the Garden"),
        new("by the Sea"),
        new("with Coffee"),
        new("in the Mountains"),
        new("at the Fair"),
        new("on a Rainy Day"),
        new("under the Stars"),
        new("in the Orchard"),
        new("on the Farm"),
    ];

    /// <summary>No two issues of a series share a theme, and neighbouring shelves begin with different ones.</summary>
    public static CoverTheme Of(Shelf shelf, int place) => all[(Math.Max(0, Shelf.All.ToList().IndexOf(shelf)) + (place - 1) * 4) % all.Length];
}
