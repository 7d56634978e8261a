namespace Gridwise.Wallet;

/// <summary>The player's level at a glance: the way to the next one, and what has been completed.</summary>
public sealed class LevelHead : Component
{
    // Set by the scene.
    public BrightnessBar Bar { get; set; } = null!;
    public Text WithinLevel { get; set; } = null!;
    public Fact Puzzles { get; set; } = null!;
    public Fact Days { get; set; } = null!;
    public Fact Weeks { get; set; } = null!;
    public Fact Specials { get; set; } = null!;

    /// <summary>Opens the whole page, or closes it.</summary>
    public Button More { get; set; } = null!;

    public void UpdateXP(bool animate)
    {
        var statistics = GameSaveManager.Stats;
        if (!statistics.XP_Active) return;
        Puzzles.Show(statistics.XP_Puzzles);
        Days.Show(statistics.XP_Days);
        Weeks.Show(statistics.XP_Weeks);
        Specials.Show(statistics.XP_SpecialIssues);
        WithinLevel.Value = StringTable.Get("level_within", statistics.XP % Statistics.xpPointsPerLevel, Statistics.xpPointsPerLevel);
        Bar.UpdateXP(animate);
    }

    /// <summary>How many of something, and the name of the words for it.</summary>
    public sealed record Fact(Text Count, Text What, string Words)
    {
        public void Show(int count)
        {
            Count.Value = Numbers.Grouped(count);
            What.Value = StringTable.Count(Words, count);
        }
    }
}
