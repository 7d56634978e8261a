using System.Globalization;

namespace Gridwise.Press.Publishing;

/// <summary>An entry in the publisher's lists: a content database, from when it is available, and for which versions.
/// The property names are those of the JSON.</summary>
public sealed record PublishedFile
{
    /// <summary>The name of the database in the folder of published files. The part before the first "_" identifies a data file.</summary>
    public string Filename { get; init; } = "";

    /// <summary>The date from which players can see it.</summary>
    public DateTime GoLiveDate { get; init; }

    /// <summary>The minimum version of the game, such as "1.2".</summary>
    public string? MinGameVersion { get; init; }

    /// <summary>The date of the edition. A later one replaces an earlier one.</summary>
    /// <remarks>JSON turns a date with an offset, such as "+01:00", into the player's local time. Editions are compared in UTC.</remarks>
    public DateTime PublishedDate
    {
        get;
        init => field = value.Kind == DateTimeKind.Local ? value.ToUniversalTime() : value;
    }

    public int Revision { get; init; } = 1;

    /// <summary>The number of the issue in the file; 0 for a data file.</summary>
    public int dbID { get; init; }

    public string? Title { get; init; }

    public string? Description { get; init; }

    /// <summary>The name of a published picture that replaces the issue's own cover.</summary>
    public string? CoverFilename { get; init; }

    /// <summary>The name of the data file in the list of merged updates.</summary>
    public string DataName => Filename.ToLowerInvariant() is var name && name.IndexOf('_') is > 0 and var end ? name[..end] : name;

    /// <summary>The place of a special issue, from a title such as "#12.Orchard": its number, and the first three letters of its name.</summary>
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
