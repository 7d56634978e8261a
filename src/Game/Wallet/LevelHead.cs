using System.Globalization;

namespace Gridwise.Wallet;

/// <summary>The player's level at a glance: the way to the next one, and what has been completed.</summary>
public sealed class LevelHead : Component
{
    // Set by the scene.
    public BrightnessBar Bar { get; set; } = null!;
    public Text WithinLevel { get; set; } = null!;
    public Text Puzzles { get; set; } = null!;
    public Text Days { get; set; } = null!;
    public Text Weeks { get; set; } = null!;
    public Text Specials { get; set; } = null!;

    /// <summary>Opens the whole page, or closes it.</summary>
    public Button More { get; set; } = null!;

    public void UpdateXP(bool animate)
    {
        var statistics = GameSaveManager.Stats;
        if (!statistics.XP_Active) return;
        Write(Puzzles, statistics.XP_Puzzles);
        Write(Days, statistics.XP_Days);
        Write(Weeks, statistics.XP_Weeks);
        Write(Specials, statistics.XP_SpecialIssues);
        WithinLevel.Value = $"{statistics.XP % Statistics.xpPointsPerLevel} of {Statistics.xpPointsPerLevel}";
        Bar.UpdateXP(animate);

        static void Write(Text text, int count) => text.Value = count.ToString("N0", CultureInfo.InvariantCulture);
    }
}
