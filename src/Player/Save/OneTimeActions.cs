using System.Globalization;
using System.Text.Json;
using System.Text.Json.Nodes;
using Gridwise.Platform;

namespace Gridwise.Player.Save;

/// <summary>The names of actions that happen only once. If one has happened on any of the player's computers, it counts on all.</summary>
public sealed class OneTimeActions() : SavedRecords<List<string>>(SaveKeys.Actions)
{
    internal const string SnippetTag = "SNIPPET_";

    internal override string Document => "Actions";

    internal override JsonNode ToDocument(string saved) =>
        new JsonArray([.. JsonSerializer.Deserialize<List<string>>(saved)!.Select(static action => (JsonNode)GameSaveManager.Decrypt(action))]);

    internal override string FromDocument(JsonNode told) =>
        JsonSerializer.Serialize(told.AsArray().Select(static action => GameSaveManager.Encrypt((string)action!)));

    protected override string Text() => JsonSerializer.Serialize(Entries.ConvertAll(GameSaveManager.Encrypt));

    protected override bool Add(string saved, IOtherComputer? from)
    {
        var before = Entries.Count;
        foreach (var stored in CloudSaveManager.Parse<List<string?>>(Key, saved) ?? [])
        {
            if (GameSaveManager.DecryptOrNothing(stored ?? "", Key) is not { Length: > 0 } action || Entries.Contains(action))
                continue;
            Entries.Add(action);
            if (
                from is not null
                && action.StartsWith(SnippetTag, StringComparison.Ordinal)
                && int.TryParse(action[SnippetTag.Length..], CultureInfo.InvariantCulture, out var date)
            )
                GameSaveManager.SnippetSolved.Raise(date);
        }
        return Entries.Count > before;
    }
}
