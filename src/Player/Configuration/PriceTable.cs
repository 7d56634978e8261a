using System.Text.Json;
using System.Text.Json.Serialization;

namespace Gridwise.Player.Configuration;

/// <summary>Prices or rewards by kind of puzzle, as a publisher writes them: {"sudoku":{"coins":30},"unspecified":{"tokens":4}}.
/// "unspecified" is for all other kinds, "none" for prices that don't depend on the kind.</summary>
[JsonConverter(typeof(Form))]
public sealed class PriceTable
{
    public const string NoKind = "none";
    public const string OtherKinds = "unspecified";

    private const string CoinsName = "coins";
    private const string TokensName = "tokens";

    private readonly Dictionary<string, Price> prices = new(StringComparer.OrdinalIgnoreCase);

    private PriceTable() { }

    public static PriceTable Empty { get; } = new();

    public bool MakesSense => prices.Values.All(static price => Settings.IsAmount(price.Coins ?? 0) && Settings.IsAmount(price.Tokens ?? 0));

    /// <summary>An error message about the first unknown name in the table; null if all are known.</summary>
    public string? Unknown { get; private set; }

    /// <summary>Whether any price depends on the kind.</summary>
    public bool HasKinds => prices.Keys.Any(static who => !who.Equals(NoKind, StringComparison.OrdinalIgnoreCase));

    /// <summary>The highest price in tokens.</summary>
    public int Highest => prices.Values.Select(static price => price.Tokens ?? 0).DefaultIfEmpty().Max();

    public static PriceTable Of(string who, int tokens)
    {
        var table = new PriceTable();
        table.prices.Add(who, new(null, tokens));
        return table;
    }

    /// <summary>Null if the text isn't a valid price table.</summary>
    public static PriceTable? Parse(string? json)
    {
        try
        {
            return string.IsNullOrEmpty(json) ? null : JsonSerializer.Deserialize<PriceTable>(json);
        }
        catch (Exception exception) when (exception is JsonException or InvalidOperationException or FormatException)
        {
            return null;
        }
    }

    public Price? Find(string who) => prices.TryGetValue(who, out var price) ? price : null;

    public Price? Find(PuzzleType kind) =>
        Find(Kinds.Find(kind)?.PriceName ?? OtherKinds)
        ?? (kind is PuzzleType.Crossword_Challenger or PuzzleType.Crossword_Diamond or PuzzleType.OneClue ? Find("crossword") : null)
        ?? Find(OtherKinds);

    /// <summary>An amount that isn't given is null, and the caller decides.</summary>
    public readonly record struct Price(int? Coins, int? Tokens);

    private sealed class Form : JsonConverter<PriceTable>
    {
        /// <summary>If a kind is listed twice, the first price wins. Unknown entries are ignored.</summary>
        public override PriceTable Read(ref Utf8JsonReader reader, Type type, JsonSerializerOptions options)
        {
            var table = new PriceTable();
            foreach (var entry in JsonElement.ParseValue(ref reader).EnumerateObject())
            {
                if (!IsKind(entry.Name))
                    table.Unknown ??= $"There is no kind of puzzle \"{entry.Name}\".";
                if (entry.Value.ValueKind != JsonValueKind.Object)
                    continue;
                foreach (var amount in entry.Value.EnumerateObject())
                    if (amount.Name.ToLowerInvariant() is not (CoinsName or TokensName))
                        table.Unknown ??= $"A price has {CoinsName} and {TokensName}, and no \"{amount.Name}\".";
                table.prices.TryAdd(entry.Name, new(Amount(entry.Value, CoinsName), Amount(entry.Value, TokensName)));
            }
            return table;
        }

        private static bool IsKind(string name) =>
            name.ToLowerInvariant() is NoKind or OtherKinds || Kinds.All.Any(kind => name.Equals(kind.PriceName, StringComparison.OrdinalIgnoreCase));

        public override void Write(Utf8JsonWriter writer, PriceTable table, JsonSerializerOptions options)
        {
            writer.WriteStartObject();
            foreach (var (who, price) in table.prices)
            {
                writer.WriteStartObject(who);
                if (price.Coins is { } coins)
                    writer.WriteNumber(CoinsName, coins);
                if (price.Tokens is { } tokens)
                    writer.WriteNumber(TokensName, tokens);
                writer.WriteEndObject();
            }
            writer.WriteEndObject();
        }

        private static int? Amount(JsonElement price, string currency) =>
            price
                .EnumerateObject()
                .Where(amount => amount.Name.Equals(currency, StringComparison.OrdinalIgnoreCase) && amount.Value.ValueKind != JsonValueKind.Null)
                .Select(static amount => (int?)amount.Value.GetInt32())
                .FirstOrDefault();
    }
}
