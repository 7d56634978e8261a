using System.Globalization;

namespace Gridwise.PlayerServices;

/// <summary>A gift for players who come back after one or two weeks.
/// It is computed from the day of their last visit, so that a reminder can announce it, and all of their computers offer the same.</summary>
/// <param name="Card">A bonus card, or null.</param>
public sealed record WelcomeBack(int Tokens, int Coins, string? Card)
{
    public const int Week = 7;
    public const int Fortnight = 14;

    private static readonly (int Tokens, int Coins)[] Amounts = [(20, 200), (25, 170), (30, 150), (35, 120)];
    private static readonly string[] Cards = ["FH.5", "DR.5", "HH.10"];

    /// <summary>The gift after this many days, which must be at least a week.</summary>
    public static WelcomeBack After(int days, int lastDay)
    {
        var lot = new Random(lastDay);
        if (days >= Fortnight)
            return new WelcomeBack(50, 0, Cards[lot.Next(Cards.Length)]);
        var (tokens, coins) = Amounts[lot.Next(Amounts.Length)];
        return new WelcomeBack(tokens, coins, null);
    }

    /// <summary>Offers the gift, unless one of the player's computers has already paid it.</summary>
    /// <returns>Completes when the player has accepted it; null if there is no gift.</returns>
    public static Wait? Offer(Absence absence)
    {
        var occasion = string.Create(CultureInfo.InvariantCulture, $"back{absence.lastDay}");
        if (absence.days < Week || Gifts.IsPaid(occasion))
            return null;
        var (tokens, coins, card) = After(absence.days, absence.lastDay);
        var gift = new HelpshiftAttachmentObject
        {
            addTokens = tokens,
            addCoins = coins,
            bonusCards = card is null ? null : [card],
            text = StringTable.Get("gift_back"),
            sender = StringTable.Get("gift_back.sender"),
        };
        HelpshiftGiftedPopup.Offer(gift, occasion);
        return PopupController.Instance?.GetActivePopup()?.Closed;
    }

    /// <summary>The bonus card's name, worded for the middle of a sentence.</summary>
    public string DescribeCard() => BonusCard.Read(Card ?? "") is { } card ? StringTable.Get($"reminder_back.{card.Kind}", card.Value) : "";
}

/// <summary>The player's last long absence. Its gift stays available until the player accepts it.</summary>
public sealed class Absence : SharedSaveObject
{
    /// <summary>The day of the last visit before the absence, and the length of the absence in days.</summary>
    public int lastDay;
    public int days;
}
