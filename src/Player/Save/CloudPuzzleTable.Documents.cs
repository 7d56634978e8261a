using System.Globalization;
using System.Text.Encodings.Web;
using System.Text.Json;
using System.Text.Json.Nodes;

namespace Gridwise.Player.Save;

/// <summary>Converts the save records of one kind of puzzle to JSON for the player's account: when each puzzle was rewarded,
/// and the unfinished boards.</summary>
public sealed partial class CloudPuzzleTable
{
    private const string DateForm = "yyyy-MM-dd'T'HH:mm:ss.FFFFFFFK";

    /// <summary>Ends a record whose board is stored separately, with the unfinished ones.</summary>
    private const char ToldThere = '+';

    private static readonly JsonSerializerOptions Plain = new() { Encoder = JavaScriptEncoder.UnsafeRelaxedJsonEscaping };

    /// <param name="stored">The table as stored in the save.</param>
    public static JsonObject GetFSSaveData(string stored)
    {
        // Keep the records, too, as the readable parts don't include the difficulty, the time played and what was paid for.
        JsonObject awarded = [];
        JsonObject inProgress = [];
        JsonObject records = [];
        JsonObject notes = [];
        foreach (var (number, record) in JsonSerializer.Deserialize<Dictionary<int, string>>(stored)!)
        {
            var id = number.ToString(CultureInfo.InvariantCulture);
            records[id] = record;
            if (!Decode(record, out var isAwarded, out var completed, out _, out var save))
                continue;
            var time = DateTime.FromFileTime(GetSaveTime(record)).ToString(DateForm, CultureInfo.InvariantCulture);
            if (isAwarded)
                awarded[id] = time;
            if (isAwarded && save is null)
                continue;
            inProgress[id] = new JsonObject
            {
                ["LastModified"] = time,
                ["Difficulty"] = completed,
                ["Save"] = save is { Length: > 0 } ? Convert.ToBase64String(save) : null,
            };
            if (save is null || !Open(record, out _, out var behind))
                continue;
            if (!behind.AsSpan().ContainsAnyExcept((byte)0))
                behind = [];
            if (record != record[..HeaderLength] + Seal(save, behind))
                continue;
            records[id] = record[..HeaderLength] + ToldThere;
            if (behind.Length > 0)
                notes[id] = Convert.ToBase64String(behind);
        }
        return new JsonObject
        {
            ["Awarded"] = awarded.ToJsonString(Plain),
            ["InProgress"] = inProgress.ToJsonString(Plain),
            ["Records"] = records,
            ["Notes"] = notes,
        };
    }

    public static string GotFSSaveData(JsonObject data)
    {
        var inProgress = JsonNode.Parse((string)data["InProgress"]!)!;
        return JsonSerializer.Serialize(
            data["Records"]!
                .AsObject()
                .ToDictionary(static entry => int.Parse(entry.Key, CultureInfo.InvariantCulture), entry => Whole(entry.Key, (string)entry.Value!))
        );

        string Whole(string id, string record) =>
            record.Length == HeaderLength + 1 ? record[..HeaderLength] + Seal(Bytes(inProgress[id]!["Save"]), Bytes(data["Notes"]![id])) : record;

        static byte[] Bytes(JsonNode? text) => text is null ? [] : Convert.FromBase64String((string)text!);
    }
}
