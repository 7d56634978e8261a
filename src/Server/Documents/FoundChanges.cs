using System.Text.Json.Serialization;
using Gridwise.Platform;

namespace Gridwise.Server.Documents;

/// <summary>Like <see cref="Changes"/>, but the documents are read from the database while the response is written.</summary>
internal sealed record FoundChanges(
    long Version,
    IAsyncEnumerable<Document> Documents,
    [property: JsonIgnore(Condition = JsonIgnoreCondition.WhenWritingDefault)] bool SetBack = false
)
{
    /// <summary>The total size of the account's documents.</summary>
    [JsonIgnore]
    public long Size { get; init; }
}
