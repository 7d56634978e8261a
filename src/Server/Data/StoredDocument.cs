using System.Linq.Expressions;
using Gridwise.Platform;

namespace Gridwise.Server.Data;

/// <summary>A document of a player. A deleted one stays as a tombstone, so that his other computers learn about the deletion.</summary>
public sealed class StoredDocument
{
    /// <summary>Whether a document is part of the exchange between player and publisher: letters, gifts, and the answers to them.</summary>
    internal static readonly Expression<Func<StoredDocument, bool>> IsPost = static document =>
        document.Path.StartsWith(Gifting.Folder)
        || document.Path.StartsWith(Letter.Folder)
        || document.Path.StartsWith(SurveyAnswers.Folder)
        || document.Path.StartsWith(TournamentEntry.Folder);

    public string Owner { get; set; } = "";

    public string Path { get; set; } = "";

    public string? Text { get; set; }

    /// <summary>When it was written, in ticks, by the writer's clock.</summary>
    public long Written { get; set; }

    /// <summary>The player's version in which the document was last changed.</summary>
    public long Version { get; set; }
}
