using System.Globalization;

namespace Gridwise.PlayerServices;

/// <summary>A gift for who comes back after a week or two. It follows from the day on which he last played, so that the reminder can name it, and all of his computers mean the same one.</summary>
/// <param name="Card">A bonus card, or null.</param>
public sealed record WelcomeBack(int Tokens, int Coins, string? Card)
{
    public const int Week = 7, Fortnight = 14;

    private static readonly (int Tokens, int Coins)[] Amounts = [(20, 200), (25, 170), (30, 150), (35, 120)];
    private static readonly string[] Cards = ["FH.5", "DR.5", "HH.10"];

    /// <summary>What waits after so many days, a week or more.</summary>
    public static WelcomeBack After(int days, int lastDay)
    {
        var lot = new Random(lastDay);
        if (days >= Fortnight) return new WelcomeBack(50, 0, Cards[lot.Next(Cards.Length)]);
        var (tokens, coins) = Amounts[lot.Next(Amounts.Length)];
        return new WelcomeBack(tokens, coins, null);
    }

    /// <summary>Offers the gift for an absence, unless one of the player's computers has paid it.</summary>
    /// <returns>What to wait for until he has taken it.</returns>
    public static Wait? Offer(Absence absence)
    {
        var occasion = string.Create(CultureInfo.InvariantCulture, $"back{absence.lastDay}");
        if (absence.days < Week || Gifts.IsPaid(occasion)) return null;
        var (tokens, coins, card) = After(absence.days, absence.lastDay);
        var gift = new HelpshiftAttachmentObject { addTokens = tokens, addCoins = coins, bonusCards = card is null ? null : [card], text = StringTable.Get("gift_back"), sender = StringTable.Get("gift_back.sender") };
        HelpshiftGiftedPopup.Offer(gift, occasion);
        return PopupController.Instance?.GetActivePopup()?.Closed;
    }

    /// <summary>The bonus card in the middle of a sentence.</summary>
    public string DescribeCard() => BonusCard.Read(Card ?? "") is { } card ? StringTable.Get($"reminder_back.{card.Kind}", card.Value) : "";
}

/// <summary>The last time that the player stayed away for long. Its gift waits until he takes it, and be it days later.</summary>
public sealed class Absence : SharedSaveObject
{
    /// <summary>The day on which he had last come, and how long he was away.</summary>
    public int lastDay, days;
}
