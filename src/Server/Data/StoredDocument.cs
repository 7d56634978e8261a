using System.Linq.Expressions;
using Gridwise.Platform;

namespace Gridwise.Server.Data;

/// <summary>One of a player's documents. A deleted one stays as a tombstone, so that his other computers hear of it.</summary>
public sealed class StoredDocument
{
    /// <summary>What player and publisher send each other: letters, gifts, and answers to either.</summary>
    internal static readonly Expression<Func<StoredDocument, bool>> IsPost =
        static document => document.Path.StartsWith(Gifting.Folder) || document.Path.StartsWith(Letter.Folder) || document.Path.StartsWith(SurveyAnswers.Folder) || document.Path.StartsWith(TournamentEntry.Folder);

    public string Owner { get; set; } = "";

    public string Path { get; set; } = "";

    public string? Text { get; set; }

    /// <summary>When its writer wrote it, in ticks.</summary>
    public long Written { get; set; }

    /// <summary>The player's version that brought it.</summary>
    public long Version { get; set; }
}
