using System.Globalization;
using System.Text.Json;
using System.Text.Json.Nodes;
using Gridwise.Platform;

namespace Gridwise.Player.Save;

/// <summary>The player's progress in all timed events.</summary>
public sealed class EventRecords() : SavedRecords<Dictionary<int, CloudEvent>>(SaveKeys.Events)
{
    private readonly WorldLocal<List<CloudEvent>> news = new(static () => []);

    /// <summary>Records from other computers that the events haven't processed yet.</summary>
    public List<CloudEvent> News => news.Value;

    /// <summary>Converts the records to JSON for the player's account, which lists completed events by id only.</summary>
    internal static (JsonObject Events, JsonArray Completed) GetFSSaveData_Events(string stored)
    {
        var records = JsonSerializer
            .Deserialize<List<string>>(stored)!
            .ConvertAll(static record => JsonSerializer.Deserialize<CloudEvent>(GameSaveManager.Decrypt(record))!);
        return (
            new JsonObject(
                records
                    .Where(static record => !record.Completed)
                    .Select(static record =>
                    {
                        var (start, end, _) = record.Get();
                        return KeyValuePair.Create(
                            record.ID.ToString(CultureInfo.InvariantCulture),
                            (JsonNode?)
                                new JsonObject
                                {
                                    ["Started"] = DateTime.SpecifyKind(start, DateTimeKind.Local),
                                    ["End"] = DateTime.SpecifyKind(end, DateTimeKind.Local),
                                    ["Progress"] = record.Data,
                                }
                        );
                    })
            ),
            [.. records.Where(static record => record.Completed).Select(static record => (JsonNode)record.ID)]
        );
    }

    protected override string Text() =>
        JsonSerializer.Serialize(Entries.Values.Select(static record => GameSaveManager.Encrypt(JsonSerializer.Serialize(record))));

    protected override bool Add(string saved, IOtherComputer? from)
    {
        var before = Entries.Count;
        if (from is null)
            News.Clear();
        foreach (var stored in CloudSaveManager.Parse<List<string?>>(Key, saved) ?? [])
        {
            if (
                GameSaveManager.DecryptOrNothing(stored ?? "", Key) is not { Length: > 0 } text
                || CloudSaveManager.Parse<CloudEvent>(Key, text) is not { } record
            )
                continue;
            if (from is not null)
                News.Add(record);
            // An event completed on any computer is completed on all.
            if (!Entries.TryGetValue(record.ID, out var known) || record.Completed && !known.Completed)
                Entries[record.ID] = record;
        }
        return Entries.Count > before;
    }
}

/// <summary>The publisher's changes to events.</summary>
public sealed class EventAdjustments() : SavedRecords<Dictionary<int, string>>(SaveKeys.EventAdjustments)
{
    protected override string Text() => JsonSerializer.Serialize(Entries);

    protected override bool Add(string saved, IOtherComputer? from)
    {
        foreach (var (id, adjustment) in CloudSaveManager.Parse<Dictionary<int, string?>>(Key, saved) ?? [])
            if (adjustment is not null)
                Entries.TryAdd(id, adjustment);
        // The events report their own changes.
        return false;
    }
}
