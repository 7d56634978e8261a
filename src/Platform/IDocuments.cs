namespace Gridwise.Platform;

/// <summary>The texts that an account has on the server, by path.</summary>
public interface IDocuments
{
    /// <summary>What has changed after this version; null when nothing has. That something isn't there is only what an answer says.</summary>
    Task<Changes?> Read(long since, CancellationToken end);

    /// <summary>Writes all of it or nothing. What was written later than this stays.</summary>
    Task Write(IReadOnlyList<Document> batch, CancellationToken end);
}

/// <param name="Text">None for a document that was taken away.</param>
/// <param name="Written">When its writer wrote it, in ticks.</param>
public record Document(string Path, string? Text, long Written);

public record Changes(long Version, IReadOnlyList<Document> Documents);
