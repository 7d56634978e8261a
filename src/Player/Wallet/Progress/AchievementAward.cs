using System.Globalization;

namespace Gridwise.Player.Wallet;

/// <summary>The player's progress on an achievement ladder after a solved puzzle.</summary>
/// <param name="CustomType">The ladder, if it doesn't count a kind of puzzle.</param>
/// <param name="IsNew">Whether the level has just been reached.</param>
public sealed record AchievementAward(PuzzleType Puzzle, AchievementRecord.CustomTypes CustomType, int Level, bool IsNew, int Coins, int Tokens)
{
    /// <summary>Creates the award for a level that has just been reached, with the reward for completing the one before.</summary>
    public static AchievementAward Reached(PuzzleType puzzle, AchievementRecord.CustomTypes ladder, int level)
    {
        var (coins, tokens) = AchievementRecord.ReadReward(AchievementLadder.Reward(level - 1));
        return new(puzzle, ladder, level, true, coins, tokens);
    }

    public bool Pays => Coins + Tokens > 0;

    /// <summary>The names of the ladder and the level, such as "Sudoku - Novice".</summary>
    public string Description => $"{AchievementRecord.NameOf(Puzzle, CustomType)} - {PuzzleDataManager.GetAchievementLevelName(Level)}";

    /// <summary>The format for analytics: "7" for an unchanged level, or "8:100.5" for a new one with its coins and tokens.</summary>
    public override string ToString() =>
        IsNew ? string.Create(CultureInfo.InvariantCulture, $"{Level}:{Coins}.{Tokens}") : Level.ToString(CultureInfo.InvariantCulture);
}
