using System.Globalization;
using System.Security.Cryptography;
using System.Text.Json;
using System.Text.Json.Nodes;
using Gridwise.Server.Data;
using Gridwise.Server.Running;
using Microsoft.EntityFrameworkCore;

namespace Gridwise.Server.Documents;

/// <summary>What the publisher gives to a single player. The game takes the document away once it has paid.</summary>
internal sealed class Gifts(Magazine magazine, TimeProvider time)
{
    /// <summary>A player can only take away what lies here.</summary>
    public const string Folder = "Gifting/";

    /// <summary>Smaller numbers are gift codes that everybody can use.</summary>
    private const int FirstNumber = 1_000_000_001;

    /// <summary>Puts a gift into an account, and gives its number.</summary>
    /// <param name="gift">Cards parted by semicolons, or a whole record in JSON.</param>
    public async Task<int> Give(string account, string gift)
    {
        var record = gift.TrimStart().StartsWith('{') ? ReadRecord(gift) : ReadCards(gift);
        var number = RandomNumberGenerator.GetInt32(FirstNumber, int.MaxValue);
        await using var change = await magazine.Database.BeginTransactionAsync();
        if (!await magazine.Players.AnyAsync(player => player.Id == account)) throw new Refusal($"There is no account {account}.");
        var version = await magazine.RaiseVersion(account);
        magazine.Documents.Add(new StoredDocument { Owner = account, Path = Folder + number.ToString(CultureInfo.InvariantCulture), Text = record.ToJsonString(), Written = time.GetUtcNow().Ticks, Version = version });
        await magazine.SaveChangesAsync();
        await change.CommitAsync();
        return number;
    }

    private static JsonObject ReadRecord(string text)
    {
        try
        {
            return JsonNode.Parse(text) as JsonObject ?? throw new Refusal("The record has to be an object.");
        }
        catch (JsonException problem)
        {
            throw new Refusal($"The record can't be read. {problem.Message}");
        }
    }

    /// <summary>Coins and tokens go into the purse at once; other cards wait to be used.</summary>
    private static JsonObject ReadCards(string text)
    {
        var (coins, tokens, cards) = (0, 0, new JsonArray());
        foreach (var card in text.Split(';', StringSplitOptions.RemoveEmptyEntries | StringSplitOptions.TrimEntries))
        {
            if (card.Split('.') is not [var kind, var amount] || !int.TryParse(amount, NumberStyles.None, CultureInfo.InvariantCulture, out var value) || value == 0) throw new Refusal($"\"{card}\" is no card; write it like COIN.250.");
            if (kind == "COIN") coins += value;
            else if (kind == "TOKEN") tokens += value;
            else cards.Add(card);
        }
        if (coins + tokens + cards.Count == 0) throw new Refusal("There is nothing in this gift.");
        return new JsonObject { ["addCoins"] = coins, ["addTokens"] = tokens, ["bonusCards"] = cards };
    }
}
