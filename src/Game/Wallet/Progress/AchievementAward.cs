using System.Globalization;

namespace Gridwise.Wallet;

/// <summary>What one ladder of achievements made of a solved puzzle.</summary>
/// <param name="CustomType">The ladder, where it counts no kind of puzzle.</param>
/// <param name="IsNew">The level has just been reached.</param>
public sealed record AchievementAward(PuzzleType Puzzle, Achievement.CustomTypes CustomType, int Level, bool IsNew, int Coins, int Tokens)
{
    /// <summary>Reads "7", a level that stays, or "8:100.5", a new one with its coins and tokens.</summary>
    public static AchievementAward Read(string text, PuzzleType puzzle, Achievement.CustomTypes ladder)
    {
        var colon = text.IndexOf(':');
        _ = int.TryParse(colon < 0 ? text : text[..colon], NumberStyles.None, CultureInfo.InvariantCulture, out var level);
        var (coins, tokens) = colon < 0 ? (0, 0) : Achievement.ReadReward(text[(colon + 1)..]);
        return new(puzzle, ladder, level, colon >= 0, coins, tokens);
    }
}
