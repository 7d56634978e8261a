using ImGuiNET;

namespace Gridwise.Adverts;

/// <summary>Manages the rewarded adverts: their rewards, and how many there are each day. Whatever offers one to the player asks here.</summary>
public sealed class VideoAds : Component
{
    private const string Key = "VideoAds.1";

    private static readonly LiveComponent<VideoAds> Live = new();

    /// <summary>After this many of the publisher's adverts, one of the magazine's own may be shown.</summary>
    private const int ShowsBetween = 7;

    private DailyAds record = new();
    private bool forDifficulty;
    private int sinceOwn;

    public static VideoAds? Instance => Live.Value;

    /// <summary>How many rewarded adverts the player has watched to the end, on all computers.</summary>
    public int TimesShown => record.Computers.Values.Sum(static counts => counts.All);

    public static int CoinReward => Settings.ShowCoins.Value;

    public static int TokenReward => Settings.ShowTokens.Value;

    /// <summary>Whether one is ready. None are offered during the tutorial.</summary>
    public static bool CanShowVideo => AdWrapper.Instance is { CanShowRewardedVideo: true } && !Tutorial.IsActive;

    private static int MostADay => Settings.ShowsADay.ValueOr(Settings.ShowsADayBefore);

    /// <summary>How many are left today for coins or tokens.</summary>
    public int ShowsLeft => Math.Max(0, MostADay - Today(static counts => counts.Shows));

    public bool CanOfferVideo => ShowsLeft > 0;

    /// <summary>Whether there is one left today for an easier start.</summary>
    public bool CanOfferFreeDifficulty => Today(static counts => counts.Difficulties) < Settings.EasyShowsADay.Value;

    /// <summary>The coins for watching an advert now; 0 if none is offered.</summary>
    public static int FreeCoins =>
        Instance is { CanOfferVideo: true } && CanShowVideo && GameSaveManager.Coins <= Settings.ShowsUpToCoins.Value ? CoinReward : 0;

    public static int FreeTokens =>
        Instance is { CanOfferVideo: true } && CanShowVideo && GameSaveManager.Tokens <= Settings.ShowsUpToTokens.Value ? TokenReward : 0;

    /// <summary>Whether an advert can be offered for an easier start.</summary>
    public static bool OffersDifficulty => Instance is { CanOfferFreeDifficulty: true } && CanShowVideo;

    /// <summary>Whether an advert of this format could open a puzzle now.</summary>
    public static bool CanOpenPuzzle(AdFormat kind) =>
        kind == AdFormat.Interstitial ? AdWrapper.Instance is { CanShowInterstitial: true } && !Tutorial.IsActive : CanShowVideo;

    /// <summary>Shows an advert that opens a puzzle. An interstitial does so even if it is closed early, and doesn't count towards the daily limit.</summary>
    public void ShowForPuzzle(AdFormat kind, PuzzleType type, Action<ShowEnd> action)
    {
        var prize = Prize.Puzzle(type);
        if (kind != AdFormat.Interstitial)
            Show(ended => AdWrapper.Instance?.ShowRewardedVideo(prize, ended), action);
        else
            Show(ended => AdWrapper.Instance?.ShowInterstitial(prize.Spot, end => ended(end == ShowEnd.Left ? ShowEnd.Seen : end)), action);
    }

    /// <summary>Shows an advert for coins or tokens. The callback comes in the same frame in which it ends, and has to pay the promised reward.</summary>
    public void ShowVideo(Prize prize, Action<ShowEnd> action)
    {
        if (!Show(ended => AdWrapper.Instance?.ShowRewardedVideo(prize, ended, IsOwnTurn()), action))
            return;
        if (VelmoraRewardedVideo.Instance is { ShowsOwn: true })
        {
            sinceOwn = 0;
            record.TimesOwn++;
            Save();
        }
        else if (++sinceOwn == ShowsBetween)
            ALM.Instance?.ReadyOwn();
    }

    /// <summary>Shows an advert, and turns the music off meanwhile.</summary>
    private static bool Show(Func<Action<ShowEnd>, bool?> show, Action<ShowEnd> action)
    {
        if (show(End) == true)
        {
            Music.Mute();
            return true;
        }
        action(ShowEnd.Left);
        return false;

        void End(ShowEnd end)
        {
            action(end);
            Music.Unmute();
        }
    }

    /// <summary>Whether to show one of the magazine's own adverts instead of the publisher's.
    /// That gets rarer the more of them the player has seen, and never happens from a popup or the wallet.</summary>
    private bool IsOwnTurn() =>
        sinceOwn >= ShowsBetween
        && PopupController.Instance?.IsVisible() != true
        && PopupController.Instance2?.IsVisible() != true
        && CurrencyPanel.instance is { IsOpen: false }
        && World.Random.Next(
            record.TimesOwn switch
            {
                < 4 => 10,
                < 8 => 15,
                _ => 30,
            }
        ) == 0;

    /// <summary>Credits the reward for an advert, and books it.</summary>
    /// <param name="from">The place on screen from which it flies to the balance.</param>
    /// <param name="line">The name of its line in the ledger.</param>
    public static void Pay(int coins, int tokens, Node? from = null, string? line = null) =>
        Transactions.Purchased(line ?? (coins > 0 ? "free.coins" : "free.tokens"), coins, tokens, from: from);

    /// <summary>Shows an advert for an easier start, which has its own daily limit.</summary>
    public void ShowVideoForDifficulty(PuzzleDifficulty difficulty, Action<ShowEnd> action)
    {
        forDifficulty = true;
        Show(ended => AdWrapper.Instance?.ShowRewardedVideo(Prize.Difficulty(difficulty), ended), action);
        forDifficulty &= AdWrapper.Instance is { IsShowingRewardedVideo: true };
    }

    /// <summary>Merges the counts from other computers.</summary>
    private void MergeNews()
    {
        if (GameSave_Cloud.ReadNews<DailyAds>(Key) is not { } theirs)
            return;
        // Each computer only increases its own counts, so the larger ones are the latest.
        foreach (var (name, counts) in theirs.Computers)
            if (counts.All > CountsOf(name).All)
                record.Computers[name] = counts;
        record.TimesOwn = Math.Max(record.TimesOwn, theirs.TimesOwn);
        Save();
    }

    protected override void OnCreated()
    {
        Live.Value = this;
        GameSaveManager.NewsRead.Listen(this, MergeNews);
        // Values from other computers may arrive before the first frame.
        record = GameSave_Cloud.PrepareObject<DailyAds>(Key);
    }

    protected override void OnStarted()
    {
        if (AdWrapper.Instance is { } wrapper)
            wrapper.OnDidShowRewardedVideoEvent += Count;
        World.Developer.Add("Shows", DrawDeveloperPage, DeveloperLayer.Services);
    }

    private static (int Year, int Day) DayNow => (GameSaveManager.TimeNow().Year, GameSaveManager.TimeNow().DayOfYear);

    private DailyAds.Counts CountsOf(string computer) => record.Computers.GetValueOrDefault(computer);

    /// <summary>The sum of today's counts of all computers.</summary>
    private int Today(Func<DailyAds.Counts, int> count) =>
        record.Computers.Where(static entry => IsOfToday(entry.Key, entry.Value)).Sum(entry => count(entry.Value));

    /// <summary>Whether counts are from today. If this computer's clock was set back, its counts still apply, unless it was wrong by years.
    /// Other computers' counts only apply on their exact day.</summary>
    private static bool IsOfToday(string computer, DailyAds.Counts counts) =>
        DayNow == (counts.Year, counts.Day)
        || computer == CloudSaveManager.ComputerName && DayNow.CompareTo((counts.Year, counts.Day)) < 0 && counts.Year <= DayNow.Year + 1;

    internal void Count(ShowEnd end)
    {
        var difficulty = forDifficulty;
        forDifficulty = false;
        if (end == ShowEnd.Left)
            return;
        var (name, own) = (CloudSaveManager.ComputerName, CountsOf(CloudSaveManager.ComputerName));
        if (!IsOfToday(name, own))
            own = new DailyAds.Counts(DayNow.Year, DayNow.Day, 0, 0, own.All);
        record.Computers[name] = own with
        {
            Shows = own.Shows + (difficulty ? 0 : 1),
            Difficulties = own.Difficulties + (difficulty ? 1 : 0),
            All = own.All + 1,
        };
        Save();
        GameSaveManager.Stats.WatchedRewardedVideo();
        AppsFlyerAssistant.RecordVideoWatched();
    }

    /// <summary>Saves the record. Also updates the sums, for the help desk and others who read the save.</summary>
    private void Save()
    {
        (record.year, record.dayOfYear) = DayNow;
        (record.dailyCount, record.timesFreeDifficultyUsed, record.timesInternalVideoShown) = (
            Today(static counts => counts.Shows),
            Today(static counts => counts.Difficulties),
            TimesShown
        );
        GameSave_Cloud.Save(record);
    }

    private void DrawDeveloperPage()
    {
        CP.Text(
            $"{Today(static counts => counts.Shows)} of {MostADay} for coins and tokens and "
                + $"{Today(static counts => counts.Difficulties)} of {Settings.EasyShowsADay.Value} for difficulties today; "
                + $"{TimesShown} in all, on {record.Computers.Count} computers"
        );
        CP.Text(CanShowVideo ? "One is ready" : "None is ready");
        if (World.Developer.LeavesBy("See one"))
            ShowVideo(Prize.Coins("Developer", 0), static _ => { });
        if (ImGui.Button("Begin the day anew"))
            Set(0, 0);
        if (ImGui.Button("Use up the day"))
            Set(MostADay, Settings.EasyShowsADay.Value);

        void Set(int shows, int difficulties)
        {
            foreach (var (name, counts) in record.Computers.ToList())
                record.Computers[name] = counts with { Shows = 0, Difficulties = 0 };
            record.Computers[CloudSaveManager.ComputerName] = new DailyAds.Counts(
                DayNow.Year,
                DayNow.Day,
                shows,
                difficulties,
                CountsOf(CloudSaveManager.ComputerName).All
            );
            Save();
        }
    }
}
