using System.Globalization;
using Gridwise.Platform;

namespace Gridwise.Wallet;

/// <summary>Pays gifts from outside: for a code, in a letter, or given by the publisher. All their contents are checked here first.</summary>
public static class Gifts
{
    /// <summary>The prefix of gifts among the content's texts. The gift's number follows.</summary>
    internal const string Published = "gift_";

    private const string CardCommand = "gift.card";
    private const string CurrencyCommand = "gift.currency";
    private const string RestoredTag = "RESTORED_";

    /// <summary>Codes whose gifts aren't known yet. If the game is started with a gift's address, the code is requested before the publisher's lists have been
    /// read.</summary>
    private static readonly WorldLocal<HashSet<int>> Awaited = new(() => []);

    /// <summary>Codes that the player has entered since the last report on missing gifts.</summary>
    private static readonly WorldLocal<HashSet<int>> Unreported = new(() => []);

    /// <summary>Seconds to wait for the publisher's lists. After that, the player is told that there is no gift.</summary>
    private const float ReportDelay = 15;

    /// <summary>Pays a gift, all of it in one frame. Cards are added to the player's cards, amounts to the balances; invalid contents are left out.</summary>
    /// <param name="occasion">The name of the gift. Each occasion pays only once on all of the player's computers, even if two of them take it while offline.
    /// Null if the gift can't come twice.</param>
    /// <param name="item">The name of the amounts in the ledger.</param>
    /// <returns>False if the gift was paid before, or has no valid contents.</returns>
    public static bool Pay(string? occasion, IEnumerable<string> cards, int addCoins = 0, int addTokens = 0, string item = "gift")
    {
        if (occasion is not null && IsPaid(occasion))
            return false;
        var name = occasion is null ? null : NameOf(occasion);
        var given = cards.Where(IsGood).ToList();
        var (coins, tokens) = (Sensible(addCoins, Gifting.MostCoins), Sensible(addTokens, Gifting.MostTokens));
        if (given.Count == 0 && coins + tokens == 0)
            return false;
        if (occasion is not null)
            NotePaid(occasion);
        foreach (var card in given)
            GameSaveManager.rewards.StoreGiftcardReward(card, name is null ? null : $"gift{name}");
        if (coins + tokens > 0)
            Transactions.Purchased(item, coins, tokens, name);
        ScreenTransitions.instance?.screen_HUB?.UpdateBonusCards(true);
        return true;
    }

    /// <summary>Pays the gifts in commands such as "gift.card:COIN.250" and "gift.currency:COIN.50".</summary>
    public static void Pay(string? occasion, IEnumerable<string[]> commands)
    {
        var gifts = commands.Where(IsGift).ToLookup(static command => command[0].ToLowerInvariant(), static command => command[1].ToUpperInvariant());
        var amounts = gifts[CurrencyCommand].Select(BonusCard.Read).OfType<BonusCard>().ToList();
        Pay(
            occasion,
            gifts[CardCommand],
            amounts.Sum(static given => Sensible(given.Coins, Gifting.MostCoins)),
            amounts.Sum(static given => Sensible(given.Tokens, Gifting.MostTokens))
        );
    }

    /// <summary>Pays all contents of a help desk's gift in one frame.</summary>
    /// <returns>False if it was paid before.</returns>
    public static bool Take(HelpshiftAttachmentObject gift, string occasion)
    {
        if (IsPaid(occasion))
            return false;
        Pay(occasion, gift.bonusCards ?? [], gift.addCoins, gift.addTokens);
        NotePaid(occasion);
        if (gift.disableBanners)
            GameSaveManager.instance?.ShownMessage("BANNERS_PERMANENTLY_OFF");
        if (gift.disableInterstitials)
            GameSaveManager.instance?.ShownMessage("INTERSTITIALS_PERMANENTLY_OFF");
        foreach (var issue in gift.unlockIssues ?? [])
            GameSaveManager.instance?.ShownMessage(KeyOfIssue(issue));
        var commands = (gift.actions ?? []).Select(static command => command.Split(';')).Where(static command => command.Length == 2).ToLookup(IsGift);
        Pay($"{occasion}.actions", commands[true]);
        foreach (var command in commands[false])
            Actions.Process(command[0], command[1]);
        if (gift.recomputeAchievements)
            World.Current.Guard("Counting the player's progress anew", () => PuzzleDataManager.instance?.RecomputeAllPuzzleStats());
        ScreenTransitions.instance?.notices?.GiftTaken(occasion);
        ScreenTransitions.instance?.screen_HUB?.RemotelyUpdated();
        GameSaveManager.instance?.ForceSave();
        return true;
    }

    /// <summary>The occasion of a gift with a number.</summary>
    public static string OccasionOf(int number) => string.Create(CultureInfo.InvariantCulture, $"{(number >= Gifting.FirstNumber ? "account" : "")}{number}");

    /// <summary>Whether a gift was paid, on any of the player's computers.</summary>
    public static bool IsPaid(string occasion) => GameSaveManager.HasShownMessage(KeyOfPaid(occasion));

    /// <summary>Records for a save that this gift restores. They keep it and earlier ones from restoring a save again,
    /// while the rest of their contents can still be collected.</summary>
    /// <param name="records">The records of the save that is being replaced.</param>
    public static IEnumerable<string> RecordsOfRestore(HelpshiftAttachmentObject gift, IEnumerable<string> records)
    {
        var before = records.Where(static record => record.StartsWith(RestoredTag, StringComparison.Ordinal)).ToList();
        var paid = before
            .Select(static record => KeyOfPaid(OccasionOf(int.Parse(record[RestoredTag.Length..], CultureInfo.InvariantCulture))))
            .Where(GameSaveManager.HasShownMessage);
        return [.. before, .. paid, KeyOfRestore(gift.number), .. gift.HoldsMore ? [] : new[] { KeyOfPaid(OccasionOf(gift.number)) }];
    }

    /// <summary>Marks an occasion as paid.</summary>
    public static void NotePaid(string occasion) => GameSaveManager.instance?.ShownMessage(KeyOfPaid(occasion));

    /// <summary>Whether a gift has unlocked an issue that would otherwise wait for the previous one.</summary>
    public static bool HasOpened(Issue issue) => GameSaveManager.HasShownMessage(KeyOfIssue(issue.dbID));

    /// <summary>Removes invalid contents from a gift.</summary>
    public static HelpshiftAttachmentObject Check(HelpshiftAttachmentObject gift)
    {
        (gift.addCoins, gift.addTokens) = (Sensible(gift.addCoins, Gifting.MostCoins), Sensible(gift.addTokens, Gifting.MostTokens));
        gift.bonusCards = gift.bonusCards?.Where(static card => card is not null && IsCard(card)).ToList();
        // Only gifts in the player's account can restore a save, and only once.
        if (gift.number < Gifting.FirstNumber || GameSaveManager.HasShownMessage(KeyOfRestore(gift.number)))
            gift.restoreBackupSlot = null;
        gift.actions = gift.actions?.Where(static command => command?.Count(static sign => sign == ';') == 1).ToList();
        return gift;
    }

    /// <summary>Whether a command with its value gives something by itself.</summary>
    public static bool IsGift(string[] command) => command[0].ToLowerInvariant() is CardCommand or CurrencyCommand;

    /// <summary>Offers the cards that the content has for a code, or the publisher's gift to this account. If neither is known yet, waits for it.</summary>
    public static void Redeem(int code)
    {
        if (IsPaid(OccasionOf(code)))
        {
            MessageQueue.Enqueue(StringTable.Get("gift_had"), StringTable.Get("gift_had.text"));
            return;
        }
        Unreported.Value.Add(code);
        Seek(code);
        GameState.instance?.CallLater(TellWhatIsMissing, ReportDelay);
    }

    /// <summary>Looks again for gifts not found so far, after new content has arrived or the player has signed in.</summary>
    public static void ContentChanged()
    {
        var awaited = Awaited.Value.Where(static code => !IsPaid(OccasionOf(code))).ToArray();
        Awaited.Value.Clear();
        foreach (var code in awaited)
            Seek(code);
    }

    private static void Seek(int code)
    {
        if (code >= Gifting.FirstNumber)
        {
            RedeemOwn(code).Unattended();
            return;
        }
        var name = $"{Published}{code}";
        if (PuzzleDataManager.instance?.GetConfigString(name) is { } text && ReadCards(name, text) is { Count: > 0 } cards)
        {
            HelpshiftGiftedPopup.Offer(Check(new() { bonusCards = cards }), OccasionOf(code));
            return;
        }
        Awaited.Value.Add(code);
        World.Current.Log.WarnOnce($"There is no gift {code} yet.");
    }

    /// <summary>Reads the cards of a published gift. Invalid ones are left out and logged.</summary>
    internal static List<string> ReadCards(string gift, string text)
    {
        var cards = text.Split(';', StringSplitOptions.TrimEntries | StringSplitOptions.RemoveEmptyEntries).ToLookup(IsCard);
        foreach (var card in cards[false])
            World.Current.Log.WarnOnce($"\"{card}\" in {gift} is no card of this game.");
        return [.. cards[true]];
    }

    private static void TellWhatIsMissing()
    {
        if (Awaited.Value.Overlaps(Unreported.Value))
            MessageQueue.Enqueue(StringTable.Get("gift_none"), StringTable.Get("gift_none.text"));
        Unreported.Value.Clear();
    }

    private static async Task RedeemOwn(int number)
    {
        Awaited.Value.Add(number);
        if (HelpshiftAssistant.Instance is { } desk && await desk.Open(number))
            Awaited.Value.Remove(number);
    }

    /// <summary>Escapes the occasion, as it becomes part of a ledger entry.</summary>
    private static string NameOf(string occasion) => Uri.EscapeDataString(occasion);

    private static string KeyOfIssue(int issue) => string.Create(CultureInfo.InvariantCulture, $"OPENED_ISSUE_{issue}");

    private static string KeyOfPaid(string occasion) => $"GIFT_{NameOf(occasion)}";

    private static string KeyOfRestore(int gift) => string.Create(CultureInfo.InvariantCulture, $"{RestoredTag}{gift}");

    /// <summary>Whether the game has such a card, with at least this value.</summary>
    internal static bool IsCard(string text) =>
        BonusCard.Read(text) is { Value: > 0 } card
        && Rewards.Cards.Any(known => BonusCard.Read(known) is { } best && best.Kind == card.Kind && best.Value >= card.Value);

    private static bool IsGood(string text)
    {
        if (IsCard(text))
            return true;
        World.Current.Log.Warn($"{text} is no card of this game.");
        return false;
    }

    private static int Sensible(int amount, int most)
    {
        if (amount >= 0 && amount <= most)
            return amount;
        World.Current.Log.Warn($"A gift of {amount} is none.");
        return 0;
    }
}
