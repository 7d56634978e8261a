using Gridwise.Press.Database;
using Gridwise.Rules;

namespace Gridwise.Press.Economy;

/// <summary>All prices and rewards. They were balanced by simulating several types of player for 400 days without adverts.
/// A solved puzzle pays back its price in tokens, so that nobody runs out of them by playing much; the daily reward covers puzzles that are left
/// unsolved.</summary>
public static class PriceList
{
    public const int StartCoins = 600;
    public const int StartTokens = 100;

    /// <summary>The prices of a puzzle in tokens. None is above 5, the balance up to which free tokens are given,
    /// so that a player who waits can always continue.</summary>
    public const int PuzzleToday = 4;
    public const int PuzzleOfAnUntouchedPage = 5;
    public const int PuzzleOfASpecialIssue = 5;
    public const int PuzzleAgain = 2;

    /// <summary>The tokens for a solved puzzle.</summary>
    public const int SolvedDaily = PuzzleToday;
    public const int SolvedSpecial = 4;

    /// <summary>The coins for a solved puzzle, by the time that the kind usually takes: normal, short, and long.</summary>
    public const int SolvedCoins = 35;
    public const int SolvedQuickly = 25;
    public const int SolvedAtLength = 50;

    /// <summary>The coins for each word found, in kinds that pay for them.</summary>
    public const int FoundWord = 2;

    /// <summary>The prices of the easier levels in coins.</summary>
    public const int EasyStart = 50;
    public const int MediumStart = 25;

    /// <summary>The reward for each level of an achievement, in coins and tokens.</summary>
    public const string LevelUp = "50.5";

    /// <summary>The tokens for each day in a row on which the player opens the game.</summary>
    public static IReadOnlyList<int> DailyReward { get; } = [1, 1, 2, 2, 2];

    /// <summary>The reward for watching an advert, and how many are rewarded per day.</summary>
    public const int ShowCoins = 100;
    public const int ShowTokens = 5;
    public const int ShowsADay = 10;

    /// <summary>The number of puzzles per day that can be started at an easier level by watching an advert.</summary>
    public const int EasyShowsADay = 2;

    /// <summary>With higher balances, players aren't offered adverts for coins or tokens, as prices would lose their meaning.</summary>
    public const int PlentyOfCoins = 2000;
    public const int PlentyOfTokens = 200;

    private const int General = 0;

    private static readonly string[] ladder =
    [
        "Beginner",
        "Novice",
        "Candidate",
        "Apprentice",
        "Adept",
        "Expert",
        "Professor",
        "Master",
        "Virtuoso",
        "GrandMaster",
    ];

    private static readonly (string Key, int Coins)[] helpers =
    [
        ("SolveCellCost", 20),
        ("CheckForErrorsCost", 10),
        ("ShowPencilMarksCost", 10),
        ("ShowPencilNumbersCost", 10),
        ("HelperCost", 20),
        ("HelperCostText", 20),
        ("RevealNextLetterCost", 20),
        ("RemoveWrongLettersCost", 20),
        ("RevealEndLetterCost", 10),
        ("RevealNextWordCost", 20),
        ("HideUnusedLettersCost", 20),
        ("DIFF_EASY", EasyStart),
        ("DIFF_MEDIUM", MediumStart),
    ];

    public static int CoinsFor(PayClass pay) =>
        pay switch
        {
            PayClass.Long => SolvedAtLength,
            PayClass.Quick => SolvedQuickly,
            _ => SolvedCoins,
        };

    /// <summary>Writes the settings for the content database, each key once.</summary>
    public static void Print(ContentWriter writer)
    {
        foreach (var kind in Rules.Kinds.All)
        {
            foreach (var (key, coins) in helpers)
                writer.Add("Config_int", (int)kind.Type, key, coins);
            writer.Add("Config_int", (int)kind.Type, "CoinRewardPuzzleCompleted", CoinsFor(kind.Pay));
            if (kind.PaysForWords)
                writer.Add("Config_int", (int)kind.Type, "CoinRewardWordFound", FoundWord);
        }
        writer.Add("Config_int", General, "PlayPuzzleAgainCost", PuzzleAgain);
        for (var day = 0; day < DailyReward.Count; day++)
            writer.Add("Config_int", General, $"DailyTokenReward_{day + 1}", DailyReward[day]);
        foreach (var level in ladder)
            writer.Add("Config_text", General, $"levelup_{level}", LevelUp);
    }
}
