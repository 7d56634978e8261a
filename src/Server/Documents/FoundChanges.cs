using System.Text.Json.Serialization;
using Gridwise.Platform;

namespace Gridwise.Server.Documents;

/// <summary>A <see cref="Changes"/> that is read from the database while it is written down.</summary>
internal sealed record FoundChanges(long Version, IAsyncEnumerable<Document> Documents, [property: JsonIgnore(Condition = JsonIgnoreCondition.WhenWritingDefault)] bool SetBack = false)
{
    /// <summary>The room that all documents of the account take.</summary>
    [JsonIgnore]
    public long Size { get; init; }
}
