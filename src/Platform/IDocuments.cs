using System.Text.Json.Serialization;

namespace Gridwise.Platform;

/// <summary>An account's text documents on the server, by path.</summary>
public interface IDocuments
{
    /// <summary>Gets all changes since a version; null if there are none. Throws if the server doesn't answer, so null never stands for a failure.</summary>
    Task<Changes?> Read(long since, CancellationToken end);

    /// <summary>Writes all documents or none. If the server has a newer text for one, it keeps that.</summary>
    /// <param name="known">The last version read. If the server was restored from an older backup since, it refuses to write.</param>
    Task Write(IReadOnlyList<Document> batch, CancellationToken end, long known = 0);
}

/// <param name="Text">Null for a deleted document.</param>
/// <param name="Written">The time of writing, in ticks.</param>
public record Document(string Path, [property: JsonConverter(typeof(LongText))] string? Text, long Written);

/// <param name="SetBack">Whether the server was restored from a backup.
/// Then these are all its documents, and some may be older than what it sent before.</param>
public record Changes(long Version, IReadOnlyList<Document> Documents, bool SetBack = false);
