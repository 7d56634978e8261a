using Gridwise.Press.Database;
using Gridwise.Rules;

namespace Gridwise.Press.Economy;

/// <summary>What things cost and bring. Balanced by playing 400 days as several kinds of player, without adverts: a solved puzzle brings back the tokens it cost, so that nobody runs out however much he plays, and the daily reward covers those that he leaves.</summary>
public static class PriceList
{
    public const int StartCoins = 600;
    public const int StartTokens = 100;

    /// <summary>Costs of a puzzle in tokens. None is above 5, where the free refill stops: whoever waits can always play.</summary>
    public const int PuzzleToday = 4;
    public const int PuzzleOfAnUntouchedPage = 5;
    public const int PuzzleOfASpecialIssue = 5;
    public const int PuzzleAgain = 2;

    /// <summary>Tokens for a solved puzzle.</summary>
    public const int SolvedDaily = PuzzleToday;
    public const int SolvedSpecial = 4;

    /// <summary>Coins for a solved puzzle: of a usual kind, of one that takes minutes, and of one that takes half the morning.</summary>
    public const int SolvedCoins = 35;
    public const int SolvedQuickly = 25;
    public const int SolvedAtLength = 50;

    /// <summary>Coins for a found word, where words pay.</summary>
    public const int FoundWord = 2;

    /// <summary>Coins for an easier start.</summary>
    public const int EasyStart = 50;
    public const int MediumStart = 25;

    /// <summary>What every level of every ladder brings: coins, then tokens.</summary>
    public const string LevelUp = "50.5";

    /// <summary>Tokens on the first, second ... day of a streak.</summary>
    public static IReadOnlyList<int> DailyReward { get; } = [1, 1, 2, 2, 2];

    /// <summary>What a short show brings, and how many a day bring it.</summary>
    public const int ShowCoins = 100;
    public const int ShowTokens = 5;
    public const int ShowsADay = 10;

    /// <summary>How many puzzles a day start easier for a show.</summary>
    public const int EasyShowsADay = 2;

    /// <summary>Whoever has more than these is offered no show for them: puzzles would no longer be worth their price.</summary>
    public const int PlentyOfCoins = 2000;
    public const int PlentyOfTokens = 200;

    private const int General = 0;

    private static readonly string[] ladder = ["Beginner", "Novice", "Candidate", "Apprentice", "Adept", "Expert", "Professor", "Master", "Virtuoso", "GrandMaster"];

    private static readonly (string Key, int Coins)[] helpers =
    [
        ("SolveCellCost", 20), ("CheckForErrorsCost", 10), ("ShowPencilMarksCost", 10), ("ShowPencilNumbersCost", 10),
        ("HelperCost", 20), ("HelperCostText", 20),
        ("RevealNextLetterCost", 20), ("RemoveWrongLettersCost", 20), ("RevealEndLetterCost", 10), ("RevealNextWordCost", 20), ("HideUnusedLettersCost", 20),
        ("DIFF_EASY", EasyStart), ("DIFF_MEDIUM", MediumStart),
    ];

    public static int CoinsFor(PayClass pay) => pay switch { PayClass.Long => SolvedAtLength, PayClass.Quick => SolvedQuickly, _ => SolvedCoins };

    /// <summary>Prints the settings that the content carries, each key once.</summary>
    public static void Print(ContentWriter writer)
    {
        foreach (var kind in Rules.Kinds.All)
        {
            foreach (var (key, coins) in helpers) writer.Add("Config_int", (int)kind.Type, key, coins);
            writer.Add("Config_int", (int)kind.Type, "CoinRewardPuzzleCompleted", CoinsFor(kind.Pay));
            if (kind.PaysForWords) writer.Add("Config_int", (int)kind.Type, "CoinRewardWordFound", FoundWord);
        }
        writer.Add("Config_int", General, "PlayPuzzleAgainCost", PuzzleAgain);
        for (var day = 0; day < DailyReward.Count; day++) writer.Add("Config_int", General, $"DailyTokenReward_{day + 1}", DailyReward[day]);
        foreach (var level in ladder) writer.Add("Config_text", General, $"levelup_{level}", LevelUp);
    }
}
