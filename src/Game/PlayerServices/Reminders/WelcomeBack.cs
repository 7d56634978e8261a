using System.Globalization;

namespace Gridwise.PlayerServices;

/// <summary>A gift for who comes back after a week or two. It follows from the day on which he last played, so that the reminder can name it, and all of his computers mean the same one.</summary>
/// <param name="Card">A bonus card, or null.</param>
public sealed record WelcomeBack(int Tokens, int Coins, string? Card)
{
    public const int Week = 7, Fortnight = 14;

    private static readonly (int Tokens, int Coins)[] Amounts = [(20, 200), (25, 170), (30, 150), (35, 120)];
    private static readonly string[] Cards = ["FH.5", "DR.5", "HH.10"];

    /// <summary>What waits after so many days; null for nothing yet.</summary>
    public static WelcomeBack? After(int days, int lastDay)
    {
        var lot = new Random(lastDay);
        if (days >= Fortnight) return new WelcomeBack(50, 0, Cards[lot.Next(Cards.Length)]);
        var (tokens, coins) = Amounts[lot.Next(Amounts.Length)];
        return days >= Week ? new WelcomeBack(tokens, coins, null) : null;
    }

    /// <summary>Pays the gift for the days before today, once on all computers; null when none is due.</summary>
    public static WelcomeBack? Collect()
    {
        var (lastDay, ago) = GameSaveManager.Stats.LastVisit(true);
        if (lastDay == 0 || After(ago, lastDay) is not { } gift) return null;
        var occasion = string.Create(CultureInfo.InvariantCulture, $"back{lastDay}");
        return Gifts.Pay(occasion, gift.Card is { } card ? [card] : [], gift.Coins, gift.Tokens) ? gift : null;
    }

    /// <summary>The bonus card in the middle of a sentence.</summary>
    public string DescribeCard() => BonusCard.Read(Card ?? "") is { } card ? StringTable.Get($"reminder_back.{card.Kind}", card.Value) : "";
}
