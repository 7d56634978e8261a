using System.Globalization;

namespace Gridwise.Platform;

/// <summary>Gifts from the publisher to a single account. They are stored with the account's documents until they are paid.</summary>
public static class Gifting
{
    /// <summary>The folder with the gifts. The account itself can only delete them.</summary>
    public const string Folder = "Gifting/";

    /// <summary>The path of a gift's document.</summary>
    public static string PathOf(int gift) => Folder + gift.ToString(CultureInfo.InvariantCulture);

    /// <summary>The server function that assigns a payment to a computer, unless another one has claimed it.</summary>
    public const string ClaimPayment = "ClaimPayment";

    /// <summary>The lowest number of such a gift. Smaller numbers are gift codes that everybody can use.</summary>
    public const int FirstNumber = 1_000_000_001;

    /// <summary>The largest amounts allowed. They are more than players earn in years, so anything above is a mistake.</summary>
    public const int MostCoins = 10_000;
    public const int MostTokens = 1_000;

    /// <summary>The kinds of bonus card, each with its highest value.</summary>
    public static readonly IReadOnlyDictionary<string, int> BestCards = new Dictionary<string, int>
    {
        ["COIN"] = 500,
        ["TOKEN"] = 50,
        ["FH"] = 30,
        ["HH"] = 60,
        ["DR"] = 30,
    };
}
