namespace Gridwise.Wallet;

/// <summary>A summary of the player's level: the progress to the next one, and the numbers of puzzles, pages and issues completed.</summary>
public sealed class LevelHead : Component
{
    public required BrightnessBar Bar { get; init; }
    public required Text WithinLevel { get; init; }
    public required Fact Puzzles { get; init; }
    public required Fact Days { get; init; }
    public required Fact Weeks { get; init; }
    public required Fact Specials { get; init; }

    /// <summary>Opens or closes the whole page.</summary>
    public required Button More { get; init; }

    public void UpdateXP(bool animate)
    {
        var statistics = GameSaveManager.Stats;
        if (!statistics.XP_Active)
            return;
        Puzzles.Show(statistics.XP_Puzzles);
        Days.Show(statistics.XP_Days);
        Weeks.Show(statistics.XP_Weeks);
        Specials.Show(statistics.XP_SpecialIssues);
        WithinLevel.Value = StringTable.Get("level_within", statistics.XP % Statistics.xpPointsPerLevel, Statistics.xpPointsPerLevel);
        Bar.UpdateXP(animate);
    }

    /// <summary>A number, and the name of the text that follows it.</summary>
    public sealed record Fact(Text Count, Text What, string Words)
    {
        public void Show(int count)
        {
            Count.Value = Numbers.Grouped(count);
            What.Value = StringTable.Count(Words, count);
        }
    }
}
