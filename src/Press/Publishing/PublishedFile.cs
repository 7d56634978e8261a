using System.Globalization;

namespace Gridwise.Press.Publishing;

/// <summary>An entry of the publisher's lists: a content database, and when and for whom it is meant. Its names are those of the JSON.</summary>
public sealed record PublishedFile
{
    /// <summary>The database in the folder of published files. A data file is known by its name up to the first "_".</summary>
    public string Filename { get; init; } = "";

    /// <summary>Earlier than this nobody sees it.</summary>
    public DateTime GoLiveDate { get; init; }

    /// <summary>The lowest version of the game that can read it, as "1.2".</summary>
    public string? MinGameVersion { get; init; }

    /// <summary>A later date replaces what was taken in before.</summary>
    public DateTime PublishedDate { get; init; }

    public int Revision { get; init; } = 1;

    /// <summary>The issue that the file holds; 0 for a data file.</summary>
    public int dbID { get; init; }

    public string? Title { get; init; }

    public string? Description { get; init; }

    /// <summary>A picture among the published covers that takes the place of the issue's own.</summary>
    public string? CoverFilename { get; init; }

    /// <summary>The data file's name in the books of what was taken in.</summary>
    public string DataName => Filename.ToLowerInvariant() is var name && name.IndexOf('_') is > 0 and var end ? name[..end] : name;

    /// <summary>A special issue's place by its title, as in "#12.Orchard": its number, then three letters of its name.</summary>
    public (int Number, string Name) Place
    {
        get
        {
            var title = (Title ?? "").Replace(" ", "");
            var dot = title.IndexOf('.');
            return dot > 1 && int.TryParse(title.AsSpan(1, dot - 1), NumberStyles.None, CultureInfo.InvariantCulture, out var number)
                ? (number, title[(dot + 1)..Math.Min(title.Length, dot + 4)])
                : (0, "");
        }
    }
}
