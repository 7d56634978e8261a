using System.Text.Json;
using ImGuiNET;

namespace Gridwise.AppFrame;

/// <summary>Named values that set how the game behaves. Each has a default of ours; a hosted configuration may replace it.</summary>
/// <param name="defaults">What each value is until somebody says otherwise; its kind stays.</param>
public sealed class GameConfigData(IReadOnlyDictionary<string, object> defaults)
{
    /// <summary>Amounts lie between nothing and this: a purse that holds some of them still can be counted.</summary>
    private const int LargestAmount = 1_000_000;

    private static readonly WorldLocal<GameConfigData> Live = new(() => new GameConfigData(NamedValues.Defaults));

    private readonly Dictionary<string, object> values = new(defaults);
    private readonly Dictionary<string, Action> changed = [];

    public static GameConfigData Instance => Live.Value;

    public static int GetInt(string key, int otherwise) => Instance.Get<int>(key, otherwise);

    public string? GetString(string key) => values.GetValueOrDefault(key) as string;

    public string? GetJson(string key) => GetString(key);

    public byte[]? GetBinary(string key) => values.GetValueOrDefault(key) as byte[];

    /// <summary>A number, a flag, a text, or a list of them.</summary>
    public T Get<T>(string key, T otherwise) => values.GetValueOrDefault(key) is T value ? value : otherwise;

    /// <summary>Has a value's user told when it changes; false if there is no such value. Each has one who is told, the latest.</summary>
    public bool RegisterHandler<T>(string key, Action<string, T> handler)
    {
        if (values.GetValueOrDefault(key) is not T) return false;
        changed[key] = () => handler(key, (T)values[key]);
        return true;
    }

    /// <summary>Takes over what the hosted configuration says. Bytes come from a remote service alone.</summary>
    public void UpdateFromAWSConfig()
    {
        if (AWSConfig.CurrentConfig is not { } hosted) return;
        foreach (var (key, entry) in hosted)
            if (GetBinary(key) is null) Set(key, entry);
    }

    /// <summary>All values as they are now, for a remote service that wants to know them.</summary>
    public void PopulateDictionary(IDictionary<string, object> dataDictionary)
    {
        foreach (var (key, value) in values)
            if (value is byte[] or not Array) dataDictionary.Add(key, value);
    }

    /// <summary>Gives a value what another place says of it. One of the wrong kind, or with an amount that nobody could have or pay, leaves the old one.</summary>
    public void Set(string key, JsonElement entry)
    {
        if (!values.TryGetValue(key, out var current))
        {
            if (!AWSConfig.OwnNames.Contains(key)) World.Current.Log.WarnOnce($"This game knows no hosted value {key}.");
            return;
        }
        if (!HasSoundAmounts(entry) || Convert(entry, current.GetType()) is not { } replacement)
        {
            World.Current.Log.Warn($"The hosted value {key} makes no sense and is left out.");
            return;
        }
        if (replacement is not byte[] && JsonSerializer.Serialize(replacement) == JsonSerializer.Serialize(current)) return;
        values[key] = replacement;
        if (changed.TryGetValue(key, out var tell)) World.Current.Guard(key, tell);
    }

    /// <summary>All values, each to be written over for as long as the game runs.</summary>
    public void DrawDeveloperPage()
    {
        foreach (var (key, value) in values.ToArray())
        {
            var text = CP.ObjectToJson(value, false);
            CP.Text(key);
            ImGui.SetNextItemWidth(-1);
            if (ImGui.InputText($"##{key}", ref text, 1000, ImGuiInputTextFlags.EnterReturnsTrue) && Parse(text) is { } entry) Set(key, entry);
        }
    }

    /// <summary>What a kind of puzzle costs, from a text with a price for each kind.</summary>
    public static bool GetCurrencyPuzzleType(string? json, PuzzleType pt, out int? coins, out int? tokens)
    {
        (coins, tokens) = (null, null);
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

    /// <summary>Looks at every number, also at those in the text of a price.</summary>
    private static bool HasSoundAmounts(JsonElement entry) => entry.ValueKind switch
    {
        JsonValueKind.Number => entry.GetDouble() is >= 0 and <= LargestAmount,
        JsonValueKind.Array => entry.EnumerateArray().All(HasSoundAmounts),
        JsonValueKind.Object => entry.EnumerateObject().All(static member => HasSoundAmounts(member.Value)),
        JsonValueKind.String => Parse(entry.GetString()) is not { ValueKind: JsonValueKind.Object } price || HasSoundAmounts(price),
        _ => true,
    };

    /// <summary>Prices are texts that hold an object; a hosted one may as well be the object itself.</summary>
    private static object? Convert(JsonElement entry, Type kind)
    {
        if (kind == typeof(string) && entry.ValueKind is JsonValueKind.Object or JsonValueKind.Array) return entry.GetRawText();
        try
        {
            return entry.Deserialize(kind);
        }
        catch (JsonException)
        {
            return null;
        }
    }

    private static JsonElement? Parse(string? json)
    {
        if (string.IsNullOrEmpty(json)) return null;
        try
        {
            return JsonSerializer.Deserialize<JsonElement>(json);
        }
        catch (JsonException)
        {
            return null;
        }
    }

    private static bool ReadPrice(JsonElement prices, string member, ref int? coins, ref int? tokens)
    {
        if (prices.ValueKind != JsonValueKind.Object) return false;
        foreach (var entry in prices.EnumerateObject())
        {
            if (!entry.Name.Equals(member, StringComparison.OrdinalIgnoreCase) || entry.Value.ValueKind != JsonValueKind.Object) continue;
            coins = Amount(entry.Value, "coins");
            tokens = Amount(entry.Value, "tokens");
            return true;
        }
        return false;
    }

    private static int? Amount(JsonElement price, string currency) =>
        price.TryGetProperty(currency, out var amount) && amount.ValueKind == JsonValueKind.Number && amount.TryGetInt32(out var number) ? number : null;
}
