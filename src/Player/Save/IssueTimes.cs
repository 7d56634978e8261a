using System.Globalization;
using System.Text.Json;
using System.Text.Json.Nodes;
using Gridwise.Platform;

namespace Gridwise.Player.Save;

/// <summary>When the player last opened each issue.</summary>
public sealed class IssueTimes() : SavedRecords<Dictionary<int, DateTime>>(SaveKeys.IssuesAccessed)
{
    private const string Pattern = "yyyyMMddHHmmss";

    internal override string Document => "IssuesAccessed";

    internal static string Write(DateTime time) => time.ToString(Pattern, CultureInfo.InvariantCulture);

    internal static DateTime? Time(string text) =>
        DateTime.TryParseExact(text, Pattern, CultureInfo.InvariantCulture, DateTimeStyles.None, out var time) ? time : null;

    /// <summary>
    /// Unlike Add, this doesn't skip malformed entries: a missing semicolon or an unreadable time
    /// throws.
    /// </summary>
    internal override JsonNode ToDocument(string saved) =>
        new JsonObject(
            JsonSerializer
                .Deserialize<List<string>>(saved)!
                .Select(static entry => entry.Split(';'))
                .Select(static entry => KeyValuePair.Create(entry[0], (JsonNode?)Time(entry[1])!.Value))
        );

    internal override string FromDocument(JsonNode told) =>
        JsonSerializer.Serialize(told.AsObject().Select(static entry => $"{entry.Key};{Write((DateTime)entry.Value!)}"));

    protected override string Text() => JsonSerializer.Serialize(Entries.Select(static entry => $"{entry.Key};{Write(entry.Value)}"));

    /// <summary>
    /// Malformed entries are skipped, and an issue not yet in Entries counts as opened at
    /// DateTime.MinValue. The result tells only whether issues were added; a later time for a known
    /// issue is stored but gives false.
    /// </summary>
    protected override bool Add(string saved, IOtherComputer? from)
    {
        var before = Entries.Count;
        foreach (var entry in CloudSaveManager.Parse<List<string?>>(Key, saved) ?? [])
            if (
                entry?.Split(';') is [var id, var time]
                && int.TryParse(id, out var issue)
                && Time(time) is { } opened
                && opened > Entries.GetValueOrDefault(issue)
            )
                Entries[issue] = opened;
        return Entries.Count > before;
    }
}
