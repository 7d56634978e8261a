using System.Globalization;

namespace Gridwise.Player.Wallet;

/// <summary>The data of an achievement ladder, without its appearance.</summary>
public abstract class AchievementRecord : Component
{
    /// <summary>The ladders that don't count a kind of puzzle. The numbers are stored in saves.</summary>
    public enum CustomTypes
    {
        Undefined = 0,
        DailyPages = 1,
        Issues = 2,
        SpecialIssues = 3,
        SpecialPage = 4,
        Total = 14,
    }

    /// <param name="ladder">If it is Undefined, the name of the puzzle's ladder is returned.</param>
    public static string NameOf(PuzzleType puzzle, CustomTypes ladder) =>
        ladder switch
        {
            CustomTypes.DailyPages => StringTable.Get("ladder_days"),
            CustomTypes.Issues => StringTable.Get("ladder_months"),
            CustomTypes.SpecialIssues => StringTable.Get("ladder_specials"),
            CustomTypes.SpecialPage => StringTable.Get("ladder_pages"),
            _ => PuzzleDataManager.GetPuzzleName(puzzle),
        };

    /// <summary>Parses a reward in coins and tokens, such as "50.5".</summary>
    public static (int Coins, int Tokens) ReadReward(string text)
    {
        var parts = text.Split('.');
        return (Amount(0), Amount(1));

        int Amount(int part) => part < parts.Length && int.TryParse(parts[part], NumberStyles.None, CultureInfo.InvariantCulture, out var amount) ? amount : 0;
    }
}
