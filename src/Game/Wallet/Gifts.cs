using System.Globalization;

namespace Gridwise.Wallet;

/// <summary>Gifts from outside. What they bring is looked up here and in the content, never taken as it comes.</summary>
public static class Gifts
{
    /// <summary>Codes whose gifts are still to come: a game that is started by a gift's address asks for it before it has read the publisher's lists.</summary>
    private static readonly WorldLocal<HashSet<int>> Awaited = new(() => []);

    /// <summary>Gives a bonus card, if it is one that the game itself gives.</summary>
    public static void GiveCard(string card, string? occasion = null)
    {
        if (!Rewards.Cards.Contains(card))
        {
            World.Current.Log.Warn($"{card} is no card of this game.");
            return;
        }
        GameSaveManager.rewards.StoreGiftcardReward(card, occasion);
        ScreenTransitions.instance?.screen_HUB?.UpdateBonusCards(true);
    }

    /// <summary>Credits coins or tokens, such as "COIN.50": never more than the best card brings.</summary>
    public static void GiveCurrency(string gift)
    {
        if (BonusCard.Read(gift) is not { } given || given.Coins + given.Tokens <= 0 || given.Value > Rewards.Cards.Max(card => BonusCard.Read(card) is { } known && known.Kind == given.Kind ? known.Value : 0)) return;
        Transactions.Purchased("gift", given.Coins, given.Tokens);
        if (given.Coins > 0) GameSaveManager.add_Coins(given.Coins);
        else GameSaveManager.add_Tokens(given.Tokens);
    }

    /// <summary>Gives the cards that the content has under a code, once to each player. A code that the content doesn't know yet waits for it.</summary>
    public static void Redeem(int code)
    {
        var redeemed = string.Create(CultureInfo.InvariantCulture, $"GIFT_{code}");
        if (GameSaveManager.HasShownMessage(redeemed)) return;
        if (PuzzleDataManager.instance?.GetConfigString($"gift_{code}") is not { Length: > 0 } cards)
        {
            Awaited.Value.Add(code);
            World.Current.Log.WarnOnce($"There is no gift {code} yet.");
            return;
        }
        GameSaveManager.instance?.ShownMessage(redeemed);
        foreach (var card in cards.Split(';', StringSplitOptions.TrimEntries | StringSplitOptions.RemoveEmptyEntries)) GiveCard(card, $"gift{code}");
    }

    /// <summary>New content has come.</summary>
    public static void ContentChanged()
    {
        var awaited = Awaited.Value.ToArray();
        Awaited.Value.Clear();
        foreach (var code in awaited) Redeem(code);
    }
}
