using System.Globalization;

namespace Gridwise.Platform;

/// <summary>What a publisher gives to a single account lies among its documents until it is paid.</summary>
public static class Gifting
{
    /// <summary>The account itself can only take away what lies here.</summary>
    public const string Folder = "Gifting/";

    /// <summary>Where a gift lies, by its number.</summary>
    public static string PathOf(int gift) => Folder + gift.ToString(CultureInfo.InvariantCulture);

    /// <summary>Has the server write a computer's name on a payment, unless another's is there.</summary>
    public const string ClaimPayment = "ClaimPayment";

    /// <summary>Smaller numbers are gift codes that everybody can use.</summary>
    public const int FirstNumber = 1_000_000_001;

    /// <summary>More than years of play bring comes by mistake.</summary>
    public const int MostCoins = 10_000, MostTokens = 1_000;

    /// <summary>The kinds of bonus card, each with the best one that there is.</summary>
    public static readonly IReadOnlyDictionary<string, int> BestCards = new Dictionary<string, int> { ["COIN"] = 500, ["TOKEN"] = 50, ["FH"] = 30, ["HH"] = 60, ["DR"] = 30 };
}
