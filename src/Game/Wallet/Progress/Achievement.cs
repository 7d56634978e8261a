using System.Collections;

namespace Gridwise.Wallet;

/// <summary>A row with the player's progress in one kind of achievement.</summary>
public sealed class Achievement : AchievementRecord
{
    private const float DetailsTime = 1.4f;

    private int lowest;
    private int highest;
    private string reward = "";
    private bool isFormer;

    // Set by the scene.
    public Text Title { get; set; } = null!;
    public Text LevelDescription { get; set; } = null!;
    public Text Description { get; set; } = null!;
    public Text MinText { get; set; } = null!;
    public Text MaxText { get; set; } = null!;

    /// <summary>The badge. It is faded as long as there is no progress.</summary>
    public LevelBadge LevelIcon { get; set; } = null!;
    public ProgressBar ProgressBar { get; set; } = null!;
    public Button Button { get; set; } = null!;

    /// <summary>The box with the next level and its reward.</summary>
    public Tween nextLevel { get; set; } = null!;
    public LevelBadge nextLevelIcon { get; set; } = null!;
    public Text nextLevelDescription { get; set; } = null!;
    public Text nextLevelAmount { get; set; } = null!;

    public PuzzleType Puzzle { get; private set; }

    /// <summary>What the achievement counts, if that isn't a kind of puzzle.</summary>
    public CustomTypes CustomType { get; private set; }

    public int CurrentLevel { get; private set; } = 1;

    /// <summary>How many the player has completed.</summary>
    public int Completed { get; private set; }

    /// <summary>How many more are needed for the next level.</summary>
    public int nextLevelIn { get; private set; }

    public string LevelName => PuzzleDataManager.GetAchievementLevelName(CurrentLevel);

    public string NextLevelLine => StringTable.Get("ladder_next", StringTable.Count(Unit, nextLevelIn));

    private string Unit =>
        CustomType switch
        {
            CustomTypes.DailyPages or CustomTypes.SpecialPage => "count_pages",
            CustomTypes.Issues or CustomTypes.SpecialIssues => "count_issues",
            _ => "count_puzzles",
        };

    public void Count(PuzzleType puzzle) => (Puzzle, CustomType) = (puzzle, CustomTypes.Undefined);

    public void Count(CustomTypes ladder) => (Puzzle, CustomType) = (PuzzleType.Custom, ladder);

    public void Count(AchievementAward award)
    {
        if (award.CustomType == CustomTypes.Undefined)
            Count(award.Puzzle);
        else
            Count(award.CustomType);
    }

    /// <summary>Shows the current progress. The offset only moves the bar, to the value at which its animation starts.</summary>
    public void UpdateFromStats(int valueOffset) => Read(0, valueOffset);

    /// <summary>Shows the progress in the previous level, if a new one was just reached.</summary>
    public void UpdateFromStats_Previous(int valueOffset) => Read(1, valueOffset);

    /// <summary>Animates the bar by the one that was just completed.</summary>
    public IEnumerator AnimateProgressBar(float duration)
    {
        var end = Math.Min(highest, Completed);
        return Animations.Steps(duration, share => ShowValue(end - 1 + Curve.Ease(share)));
    }

    public void Clicked()
    {
        Sfx.Play("SelectPuzzle");
        Button.Interactable = false;
        nextLevel.Node.Active = true;
        nextLevel.Open();
        CallLater(nextLevel.Close, DetailsTime);
    }

    protected override void OnCreated()
    {
        Button.Clicked += Clicked;
        nextLevel.CloseDone += HideDetails;
        HideDetails();
    }

    protected override void OnDisabled() => HideDetails();

    private void Read(int levelsBack, int valueOffset)
    {
        // The next level is just being reached, so its reward isn't shown then.
        isFormer = levelsBack > 0;
        var statistics = GameSaveManager.Stats;
        if (CustomType != CustomTypes.Undefined)
        {
            CurrentLevel = Math.Max(1, statistics.getAchievementLevelCustom(CustomType) - levelsBack);
            Completed = statistics.getAchievementCustomCount(CustomType);
            Statistics.getAchievementCustomRange(CustomType, CurrentLevel, out lowest, out highest, out reward);
        }
        else
        {
            CurrentLevel = Math.Max(1, statistics.getAchievementLevel(Puzzle) - levelsBack);
            Completed = statistics.GetPuzzleCount(Puzzle);
            Statistics.getAchievementPuzzleRange(Puzzle, CurrentLevel, out lowest, out highest, out reward);
        }
        // If the level is already exceeded, the next one completed will reach it.
        nextLevelIn = Math.Max(1, highest - Completed);
        Configure(valueOffset);
    }

    private void Configure(int valueOffset)
    {
        Title.Value = NameOf(Puzzle, CustomType);
        (LevelDescription.Value, LevelDescription.Color) = (LevelName, LevelBadge.TintOf(CurrentLevel));
        (LevelIcon.Level, nextLevelIcon.Level) = (CurrentLevel, CurrentLevel + 1);
        LevelIcon.Sign = nextLevelIcon.Sign = CustomType switch
        {
            CustomTypes.Undefined => PuzzleDataManager.GetPuzzleIcon(Puzzle),
            CustomTypes.DailyPages => "calendar",
            CustomTypes.SpecialPage => "star",
            _ => "trophy",
        };
        LevelIcon.Alpha = Completed > 0 ? 1 : 0.35f;
        MinText.Value = Numbers.Text(lowest);
        MaxText.Value = Numbers.Text(highest);
        Description.Value = NextLevelLine;
        var value = Completed + valueOffset;
        ShowValue(valueOffset != 0 && value >= highest ? highest - 1 : value);
        var (coins, tokens) = ReadReward(reward);
        Button.Interactable = !isFormer && coins + tokens > 0;
        nextLevelDescription.Value = PuzzleDataManager.GetAchievementLevelName(CurrentLevel + 1);
        nextLevelAmount.Value = string.Join(" & ", new[] { Some(tokens, "count_tokens"), Some(coins, "count_coins") }.Where(static words => words.Length > 0));

        static string Some(int amount, string what) => amount < 1 ? "" : StringTable.Count(what, amount);
    }

    private void ShowValue(float value) => ProgressBar.Share = highest > lowest ? (value - lowest) / (highest - lowest) : 0;

    private void HideDetails()
    {
        nextLevel.Set(false);
        nextLevel.Node.Active = false;
        Button.Interactable = !isFormer && reward.Length > 0;
    }
}
