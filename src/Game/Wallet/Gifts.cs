using System.Globalization;

namespace Gridwise.Wallet;

/// <summary>Gifts from outside: by a code, in a letter, from whoever else may give one. What they bring is checked here, never taken as it comes.</summary>
public static class Gifts
{
    private const string CardCommand = "gift.card", CurrencyCommand = "gift.currency";

    // More than years of play bring comes by mistake.
    private const int MostCoins = 10_000, MostTokens = 1_000;

    /// <summary>Codes whose gifts are still to come: a game that is started by a gift's address asks for it before it has read the publisher's lists.</summary>
    private static readonly WorldLocal<HashSet<int>> Awaited = new(() => []);

    /// <summary>Pays a gift, all of it in one frame. Cards stay cards, amounts go into the purse; what makes no sense is left out.</summary>
    /// <param name="occasion">Names the gift: one occasion pays once on all of the player's computers, also when two that are apart both take it. Null for what comes only once by itself.</param>
    /// <returns>False when it was paid before, or holds nothing that can be given.</returns>
    public static bool Pay(string? occasion, IEnumerable<string> cards, int addCoins = 0, int addTokens = 0)
    {
        // It becomes a part of the ledger's line.
        var name = occasion is null ? null : Uri.EscapeDataString(occasion);
        if (name is not null && GameSaveManager.HasShownMessage($"GIFT_{name}")) return false;
        var given = cards.Where(IsCard).ToList();
        var (coins, tokens) = (Sensible(addCoins, MostCoins), Sensible(addTokens, MostTokens));
        if (given.Count == 0 && coins + tokens == 0) return false;
        if (name is not null) GameSaveManager.instance?.ShownMessage($"GIFT_{name}");
        foreach (var card in given) GameSaveManager.rewards.StoreGiftcardReward(card, name is null ? null : $"gift{name}");
        if (coins + tokens > 0) Transactions.Purchased("gift", coins, tokens, name);
        GameSaveManager.add_Coins(coins);
        GameSaveManager.add_Tokens(tokens);
        ScreenTransitions.instance?.screen_HUB?.UpdateBonusCards(true);
        return true;
    }

    /// <summary>Pays what commands such as "gift.card:COIN.250" and "gift.currency:COIN.50" give.</summary>
    public static void Pay(string? occasion, IEnumerable<string[]> commands)
    {
        var gifts = commands.Where(IsGift).ToLookup(static command => command[0].ToLowerInvariant(), static command => command[1].ToUpperInvariant());
        var amounts = gifts[CurrencyCommand].Select(BonusCard.Read).OfType<BonusCard>().ToList();
        Pay(occasion, gifts[CardCommand], amounts.Sum(static given => Sensible(given.Coins, MostCoins)), amounts.Sum(static given => Sensible(given.Tokens, MostTokens)));
    }

    /// <summary>Whether a command, a key and a value, gives something by itself.</summary>
    public static bool IsGift(string[] command) => command[0].ToLowerInvariant() is CardCommand or CurrencyCommand;

    /// <summary>Gives the cards that the content has under a code, or what the publisher has given to this account. What isn't known yet is waited for.</summary>
    public static void Redeem(int code)
    {
        if (code >= AccountGifts.FirstNumber)
        {
            _ = RedeemOwn(code);
            return;
        }
        if (PuzzleDataManager.instance?.GetConfigString($"gift_{code}") is { Length: > 0 } cards)
        {
            Pay(code.ToString(CultureInfo.InvariantCulture), cards.Split(';', StringSplitOptions.TrimEntries | StringSplitOptions.RemoveEmptyEntries));
            return;
        }
        Awaited.Value.Add(code);
        World.Current.Log.WarnOnce($"There is no gift {code} yet.");
    }

    /// <summary>New content has come, or the player's account is known.</summary>
    public static void ContentChanged()
    {
        var awaited = Awaited.Value.ToArray();
        Awaited.Value.Clear();
        foreach (var code in awaited) Redeem(code);
    }

    private static async Task RedeemOwn(int number)
    {
        if (!Firebase_Auth.SignedIn || !await AccountGifts.Take(number)) Awaited.Value.Add(number);
    }

    /// <summary>Whether the game itself gives such cards, or better ones of the kind.</summary>
    private static bool IsCard(string text)
    {
        if (BonusCard.Read(text) is { Value: > 0 } card && Rewards.Cards.Any(known => BonusCard.Read(known) is { } best && best.Kind == card.Kind && best.Value >= card.Value)) return true;
        World.Current.Log.Warn($"{text} is no card of this game.");
        return false;
    }

    private static int Sensible(int amount, int most)
    {
        if (amount >= 0 && amount <= most) return amount;
        World.Current.Log.Warn($"A gift of {amount} is none.");
        return 0;
    }
}
