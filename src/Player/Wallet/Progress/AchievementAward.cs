using System.Globalization;

namespace Gridwise.Player.Wallet;

/// <summary>What one ladder of achievements made of a solved puzzle.</summary>
/// <param name="CustomType">The ladder, where it counts no kind of puzzle.</param>
/// <param name="IsNew">The level has just been reached.</param>
public sealed record AchievementAward(PuzzleType Puzzle, AchievementRecord.CustomTypes CustomType, int Level, bool IsNew, int Coins, int Tokens)
{
    /// <summary>A level that has just been reached, with what completing the one before it brings.</summary>
    public static AchievementAward Reached(PuzzleType puzzle, AchievementRecord.CustomTypes ladder, int level)
    {
        var (coins, tokens) = AchievementRecord.ReadReward(AchievementLadder.Reward(level - 1));
        return new(puzzle, ladder, level, true, coins, tokens);
    }

    public bool Pays => Coins + Tokens > 0;

    /// <summary>The ladder and the level by name, as "Sudoku - Novice".</summary>
    public string Description => $"{AchievementRecord.NameOf(Puzzle, CustomType)} - {PuzzleDataManager.GetAchievementLevelName(Level)}";

    /// <summary>As it is measured: "7", a level that stays, or "8:100.5", a new one with its coins and tokens.</summary>
    public override string ToString() => IsNew ? string.Create(CultureInfo.InvariantCulture, $"{Level}:{Coins}.{Tokens}") : Level.ToString(CultureInfo.InvariantCulture);
}
