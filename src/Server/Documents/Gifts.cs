using System.Globalization;
using System.Security.Cryptography;
using System.Text.Json;
using System.Text.Json.Nodes;
using Gridwise.Platform;
using Gridwise.Server.Data;
using Gridwise.Server.Running;

namespace Gridwise.Server.Documents;

/// <summary>Creates the publisher's gifts to single players. The game deletes the document when it has credited the gift.</summary>
internal sealed class Gifts(Magazine magazine, Backups backups, TimeProvider time)
{
    /// <summary>The name of the card that restores a backup. It is followed by the backup's slot: RESTORE.B.</summary>
    public const string Restore = "RESTORE";

    private const string SlotName = "restoreBackupSlot";
    private const string SaveName = "restoreBackupSaveFile";

    /// <summary>Adds a gift to an account, and returns its number.</summary>
    /// <param name="gift">Cards separated by semicolons, or a complete record as JSON.</param>
    public Task<int> Give(string account, string gift) => Give(account, Read(gift));

    /// <summary>Pays coins or tokens for something that the player has done elsewhere. The game credits them automatically.</summary>
    /// <param name="amount">The amount, in the format of a card.</param>
    public Task Pay(string account, string amount)
    {
        var record = Check(ReadCards(amount));
        if (record["bonusCards"] is JsonArray { Count: > 0 } || record.ContainsKey(SlotName))
            throw new RefusedException("Only coins and tokens can be paid.");
        record["payment"] = true;
        return Give(account, record);
    }

    private async Task<int> Give(string account, JsonObject record)
    {
        await using var change = await magazine.Database.BeginTransactionAsync();
        var owner = await magazine.FindOwner(account) ?? throw new RefusedException($"There is no account {account}.");
        var number = NewNumber();
        await Add(owner, number, record, await magazine.RaiseVersionByOne(owner));
        await magazine.SaveChangesAsync();
        await change.CommitAsync();
        return number;
    }

    /// <summary>Adds a gift to an account, as part of an existing transaction.</summary>
    public async Task Add(string account, int number, JsonObject record, long version)
    {
        // Store the name of the backup, so that the gift can only restore this one, and only for this player.
        if ((string?)record[SlotName] is { } slot)
            record[SaveName] = await backups.Find(account, slot);
        magazine.Documents.Add(
            new StoredDocument
            {
                Owner = account,
                Path = Gifting.PathOf(number),
                Text = record.ToJsonString(),
                Written = time.GetUtcNow().Ticks,
                Version = version,
            }
        );
    }

    public static int NewNumber() => RandomNumberGenerator.GetInt32(Gifting.FirstNumber, int.MaxValue);

    /// <summary>Parses a gift. Refuses anything that games would ignore.</summary>
    public static JsonObject Read(string gift) => Check(gift.TrimStart().StartsWith('{') ? ReadRecord(gift) : ReadCards(gift));

    private static JsonObject Check(JsonObject record)
    {
        CheckAmount("addCoins", Gifting.MostCoins);
        CheckAmount("addTokens", Gifting.MostTokens);
        return record;

        void CheckAmount(string name, int most)
        {
            if (record[name] is { } amount && (amount is not JsonValue value || !value.TryGetValue<int>(out var number) || number < 0 || number > most))
                throw new RefusedException($"{name} can be {most} at most.");
        }
    }

    private static JsonObject ReadRecord(string text)
    {
        try
        {
            var record = JsonSerializer.Deserialize<GiftRecord>(text, GiftRecord.Form)!;
            foreach (var card in record.BonusCards ?? [])
                CheckBest(ReadCard(card));
            foreach (var command in record.Actions ?? [])
                if (command?.Count(static sign => sign == ';') != 1)
                    throw new RefusedException($"\"{command}\" is no command; write it like complete.pz;sudo.1234.");
            if (record.RestoreBackupSaveFile is not null)
                throw new RefusedException($"The server itself finds the {SaveName}. Name only the {SlotName}.");
            if (record.IsEmpty)
                throw new RefusedException("There is nothing in this gift.");
            return JsonSerializer.SerializeToNode(record, GiftRecord.Form)!.AsObject();
        }
        catch (JsonException problem)
        {
            throw new RefusedException($"The record can't be read. {HandwrittenJson.Describe(problem)}");
        }
    }

    /// <summary>Parses a gift of cards. Coins, tokens and the restoration of a backup have fields of their own; other cards are kept until the player uses
    /// them.</summary>
    private static JsonObject ReadCards(string text)
    {
        var (coins, tokens, cards, slot) = (0L, 0L, new JsonArray(), "");
        foreach (var card in text.Split(';', StringSplitOptions.RemoveEmptyEntries | StringSplitOptions.TrimEntries))
        {
            if (card.StartsWith(Restore + ".", StringComparison.Ordinal))
            {
                slot = card[(Restore.Length + 1)..];
                continue;
            }
            var (kind, value) = ReadCard(card);
            if (kind == "COIN")
                coins += value;
            else if (kind == "TOKEN")
                tokens += value;
            else
            {
                CheckBest((kind, value));
                cards.Add(card);
            }
        }
        if (coins + tokens + cards.Count + slot.Length == 0)
            throw new RefusedException("There is nothing in this gift.");
        var record = new JsonObject
        {
            ["addCoins"] = (int)Math.Min(coins, int.MaxValue),
            ["addTokens"] = (int)Math.Min(tokens, int.MaxValue),
            ["bonusCards"] = cards,
        };
        if (slot.Length > 0)
            record[SlotName] = slot;
        return record;
    }

    private static (string Kind, int Value) ReadCard(string? card) =>
        card?.Split('.') is [var kind, var amount]
        && int.TryParse(amount, NumberStyles.None, CultureInfo.InvariantCulture, out var value)
        && value > 0
        && Gifting.BestCards.ContainsKey(kind)
            ? (kind, value)
            : throw new RefusedException($"\"{card}\" is no card; write it like COIN.250.");

    private static void CheckBest((string Kind, int Value) card)
    {
        if (Gifting.BestCards[card.Kind] is var best && card.Value > best)
            throw new RefusedException($"The best card of this kind is {card.Kind}.{best}.");
    }
}
