/*
 * Converts single stored values to JSON nodes and back: the methods starting with Get read a
 * stored string into a node, and those starting with Got rebuild the string from such a node. Each
 * pair must agree on property names, separators and field order. Balances, actions and events are
 * decrypted on the way out, while events have no way back here. Malformed input throws instead of
 * yielding a default.
 */
using System.Globalization;
using System.Text.Json;
using System.Text.Json.Nodes;

namespace Gridwise.Save;

/// <summary>Purse, options and small records as they read in the player's account. These work on stored values alone, on any thread.</summary>
public sealed partial class GameSaveManager
{
    internal static JsonObject GetFSSaveData_Wallet(string balances)
    {
        var (coins, tokens) = (0, 0);
        // Tokens come before coins here and in buildCurrencyString; both are int, so a swap would
        // compile and exchange the balances.
        ReadBalances(Decrypt(balances), ref tokens, ref coins);
        // Readers of old expect a third number.
        return new JsonObject { ["Coins"] = coins, ["Tokens"] = tokens, ["Reserved"] = 0 };
    }

    internal static string GotFSSaveData_Wallet(JsonNode data) => buildCurrencyString((int)data["Tokens"]!, (int)data["Coins"]!);

    /// <summary>
    /// The property names, odd spellings included, are the ones GotFSSaveData_Settings looks up, so
    /// both change together. TargettedAds is written as false and not read back.
    /// </summary>
    internal static JsonObject GetFSSaveData_Settings(string ink, string effects, string music) => new()
    {
        ["InkColor"] = int.Parse(ink, CultureInfo.InvariantCulture),
        ["SfxVolumne"] = double.Parse(effects, CultureInfo.InvariantCulture),
        ["MusicVolume"] = double.Parse(music, CultureInfo.InvariantCulture),
        ["TargettedAds"] = false,
    };

    internal static string[] GotFSSaveData_Settings(JsonNode data) => [Text((int)data["InkColor"]!), Text((double)data["SfxVolumne"]!), Text((double)data["MusicVolume"]!)];

    internal static JsonArray GetFSSaveData_Actions(string stored) => [.. Texts(stored).Select(static action => (JsonNode)Decrypt(action))];

    internal static string GotFSSaveData_Actions(JsonNode data) => JsonSerializer.Serialize(data.AsArray().Select(static action => Encrypt((string)action!)));

    internal static JsonObject GetFSSaveData_IssuesAccessed(string stored) =>
        new(Texts(stored).Select(static entry => entry.Split(';')).Select(static entry => KeyValuePair.Create(entry[0], (JsonNode?)Date(entry[1]))));

    internal static string GotFSSaveData_IssuesAccessed(JsonNode data) => JsonSerializer.Serialize(data.AsObject().Select(static entry => $"{entry.Key};{Date(entry.Value)}"));

    /// <summary>
    /// A stored notice reads key, state, time, config. The limit of 4 leaves later separators in
    /// the config: "a||1||time||x||y" gives the config "x||y".
    /// </summary>
    internal static JsonObject GetFSSaveData_Notices(string stored) =>
        new(Texts(stored).Select(static entry => entry.Split("||", 4)).Select(static entry => KeyValuePair.Create(entry[0], (JsonNode?)new JsonObject
        {
            ["State"] = int.Parse(entry[1], CultureInfo.InvariantCulture),
            ["Config"] = entry[3],
            ["Created"] = Date(entry[2]),
        })));

    internal static string GotFSSaveData_Notices(JsonNode data) =>
        JsonSerializer.Serialize(data.AsObject().Select(static entry => $"{entry.Key}||{(int)entry.Value!["State"]!}||{Date(entry.Value["Created"])}||{(string)entry.Value["Config"]!}"));

    /// <summary>What is won is a number here; the save knows more of it.</summary>
    internal static (JsonObject Events, JsonArray Completed) GetFSSaveData_Events(string stored)
    {
        var records = Texts(stored).ConvertAll(static record => JsonSerializer.Deserialize<CloudEvent>(Decrypt(record))!);
        // Events under way keep their times and progress under their ID; completed ones are
        // reduced to the bare ID in the second result.
        return (new JsonObject(records.Where(static record => !record.Completed).Select(static record =>
        {
            var (start, end, _) = record.Get();
            return KeyValuePair.Create(Text(record.ID), (JsonNode?)new JsonObject { ["Started"] = start, ["End"] = end, ["Progress"] = record.Data });
        })), [.. records.Where(static record => record.Completed).Select(static record => (JsonNode)record.ID)]);
    }

    /// <summary>
    /// A list without entries has to be stored as "[]", because empty text is not JSON and throws.
    /// </summary>
    private static List<string> Texts(string stored) => JsonSerializer.Deserialize<List<string>>(stored)!;

    private static JsonNode Date(string time) => DateTime.ParseExact(time, TimePattern, DateCI);

    private static string Date(JsonNode? time) => ((DateTime)time!).ToString(TimePattern, DateCI);

    private static string Text(int number) => number.ToString(CultureInfo.InvariantCulture);

    /// <summary>
    /// "R" lets the number parse back to the same double, and the invariant culture writes 0.5 with
    /// a point on every computer.
    /// </summary>
    private static string Text(double number) => number.ToString("R", CultureInfo.InvariantCulture);
}
