using System.Text.Json.Serialization;

namespace Gridwise.Platform;

/// <summary>The texts that an account has on the server, by path.</summary>
public interface IDocuments
{
    /// <summary>What has changed after this version; null when nothing has. That something isn't there is only what an answer says.</summary>
    Task<Changes?> Read(long since, CancellationToken end);

    /// <summary>Writes all of it or nothing. What was written later than this stays.</summary>
    /// <param name="known">The version that was read last. It is refused when the server was set back to an earlier day since.</param>
    Task Write(IReadOnlyList<Document> batch, CancellationToken end, long known = 0);
}

/// <param name="Text">None for a document that was taken away.</param>
/// <param name="Written">When its writer wrote it, in ticks.</param>
public record Document(string Path, [property: JsonConverter(typeof(LongText))] string? Text, long Written);

/// <param name="SetBack">The server has come back from a copy of an earlier day. These are all documents that it has, and some may be older than those that it gave before.</param>
public record Changes(long Version, IReadOnlyList<Document> Documents, bool SetBack = false);
