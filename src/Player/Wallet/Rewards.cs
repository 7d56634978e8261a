using System.Globalization;

namespace Gridwise.Player.Wallet;

/// <summary>The player's bonus cards, and the boosts that they start.</summary>
public sealed partial class Rewards
{
    private static readonly string[] CurrencyCards = ["COIN.250", "COIN.500", "TOKEN.30", "TOKEN.40", "TOKEN.50"];
    private static readonly string[] HelperCards = ["FH.15", "FH.30", "HH.30", "HH.60"];
    private static readonly string[] DoubleCards = ["DR.15", "DR.30"];

    /// <summary>All cards that the game can give.</summary>
    public static IReadOnlyList<string> Cards { get; } = [.. CurrencyCards, .. HelperCards, .. DoubleCards];

    private readonly Boost free = new(BonusCard.FreeHelpers);
    private readonly Boost half = new(BonusCard.HalfPriceHelpers);
    private readonly Boost doubled = new(BonusCard.DoubleRewards);
    private readonly List<string> awardedGiftCards = [];
    private readonly List<string> activeGiftCards = [];
    private int ticks;

    public bool isActive_FreeHelpers => free.Active;
    public bool isActive_HalfPriceHelpers => half.Active;
    public bool isActive_DoubleRewards => doubled.Active;

    /// <summary>Changes every two seconds, for labels that alternate between two texts.</summary>
    public bool everyOther => (ticks & 2) != 0;

    public int TotalAwardedGiftCards => awardedGiftCards.Count;

    public int TotalActiveGiftCards => activeGiftCards.Count;

    /// <summary>An unused card, or null.</summary>
    public string? GetAwardedGiftCards(int index) => awardedGiftCards.ElementAtOrDefault(index);

    /// <summary>Whether the player has an unused card like this.</summary>
    public bool Holds(string cardDescription) => awardedGiftCards.Contains(cardDescription);

    /// <summary>A card whose boost is running or has just ended, or null.</summary>
    public string? GetActiveGiftCards(int index) => activeGiftCards.ElementAtOrDefault(index);

    public void AdjustHelperCost(ref int amount)
    {
        if (free.Active)
            amount = 0;
        else if (half.Active)
            amount >>= 1;
    }

    public void AdjustReward(ref int tokens, ref int coins)
    {
        if (!doubled.Active)
            return;
        tokens *= 2;
        coins *= 2;
    }

    public void AdjustReward_Coins(ref int coins)
    {
        if (doubled.Active)
            coins *= 2;
    }

    public bool IsHelperRewardActive() => free.Active || half.Active;

    /// <summary>Whether this kind of card can be used now. A boost can't be started while it would replace a running one.</summary>
    public bool CanUse(string? kind) =>
        kind switch
        {
            BonusCard.Coin or BonusCard.Token => true,
            BonusCard.DoubleRewards => !isActive_DoubleRewards,
            BonusCard.FreeHelpers or BonusCard.HalfPriceHelpers => !IsHelperRewardActive(),
            _ => false,
        };

    /// <summary>The minutes left of the active helper boost.</summary>
    public float GetTimeRemainingHelperReward() =>
        free.Active ? free.MinutesLeft
        : half.Active ? half.MinutesLeft
        : 0;

    /// <summary>The minutes left of the boost for this kind of card; 0 if it isn't active.</summary>
    public float MinutesLeft(string? kind) => Find(kind) is { Active: true } boost ? boost.MinutesLeft : 0;

    /// <summary>Called each second. Ends boosts whose time is up, and updates prices in their last minute. True if a boost has ended.</summary>
    public bool Process()
    {
        ticks++;
        var ended = false;
        foreach (var boost in (ReadOnlySpan<Boost>)[free, half, doubled])
        {
            if (!boost.Active)
                continue;
            boost.Tick();
            var left = boost.MinutesLeft;
            if (left <= 0)
            {
                boost.Active = false;
                ended = true;
                setDirty();
            }
            if (left < 1 && boost != doubled)
                TellOfPrices();
        }
        return ended;
    }

    /// <summary>Draws a random card as a reward, but none that would replace a running boost.</summary>
    public string GetGiftcardReward()
    {
        var cards = new List<string>(CurrencyCards);
        if (!IsHelperRewardActive())
            cards.AddRange(HelperCards);
        if (!doubled.Active)
            cards.AddRange([.. DoubleCards, .. DoubleCards]);
        return cards[World.Current.Random.Next(cards.Count)];
    }

    public void StoreGiftcardReward(string cardDescription, string? occasion = null)
    {
        Transactions.Awarded_Giftcard(cardDescription, occasion);
        StoreGiftcardReward_Remote(cardDescription);
    }

    /// <summary>Adds a card that was won and booked on another computer.</summary>
    public void StoreGiftcardReward_Remote(string cardDescription)
    {
        awardedGiftCards.Add(cardDescription);
        setDirty();
    }

    /// <summary>Uses a card. True if it has started a boost, false if it has paid coins or tokens.</summary>
    public bool ActiveGiftcardReward(string cardDescription)
    {
        if (BonusCard.Read(cardDescription) is not { } card)
            return false;
        Transactions.Spent_Giftcard(cardDescription, awardedGiftCards.Count(held => held == cardDescription));
        Analytics.Record_BonusCardUsed(cardDescription);
        awardedGiftCards.Remove(cardDescription);
        var starts = Start(card.Kind, card.Value);
        if (starts)
            activeGiftCards.Add(cardDescription);
        setDirty();
        return starts;
    }

    /// <summary>Called when another computer has used a card. Removes it here, too, and starts its boost for the remaining time.</summary>
    public void ActiveGiftcardReward_Remote(string cardDescription, string universalTime_Ticks)
    {
        if (awardedGiftCards.Remove(cardDescription))
            setDirty();
        if (
            BonusCard.Read(cardDescription) is not var (kind, minutes)
            || !long.TryParse(universalTime_Ticks, NumberStyles.None, CultureInfo.InvariantCulture, out var used)
        )
            return;
        var left = minutes - TimeSpan.FromTicks(GameSaveManager.TimeNow().ToUniversalTime().Ticks - used).TotalMinutes;
        if (left < 1 || left > minutes || Find(kind) is null)
            return;
        if (MinutesLeft(kind) < (int)left)
            Start(kind, (int)left);
        activeGiftCards.Add(cardDescription);
    }

    /// <summary>Called when a card's boost has ended and its tile has disappeared.</summary>
    public void EndedGiftcardReward(string cardDescription)
    {
        activeGiftCards.Remove(cardDescription);
        setDirty();
    }

    public string GetSaveData() => $"{free.Write()},{half.Write()},{doubled.Write()}";

    public void RestoreSaveData(string data)
    {
        Read(data);
        Process();
    }

    /// <summary>Takes over boosts that run longer on another computer; true if there were any.</summary>
    public bool TakeLongerBoosts(string data)
    {
        var theirs = new Rewards();
        theirs.Read(data);
        return free.TakeOver(theirs.free) | half.TakeOver(theirs.half) | doubled.TakeOver(theirs.doubled);
    }

    public string GetAvailableSaveData() => string.Join(';', activeGiftCards.Select(card => "+" + card).Concat(awardedGiftCards));

    public void RestoreAwardedCards(string data)
    {
        awardedGiftCards.Clear();
        activeGiftCards.Clear();
        foreach (var card in data.Split(';', StringSplitOptions.RemoveEmptyEntries))
        {
            if (card[0] == '+')
                activeGiftCards.Add(card[1..]);
            else
                awardedGiftCards.Add(card);
        }
    }

    /// <summary>Merges the cards of two computers. A boost that is active on both counts once, and so do cards that both were given on the same
    /// occasion.</summary>
    public void MergeCards(string ours, string theirs, IEnumerable<string> same)
    {
        var (mine, more) = (ours.Split(';').ToList(), theirs.Split(';').ToList());
        foreach (var card in mine.Where(static card => card.StartsWith('+')))
            more.Remove(card);
        // A card that was used on one computer is removed on the other.
        foreach (var card in same)
            if (!more.Remove(card))
                mine.Remove(card);
        RestoreAwardedCards(string.Join(';', mine.Concat(more)));
    }

    private void Read(string data)
    {
        foreach (var item in data.Split(','))
        {
            if (item.Length <= 4 || !long.TryParse(item.AsSpan(4), NumberStyles.AllowLeadingSign, CultureInfo.InvariantCulture, out var value))
                continue;
            foreach (var boost in (ReadOnlySpan<Boost>)[free, half, doubled])
                boost.Read(item[..4], value);
        }
    }

    private static void setDirty() => GameSaveManager.instance?.SaveSettings();

    private static void TellOfPrices() => GameSaveManager.OptionsChanged.Raise(GameSaveManager.SettingsChanged.HelperCosts);

    private Boost? Find(string? kind) =>
        kind switch
        {
            BonusCard.FreeHelpers => free,
            BonusCard.HalfPriceHelpers => half,
            BonusCard.DoubleRewards => doubled,
            _ => null,
        };

    private bool Start(string kind, int minutes)
    {
        var boost = Find(kind);
        boost?.Begin(minutes);
        if (boost is not null && boost != doubled)
            TellOfPrices();
        return boost is not null;
    }
}
