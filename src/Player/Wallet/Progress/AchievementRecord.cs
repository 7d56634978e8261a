using System.Globalization;

namespace Gridwise.Player.Wallet;

/// <summary>What is known of a ladder of achievements without its looks.</summary>
public abstract class AchievementRecord : Component
{
    /// <summary>The ladders that count no kind of puzzle. The numbers stand in saves.</summary>
    public enum CustomTypes
    {
        Undefined = 0,
        DailyPages = 1,
        Issues = 2,
        SpecialIssues = 3,
        SpecialPage = 4,
        Total = 14,
    }

    /// <param name="ladder">Counts, where it is one of these, and otherwise the kind of puzzle does.</param>
    public static string NameOf(PuzzleType puzzle, CustomTypes ladder) => ladder switch
    {
        CustomTypes.DailyPages => StringTable.Get("ladder_days"),
        CustomTypes.Issues => StringTable.Get("ladder_months"),
        CustomTypes.SpecialIssues => StringTable.Get("ladder_specials"),
        CustomTypes.SpecialPage => StringTable.Get("ladder_pages"),
        _ => PuzzleDataManager.GetPuzzleName(puzzle),
    };

    /// <summary>Reads an award of coins and tokens, as "50.5".</summary>
    public static (int Coins, int Tokens) ReadReward(string text)
    {
        var parts = text.Split('.');
        return (Amount(0), Amount(1));

        int Amount(int part) => part < parts.Length && int.TryParse(parts[part], NumberStyles.None, CultureInfo.InvariantCulture, out var amount) ? amount : 0;
    }
}
