using System.Text.Json.Serialization;

namespace Gridwise.Platform;

/// <summary>The texts that an account has on the server, by path.</summary>
public interface IDocuments
{
    /// <summary>What has changed after this version; null when nothing has. Throws when there is no answer: silence never means "empty".</summary>
    Task<Changes?> Read(long since, CancellationToken end);

    /// <summary>Writes all documents or none. Where the server has a newer text, that stays.</summary>
    /// <param name="known">The version that was read last. The server refuses to write if it was set back to an earlier day since.</param>
    Task Write(IReadOnlyList<Document> batch, CancellationToken end, long known = 0);
}

/// <param name="Text">Null for a document that was deleted.</param>
/// <param name="Written">When its writer wrote it, in ticks.</param>
public record Document(string Path, [property: JsonConverter(typeof(LongText))] string? Text, long Written);

/// <param name="SetBack">The server was restored from a backup. These are all its documents, and some may be older than what it sent before.</param>
public record Changes(long Version, IReadOnlyList<Document> Documents, bool SetBack = false);
