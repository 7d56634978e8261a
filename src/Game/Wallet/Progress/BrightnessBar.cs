using System.Collections;

namespace Gridwise.Wallet;

/// <summary>The level bar: the player's points and level, and the progress to the next one.
/// New points fill it up, from the start again for each level.</summary>
public sealed class BrightnessBar : Component
{
    private const float LargestReward = 1000;
    private const float SmallestShare = 0.1f;
    private const float FirstFill = 0.4f;
    private const float FillForEachLevel = 0.3f;
    private const float LongestFill = 2.5f;

    private Routine? animatingCR;
    private float currentProgress;
    private int currentLevel;
    private int currentXP;

    // Set by the scene. A bar can leave out some of these.
    public required ProgressBar progressBar { get; init; }
    public Text? XPValue { get; set; }
    public Text? LevelDescription { get; set; }
    public Text? LevelNumber { get; set; }
    public Text? PointsToNextLevel { get; set; }

    /// <summary>The medal that jumps when a new level is reached.</summary>
    public AnimateBarLevelUp? animateLevelUp { get; set; }

    /// <summary>The points that the bar currently shows.</summary>
    public int RewardValue { get; private set; }

    public void UpdateXP(bool animate) => ShowPreviousXP(0, animate);

    /// <summary>Shows the bar without the latest points.</summary>
    public void ShowPreviousXP(int offset, bool animate)
    {
        if (!GameSaveManager.Stats.XP_Active)
            return;
        GoTo(GameSaveManager.Stats.XP - offset, animate && currentXP != 0);
    }

    public void AddToPreviousXP(int amount)
    {
        if (GameSaveManager.Stats.XP_Active)
            GoTo(RewardValue + amount, true);
    }

    /// <summary>Uses the bar for the points of a reward, until these are added to the level.</summary>
    /// <returns>The text for the points.</returns>
    public string SetRewardAmount(int amount)
    {
        if (XPValue is null)
            return "";
        RewardValue = amount;
        progressBar.Node.Active = true;
        progressBar.Share = amount == 0 ? 0 : Math.Clamp(amount / LargestReward + SmallestShare, SmallestShare, 1);
        XPValue.Color = Theme.GoldOnColour;
        return XPValue.Value = $"+{xpToString(amount)}";
    }

    /// <summary>Empties the bar after its points were added to the level. The number of points stays visible.</summary>
    public void SetRewardAmountEnd(int amount)
    {
        if (XPValue is null)
            return;
        progressBar.Node.Active = false;
        (RewardValue, XPValue.Color, XPValue.Value) = (amount, Theme.Chosen, xpToString(amount));
    }

    /// <summary>Formats points, with commas in large numbers.</summary>
    public static string xpToString(int points) => points > 9999 ? Numbers.Grouped(points) : Numbers.Text(points);

    public static string Named(int points) => StringTable.Get(points == 1 ? "level_points.one" : "level_points", xpToString(points));

    protected override void OnDisabled()
    {
        if (animatingCR is { Done: false })
            GoTo(RewardValue, false);
    }

    private void GoTo(int points, bool animate)
    {
        animatingCR?.Stop();
        RewardValue = points;
        Statistics.ComputeLevelAndProgress(points, out var level, out var progress, out _);
        if (animate && Node.ActiveInTree)
            animatingCR = Run(Fill(points, level, progress));
        else
            Show(points, level, progress, false);
    }

    private IEnumerator Fill(int points, int level, float progress)
    {
        var (fromPoints, fromLevel, fromProgress) = (currentXP, currentLevel, currentProgress);
        var duration = Math.Min(LongestFill, FirstFill + FillForEachLevel * Math.Max(0, level - fromLevel));
        var end = progress + level - fromLevel;
        if (points != fromPoints)
            yield return Animations.Steps(duration, ShowAt);
        Show(points, level, progress, true);

        void ShowAt(float time)
        {
            var share = Curve.Ease(time);
            var fill = fromProgress + (end - fromProgress) * share;
            Show(
                fromPoints + (int)(share * (points - fromPoints)),
                Math.Max(fromLevel, fromLevel + (int)MathF.Ceiling(fill) - 1),
                fill > 1 ? fill - MathF.Ceiling(fill) + 1 : fill,
                true
            );
        }
    }

    private void Show(int points, int level, float progress, bool celebrate)
    {
        var gained = celebrate && level > currentLevel;
        (currentXP, currentLevel, currentProgress) = (points, level, progress);
        progressBar.Share = progress;
        if (XPValue is not null)
            XPValue.Value = xpToString(points);
        var number = Numbers.Grouped(level);
        if (LevelDescription is not null)
            LevelDescription.Value = StringTable.Get("level_name", number);
        if (PointsToNextLevel is not null)
            PointsToNextLevel.Value = StringTable.Get("level_next", Named(Statistics.xpPointsPerLevel - points % Statistics.xpPointsPerLevel));
        if (gained && animateLevelUp is not null)
            animateLevelUp.Play(number);
        else if (!celebrate || animateLevelUp is not { Enabled: true })
        {
            if (LevelNumber is not null)
                LevelNumber.Value = number;
        }
    }
}
