/*
 * Keeps the game's named values, which begin as the defaults and are replaced when
 * UpdateFromAWSConfig finds a usable hosted value under the same key. The getters read them by
 * type and give null where the type doesn't fit. The static price methods stand apart from this
 * store: they parse the text they are given and read coins and tokens from it.
 */
using System.Text.Json;

namespace Gridwise.AppFrame;

/// <summary>Named values that set how the game behaves. Each has a default of ours; a hosted configuration may replace it.</summary>
public sealed class GameConfigData
{
    private static readonly WorldLocal<GameConfigData> Live = new(() => new GameConfigData());

    /// <summary>
    /// A copy of the defaults, so that replacing a value leaves the shared dictionary as it was.
    /// </summary>
    private readonly Dictionary<string, object> values = new(NamedValues.Defaults);

    public static GameConfigData Instance => Live.Value;

    /// <summary>
    /// The fallback covers a missing key as well as a value that is no int.
    /// </summary>
    public static int GetInt(string key, int otherwise) => Instance.GetInt(key) ?? otherwise;

    public int? GetInt(string key) => values.GetValueOrDefault(key) as int?;

    public string? GetString(string key) => values.GetValueOrDefault(key) as string;

    public string? GetJson(string key) => GetString(key);

    /// <summary>Takes over what the hosted configuration says. A value of the wrong kind, or too large, leaves the old one.</summary>
    public void UpdateFromAWSConfig()
    {
        if (AWSConfig.CurrentConfig is not { } hosted) return;
        // Goes by the game's own keys, so hosted names without a default are ignored. The array is
        // a snapshot, which lets the loop write to the dictionary it came from.
        foreach (var (key, current) in values.ToArray())
        {
            if (!hosted.TryGetValue(key, out var entry)) continue;
            if (Convert(entry, current) is not { } replacement)
            {
                World.Current.Log.Warn($"The hosted value {key} makes no sense and is left out.");
                continue;
            }
            values[key] = replacement;
        }
    }

    /// <summary>What a kind of puzzle costs, from a text with a price for each kind.</summary>
    public static bool GetCurrencyPuzzleType(string? json, PuzzleType pt, out int? coins, out int? tokens)
    {
        (coins, tokens) = (null, null);
        // Tries the kind's own price first, then "crossword" for the three kinds named here, and
        // last "unspecified". If OneClue has no entry of its own, {"crossword":{"coins":5}} gives
        // it 5 coins and null tokens. A failed try leaves both amounts null for the next.
        return Parse(json) is { } prices && (ReadPrice(prices, Kinds.Find(pt)?.PriceName ?? "unspecified", ref coins, ref tokens)
            || (pt is PuzzleType.Crossword_Challenger or PuzzleType.Crossword_Diamond or PuzzleType.OneClue && ReadPrice(prices, "crossword", ref coins, ref tokens))
            || ReadPrice(prices, "unspecified", ref coins, ref tokens));
    }

    /// <summary>A price that is the same for every kind.</summary>
    public static bool GetCurrency(string? json, out int? coins, out int? tokens)
    {
        (coins, tokens) = (null, null);
        return Parse(json) is { } price && ReadPrice(price, "none", ref coins, ref tokens);
    }

    /// <summary>
    /// The current value decides which kind is accepted. An int takes only a whole number that fits
    /// 32 bits, so 3.5 and 3000000000 give null. A text also takes an object or array, kept as its
    /// raw JSON, which the price methods can parse later.
    /// </summary>
    private static object? Convert(JsonElement entry, object current) => (current, entry.ValueKind) switch
    {
        (int, JsonValueKind.Number) => entry.TryGetInt32(out var number) ? number : null,
        (string, JsonValueKind.String) => entry.GetString(),
        (string, JsonValueKind.Object or JsonValueKind.Array) => entry.GetRawText(),
        _ => null,
    };

    private static JsonElement? Parse(string? json)
    {
        if (string.IsNullOrEmpty(json)) return null;
        try
        {
            using var document = JsonDocument.Parse(json);
            // Only an object is let through, because EnumerateObject in ReadPrice throws on other
            // kinds. The clone is needed as the document is disposed on return, and its elements
            // can't be read after that.
            return document.RootElement.ValueKind == JsonValueKind.Object ? document.RootElement.Clone() : null;
        }
        catch (JsonException)
        {
            return null;
        }
    }

    private static bool ReadPrice(JsonElement prices, string member, ref int? coins, ref int? tokens)
    {
        foreach (var entry in prices.EnumerateObject())
        {
            // Names match regardless of case. A match that holds no object is skipped, and the
            // search goes on.
            if (!entry.Name.Equals(member, StringComparison.OrdinalIgnoreCase) || entry.Value.ValueKind != JsonValueKind.Object) continue;
            coins = Amount(entry.Value, "coins");
            tokens = Amount(entry.Value, "tokens");
            // Finding the entry is enough for true, even if neither amount could be read.
            return true;
        }
        return false;
    }

    /// <summary>
    /// A currency that is missing, written as text or not a whole 32-bit number gives null, which
    /// stays distinct from a price of 0. Unlike the entry's name, the currency must match in case.
    /// </summary>
    private static int? Amount(JsonElement price, string currency) =>
        price.TryGetProperty(currency, out var amount) && amount.ValueKind == JsonValueKind.Number && amount.TryGetInt32(out var number) ? number : null;
}
