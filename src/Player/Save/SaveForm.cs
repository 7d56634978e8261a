using System.Text.Encodings.Web;
using System.Text.Json;
using System.Text.Json.Nodes;
using Gridwise.Platform;

namespace Gridwise.Player.Save;

/// <summary>Converts the save to documents in the player's account. Each part is readable JSON, so that the help desk understands it.
/// Values that can't be restored exactly from that are stored with it, and so are the write times.</summary>
/// <param name="tell">Called for entries that can't be read.</param>
internal sealed class SaveForm(Action<string> tell) : ISaveForm
{
    /// <summary>The format's version. Documents of a later version are ignored, as they could be misunderstood.</summary>
    private const int Latest = 1;

    private const string FormName = "Form";
    private const string TimesName = "Written";
    private const string KeptName = "Kept";
    private const string Puzzles = "Puzzles/";
    private const string Rest = "Installation";
    private const string Runs = "Runs";

    private static readonly JsonSerializerOptions Plain = new() { Encoder = JavaScriptEncoder.UnsafeRelaxedJsonEscaping };

    private static readonly Part[] Parts =
    [
        Part.Of("Wallet", SaveKeys.Balances, GameSaveManager.GetFSSaveData_Wallet, GameSaveManager.GotFSSaveData_Wallet),
        new(
            "Settings",
            [SaveKeys.Ink, SaveKeys.Effects, SaveKeys.Music, SaveKeys.AdsThatSuit],
            static values => One("Settings", GameSaveManager.GetFSSaveData_Settings(values[0], values[1], values[2], values[3])),
            static (data, _) => GameSaveManager.GotFSSaveData_Settings(data["Settings"]!)
        ),
        new("Stats", [SaveKeys.Statistics, SaveKeys.Experience], GetStatistics, GotStatistics),
        new("Events", [SaveKeys.Events], GetEvents, null) { Also = [SaveKeys.EventAdjustments] },
        Part.Of("Transactions", SaveKeys.Ledger, Transactions.GetFSSaveDataV2, Transactions.GotFSSaveDataV2) with
        {
            Also = [SaveKeys.LedgerOrigins, SaveKeys.Withdrawn],
        },
        new(
            "BonusCards",
            [SaveKeys.Boosts, SaveKeys.Cards],
            static values => One("BonusCards", Rewards.GetFSSaveData(values[0], values[1])),
            static (data, _) => Rewards.GotFSData(data["BonusCards"]!)
        ),
        Part.Of("Suggestions", SaveKeys.Suggestions, Tasks.GetFSSaveDataV2, Tasks.GotFSSaveDataV2),
        Part.Of("DailyAds", "GameSave.VideoAds.1", DailyAds.GetFSData, DailyAds.GotFSData),
        Part.Of("AskReview", "GameSave.AskForReview.1", AskRecord.GetFSData, AskRecord.GotFSData),
        Part.Of("AllowNotifications", "GameSave.AllowNotifications", AskRecord.GetFSData, AskRecord.GotFSData),
        Part.Of("AppHistory", "GameSave.AppHistory", AppHistory.GetFSData, AppHistory.GotFSData),
        // This can be long, but only changes when the game starts.
        new(Runs, [], static _ => [], null) { Also = [SharedValues.RunsKey] },
        new(Rest, [SaveKeys.LastRun, SaveKeys.Installation], static values => One(Rest, Installation.Describe(values[0], values[1])), null),
        .. SaveParts
            .All.Where(static part => part.Document is not null)
            .Select(static part => Part.Of(part.Document!, part.Key, part.ToDocument, part.FromDocument)),
        .. Enum.GetValues<PuzzleType>()
            .Select(PuzzleDataManager.getTableName)
            .Where(static name => name != "unknown")
            .Distinct()
            .Select(static name => new Part(
                Puzzles + name,
                [CloudPuzzleTable.KeyOf(name)],
                static values => CloudPuzzleTable.GetFSSaveData(values[0]),
                static (data, _) => [CloudPuzzleTable.GotFSSaveData(data)]
            )),
    ];

    /// <summary>These documents only make sense together. If one of them can't be read, the computer's whole save is ignored.</summary>
    private static readonly string[] Purse = ["Wallet", "Transactions", "BonusCards", "Suggestions", Rest, Runs];

    private static readonly Dictionary<string, Part> ByName = Parts.ToDictionary(static part => part.Name);
    private static readonly Dictionary<string, Part> ByKey = Parts
        .SelectMany(static part => part.Keys.Concat(part.Also).Select(key => (key, part)))
        .ToDictionary();

    /// <summary>Whether all parts have to be readable. Set it for a save that replaces another, as an unreadable part would be lost.</summary>
    public bool NeedsAll { get; init; }

    public string SectionOf(string key) => ByKey.GetValueOrDefault(key)?.Name ?? Rest;

    public bool IsVital(string section) => NeedsAll || Purse.Contains(section);

    public string Write(string section, IReadOnlyDictionary<string, TimedValue> values)
    {
        var data = ToJson(section, values);
        var told = FromJson(section, data);
        var kept = new JsonObject(
            values
                .Where(value => value.Value.Value != told.GetValueOrDefault(value.Key))
                .Select(static value => KeyValuePair.Create(value.Key, (JsonNode?)value.Value.Value))
        );
        data[FormName] = Latest;
        data[TimesName] = new JsonObject(values.Select(static value => KeyValuePair.Create(value.Key, (JsonNode?)value.Value.Time)));
        if (kept.Count > 0)
            data[KeptName] = kept;
        return data.ToJsonString(Plain);
    }

    public IReadOnlyDictionary<string, TimedValue>? Read(string section, string text)
    {
        // A damaged document is ignored, and the others still count.
        return Try<IReadOnlyDictionary<string, TimedValue>>(section, () =>
        {
            if (JsonNode.Parse(text) is not JsonObject data || (int)data[FormName]! > Latest)
                return null;
            var (told, kept) = (FromJson(section, data), data[KeptName]?.AsObject());
            return data[TimesName]!
                .AsObject()
                .ToDictionary(
                    static time => time.Key,
                    time => new TimedValue(kept?.ContainsKey(time.Key) == true ? (string?)kept[time.Key] : told[time.Key], (long)time.Value!)
                );
        });
    }

    /// <summary>The readable JSON of a section. It is empty if that fails, for example for a damaged value, which is then stored as it is.</summary>
    private JsonObject ToJson(string section, IReadOnlyDictionary<string, TimedValue> values)
    {
        var part = ByName[section];
        return Try(section, () => part.Get([.. part.Keys.Select(key => values.GetValueOrDefault(key)?.Value!)])) is { } data
            ? JsonNode.Parse(data.ToJsonString(Plain))!.AsObject()
            : [];
    }

    /// <summary>The values that can be restored from the readable JSON.</summary>
    private Dictionary<string, string?> FromJson(string section, JsonObject data) =>
        ByName.GetValueOrDefault(section) is { Got: { } read } part && Try(section, () => read(data, tell)) is { } values
            ? part.Keys.Zip(values).ToDictionary(static value => value.First, static value => (string?)value.Second)
            : [];

    private T? Try<T>(string section, Func<T?> work)
        where T : class
    {
        try
        {
            return work();
        }
        catch (Exception problem)
        {
            tell($"Something in the section {section} of a save can't be read. {problem.Message}");
            return null;
        }
    }

    private static JsonObject One(string name, JsonNode? data) => new() { [name] = data };

    private static JsonObject GetStatistics(string[] values)
    {
        var statistics = Statistics.FromSaveData(GameSaveManager.Decrypt(values[0]));
        var data = One("Stats", statistics.GetFSSaveData_Stats());
        // A new player has no points yet.
        if (values[1] is { } points)
            data["XP"] = statistics.GetFSSaveData_XP(GameSaveManager.Decrypt(points));
        return data;
    }

    private static string[] GotStatistics(JsonObject data, Action<string> tell) =>
        [
            GameSaveManager.Encrypt(Statistics.GotFSSaveData_Stats(data["Stats"]!, tell).GetSaveData()),
            data["XP"] is { } points ? GameSaveManager.Encrypt(Statistics.GotFSSaveData_XP(points, tell)) : null!,
        ];

    private static JsonObject GetEvents(string[] values)
    {
        // The publisher can change an event before the player has taken part in any.
        if (values[0] is null)
            return [];
        var (events, completed) = EventRecords.GetFSSaveData_Events(values[0]);
        return new JsonObject { ["Events"] = events, ["EventsCompleted"] = completed };
    }

    /// <param name="Name">The name of the document, and of the member with the data.</param>
    /// <param name="Keys">The values that the document describes.</param>
    /// <param name="Got">Restores the values, and reports entries that it can't read; null if the document can't be converted back.</param>
    private sealed record Part(string Name, string[] Keys, Func<string[], JsonObject> Get, Func<JsonObject, Action<string>, string[]>? Got)
    {
        /// <summary>Other values that are stored in the same document.</summary>
        public string[] Also { get; init; } = [];

        public static Part Of(string name, string key, Func<string, JsonNode> get, Func<JsonNode, string> got) =>
            new(name, [key], values => One(name, get(values[0])), (data, _) => [got(data[name]!)]);
    }
}
