using System.Globalization;
using System.Text.Json;
using System.Text.Json.Nodes;
using Gridwise.Platform;

namespace Gridwise.Player.Save;

/// <summary>The notices that the player has received, and whether they were read or deleted.</summary>
public sealed class NoticeStates() : SavedRecords<Dictionary<int, NoticeRecord.Status>>(SaveKeys.Notices)
{
    internal override string Document => "Notices";

    internal override JsonNode ToDocument(string saved) =>
        new JsonObject(
            JsonSerializer
                .Deserialize<List<string>>(saved)!
                .Select(static entry => entry.Split("||", 4))
                .Select(static entry =>
                    KeyValuePair.Create(
                        entry[0],
                        (JsonNode?)
                            new JsonObject
                            {
                                ["State"] = int.Parse(entry[1], CultureInfo.InvariantCulture),
                                ["Config"] = entry[3],
                                ["Created"] = IssueTimes.Time(entry[2])!.Value,
                            }
                    )
                )
        );

    internal override string FromDocument(JsonNode told) =>
        JsonSerializer.Serialize(
            told.AsObject()
                .Select(static entry =>
                    $"{entry.Key}||{(int)entry.Value!["State"]!}||{IssueTimes.Write((DateTime)entry.Value["Created"]!)}||{(string)entry.Value["Config"]!}"
                )
        );

    protected override string Text() =>
        JsonSerializer.Serialize(
            Entries.Select(static entry =>
                $"{entry.Key}||{(int)entry.Value.CurrentState}||{IssueTimes.Write(entry.Value.CreatedTime)}||{entry.Value.GetConfigJson()}"
            )
        );

    protected override bool Add(string saved, IOtherComputer? from)
    {
        var before = Entries.Count;
        foreach (var entry in CloudSaveManager.Parse<List<string?>>(Key, saved) ?? [])
        {
            if (
                entry?.Split("||", 4) is not [var code, var state, var created, var config]
                || !int.TryParse(code, out var id)
                || !int.TryParse(state, out var number)
                || IssueTimes.Time(created) is not { } time
            )
                continue;
            // A notice that was read or deleted on any computer stays so.
            if (number <= (int)GameSaveManager.GetNoticeState(id))
                continue;
            var status = new NoticeRecord.Status { CurrentState = (NoticeRecord.Status.State)number, CreatedTime = time };
            status.SetConfigJson(config);
            // Earlier versions saved notices for testers, too.
            if (status.IsTest)
                continue;
            if (status.HasExpired())
            {
                status.MarkAsDeleted();
                Changed(soon: false);
            }
            Entries[id] = status;
        }
        return Entries.Count > before;
    }
}
