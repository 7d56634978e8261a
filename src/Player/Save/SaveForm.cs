using System.Text.Encodings.Web;
using System.Text.Json;
using System.Text.Json.Nodes;
using Gridwise.Platform;

namespace Gridwise.Player.Save;

/// <summary>The save as documents in the player's account. Each part reads as its owner tells it, so that a help desk understands it; what that lacks, and when each value was written, stands beside it.</summary>
/// <param name="tell">Hears of entries that can't be read.</param>
internal sealed class SaveForm(Action<string> tell) : ISaveForm
{
    /// <summary>A later game may write what this one would misunderstand.</summary>
    private const int Latest = 1;

    private const string FormName = "Form", TimesName = "Written", KeptName = "Kept", Puzzles = "Puzzles/", Rest = "Installation";

    private static readonly JsonSerializerOptions Plain = new() { Encoder = JavaScriptEncoder.UnsafeRelaxedJsonEscaping };

    private static readonly Part[] Parts =
    [
        Part.Of("Wallet", SaveKeys.Balances, GameSaveManager.GetFSSaveData_Wallet, GameSaveManager.GotFSSaveData_Wallet),
        new("Settings", [SaveKeys.Ink, SaveKeys.Effects, SaveKeys.Music, SaveKeys.AdsThatSuit], static values => One("Settings", GameSaveManager.GetFSSaveData_Settings(values[0], values[1], values[2], values[3])), static (data, _) => GameSaveManager.GotFSSaveData_Settings(data["Settings"]!)),
        new("Stats", [SaveKeys.Statistics, SaveKeys.Experience], GetStatistics, GotStatistics),
        new("Events", [SaveKeys.Events], GetEvents, null) { Also = [SaveKeys.EventAdjustments] },
        Part.Of("Transactions", SaveKeys.Ledger, Transactions.GetFSSaveDataV2, Transactions.GotFSSaveDataV2) with { Also = [SaveKeys.LedgerOrigins, SaveKeys.Withdrawn] },
        new("BonusCards", [SaveKeys.Boosts, SaveKeys.Cards], static values => One("BonusCards", Rewards.GetFSSaveData(values[0], values[1])), static (data, _) => Rewards.GotFSData(data["BonusCards"]!)),
        Part.Of("Suggestions", SaveKeys.Suggestions, Tasks.GetFSSaveDataV2, Tasks.GotFSSaveDataV2),
        Part.Of("DailyAds", "GameSave.VideoAds.1", DailyAds.GetFSData, DailyAds.GotFSData),
        Part.Of("AskReview", "GameSave.AskForReview.1", AskRecord.GetFSData, AskRecord.GotFSData),
        Part.Of("AllowNotifications", "GameSave.AllowNotifications", AskRecord.GetFSData, AskRecord.GotFSData),
        Part.Of("AppHistory", "GameSave.AppHistory", AppHistory.GetFSData, AppHistory.GotFSData),
        new(Rest, [SaveKeys.LastRun, SaveKeys.Installation], static values => One(Rest, Installation.Describe(values[0], values[1])), null),
        .. SaveParts.All.Where(static part => part.Document is not null).Select(static part => Part.Of(part.Document!, part.Key, part.Tell, part.Understand)),
        .. Enum.GetValues<PuzzleType>().Select(PuzzleDataManager.getTableName).Where(static name => name != "unknown").Distinct()
            .Select(static name => new Part(Puzzles + name, [CloudPuzzleTable.KeyOf(name)], static values => CloudPuzzleTable.GetFSSaveData(values[0]), static (data, _) => [CloudPuzzleTable.GotFSSaveData(data)])),
    ];

    /// <summary>These documents only make sense together. If one of them can't be read, the computer's whole save is ignored.</summary>
    private static readonly string[] Purse = ["Wallet", "Transactions", "BonusCards", "Suggestions", Rest];

    private static readonly Dictionary<string, Part> ByName = Parts.ToDictionary(static part => part.Name), ByKey = Parts.SelectMany(static part => part.Keys.Concat(part.Also).Select(key => (key, part))).ToDictionary();

    /// <summary>For a save that is to take the place of another: a part that can't be read would be missing afterwards.</summary>
    public bool NeedsAll { get; init; }

    public string SectionOf(string key) => ByKey.GetValueOrDefault(key)?.Name ?? Rest;

    public bool IsVital(string section) => NeedsAll || Purse.Contains(section);

    public string Write(string section, IReadOnlyDictionary<string, TimedValue> values)
    {
        var data = Tell(section, values);
        var told = Understand(section, data);
        var kept = new JsonObject(values.Where(value => value.Value.Value != told.GetValueOrDefault(value.Key)).Select(static value => KeyValuePair.Create(value.Key, (JsonNode?)value.Value.Value)));
        data[FormName] = Latest;
        data[TimesName] = new JsonObject(values.Select(static value => KeyValuePair.Create(value.Key, (JsonNode?)value.Value.Time)));
        if (kept.Count > 0) data[KeptName] = kept;
        return data.ToJsonString(Plain);
    }

    public IReadOnlyDictionary<string, TimedValue>? Read(string section, string text)
    {
        // A damaged document is left out, and the others still count.
        return Try<IReadOnlyDictionary<string, TimedValue>>(() =>
        {
            if (JsonNode.Parse(text) is not JsonObject data || (int)data[FormName]! > Latest) return null;
            var (told, kept) = (Understand(section, data), data[KeptName]?.AsObject());
            return data[TimesName]!.AsObject().ToDictionary(static time => time.Key, time => new TimedValue(kept?.ContainsKey(time.Key) == true ? (string?)kept[time.Key] : told[time.Key], (long)time.Value!));
        });
    }

    /// <summary>The document as the part's owner describes it. It is empty if he can't, as with a damaged value, which is then stored as it is.</summary>
    private static JsonObject Tell(string section, IReadOnlyDictionary<string, TimedValue> values)
    {
        var part = ByName[section];
        return Try(() => part.Get([.. part.Keys.Select(key => values.GetValueOrDefault(key)?.Value!)])) is { } data ? JsonNode.Parse(data.ToJsonString(Plain))!.AsObject() : [];
    }

    /// <summary>The values that the part's owner can restore from its document.</summary>
    private Dictionary<string, string?> Understand(string section, JsonObject data) =>
        ByName.GetValueOrDefault(section) is { Got: { } read } part && Try(() => read(data, tell)) is { } values ? part.Keys.Zip(values).ToDictionary(static value => value.First, static value => (string?)value.Second) : [];

    private static T? Try<T>(Func<T?> work) where T : class
    {
        try
        {
            return work();
        }
        catch (Exception)
        {
            return null;
        }
    }

    private static JsonObject One(string name, JsonNode? data) => new() { [name] = data };

    private static JsonObject GetStatistics(string[] values)
    {
        var statistics = Statistics.FromSaveData(GameSaveManager.Decrypt(values[0]));
        var data = One("Stats", statistics.GetFSSaveData_Stats());
        // A newcomer has no points yet.
        if (values[1] is { } points) data["XP"] = statistics.GetFSSaveData_XP(GameSaveManager.Decrypt(points));
        return data;
    }

    private static string[] GotStatistics(JsonObject data, Action<string> tell) =>
        [GameSaveManager.Encrypt(Statistics.GotFSSaveData_Stats(data["Stats"]!, tell).GetSaveData()), data["XP"] is { } points ? GameSaveManager.Encrypt(Statistics.GotFSSaveData_XP(points, tell)) : null!];

    private static JsonObject GetEvents(string[] values)
    {
        var (events, completed) = EventRecords.GetFSSaveData_Events(values[0]);
        return new JsonObject { ["Events"] = events, ["EventsCompleted"] = completed };
    }

    /// <param name="Name">The document's, and in it that of the part.</param>
    /// <param name="Keys">The values it tells.</param>
    /// <param name="Got">Gives them back, and tells what it can't read; none for a part that only tells of them.</param>
    private sealed record Part(string Name, string[] Keys, Func<string[], JsonObject> Get, Func<JsonObject, Action<string>, string[]>? Got)
    {
        /// <summary>Other values that belong with them.</summary>
        public string[] Also { get; init; } = [];

        public static Part Of(string name, string key, Func<string, JsonNode> get, Func<JsonNode, string> got) => new(name, [key], values => One(name, get(values[0])), (data, _) => [got(data[name]!)]);
    }
}
