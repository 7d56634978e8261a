using ImGuiNET;

namespace Gridwise.Adverts;

/// <summary>The budget of shows that pay: what they bring, and how many there are in a day. What is offered to the player is asked here.</summary>
public sealed class VideoAds : Component
{
    private const string Key = "VideoAds.1";

    private static readonly LiveComponent<VideoAds> Live = new();

    /// <summary>After so many of a publisher's shows the magazine's own has a chance again.</summary>
    private const int ShowsBetween = 7;

    private DailyAds record = new();
    private bool forDifficulty;
    private int sinceOwn;

    public static VideoAds? Instance => Live.Value;

    /// <summary>How many shows the player has seen to their end, on all computers.</summary>
    public int TimesShown => record.Computers.Values.Sum(static counts => counts.All);

    public static int CoinReward => Settings.ShowCoins.Value;

    public static int TokenReward => Settings.ShowTokens.Value;

    /// <summary>Whether one is ready. Newcomers have enough to look at.</summary>
    public static bool CanShowVideo => AdWrapper.Instance is { CanShowRewardedVideo: true } && !Tutorial.IsActive;

    private static int MostADay => Settings.ShowsADay.ValueOr(Settings.ShowsADayBefore);

    /// <summary>How many the day has left for coins or tokens.</summary>
    public int ShowsLeft => Math.Max(0, MostADay - Today(static counts => counts.Shows));

    public bool CanOfferVideo => ShowsLeft > 0;

    /// <summary>Whether the day has one left for an easier start.</summary>
    public bool CanOfferFreeDifficulty => Today(static counts => counts.Difficulties) < Settings.EasyShowsADay.Value;

    /// <summary>The coins that a show would bring now; 0 when none is offered.</summary>
    public static int FreeCoins => Instance is { CanOfferVideo: true } && CanShowVideo && GameSaveManager.Coins <= Settings.ShowsUpToCoins.Value ? CoinReward : 0;

    public static int FreeTokens => Instance is { CanOfferVideo: true } && CanShowVideo && GameSaveManager.Tokens <= Settings.ShowsUpToTokens.Value ? TokenReward : 0;

    /// <summary>Whether a show can start a puzzle easier.</summary>
    public static bool OffersDifficulty => Instance is { CanOfferFreeDifficulty: true } && CanShowVideo;

    /// <summary>Whether one of a kind could open a puzzle now.</summary>
    public static bool CanOpenPuzzle(AdFormat kind) => kind == AdFormat.Interstitial ? AdWrapper.Instance is { CanShowInterstitial: true } && !Tutorial.IsActive : CanShowVideo;

    /// <summary>Shows what opens a puzzle. An advert that fills the window does so whenever it is closed, and isn't one of the day's shows.</summary>
    public void ShowForPuzzle(AdFormat kind, PuzzleType type, Action<ShowEnd> action)
    {
        var prize = Prize.Puzzle(type);
        if (kind != AdFormat.Interstitial) Show(ended => AdWrapper.Instance?.ShowRewardedVideo(prize, ended), action);
        else Show(ended => AdWrapper.Instance?.ShowInterstitial(prize.Spot, end => ended(end == ShowEnd.Left ? ShowEnd.Seen : end)), action);
    }

    /// <summary>Shows one for coins or tokens. Whoever asked is told the end in the same frame, and pays in it what he has promised.</summary>
    public void ShowVideo(Prize prize, Action<ShowEnd> action)
    {
        if (!Show(ended => AdWrapper.Instance?.ShowRewardedVideo(prize, ended, IsOwnTurn()), action)) return;
        if (VelmoraRewardedVideo.Instance is { ShowsOwn: true })
        {
            sinceOwn = 0;
            record.TimesOwn++;
            Save();
        }
        else if (++sinceOwn == ShowsBetween) ALM.Instance?.ReadyOwn();
    }

    /// <summary>What the player has asked for has no music beside it.</summary>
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

    /// <summary>Now and then the magazine's own takes the place of a publisher's: the more seldom, the better the player knows it. Never from a popup or the purse.</summary>
    private bool IsOwnTurn() => sinceOwn >= ShowsBetween && PopupController.Instance?.IsVisible() != true && PopupController.Instance2?.IsVisible() != true && CurrencyPanel.instance is { IsOpen: false }
        && World.Random.Next(record.TimesOwn switch { < 4 => 10, < 8 => 15, _ => 30 }) == 0;

    /// <summary>Pays what a show has brought, and books it.</summary>
    /// <param name="from">Where it sets out for the purse.</param>
    public static void Pay(int coins, int tokens, Node? from = null) => Transactions.Purchased(coins > 0 ? "free.coins" : "free.tokens", coins, tokens, from: from);

    /// <summary>Shows one for an easier start, which the day counts by itself.</summary>
    public void ShowVideoForDifficulty(PuzzleDifficulty difficulty, Action<ShowEnd> action)
    {
        forDifficulty = true;
        Show(ended => AdWrapper.Instance?.ShowRewardedVideo(Prize.Difficulty(difficulty), ended), action);
        forDifficulty &= AdWrapper.Instance is { IsShowingRewardedVideo: true };
    }

    /// <summary>Takes in how many the player has seen on other computers.</summary>
    private void MergeNews()
    {
        if (GameSave_Cloud.ReadNews<DailyAds>(Key) is not { } theirs) return;
        // Each computer only goes on with its own counts, so the larger ones are the newer.
        foreach (var (name, counts) in theirs.Computers)
            if (counts.All > CountsOf(name).All) record.Computers[name] = counts;
        record.TimesOwn = Math.Max(record.TimesOwn, theirs.TimesOwn);
        Save();
    }

    protected override void OnCreated()
    {
        Live.Value = this;
        GameSaveManager.NewsRead.Listen(this, MergeNews);
        // Other computers' news may come before the first frame.
        record = GameSave_Cloud.PrepareObject<DailyAds>(Key);
    }

    protected override void OnStarted()
    {
        if (AdWrapper.Instance is { } wrapper) wrapper.OnDidShowRewardedVideoEvent += Count;
        World.Developer.Add("Shows", DrawDeveloperPage, DeveloperLayer.Services);
    }

    private static (int Year, int Day) DayNow => (GameSaveManager.TimeNow().Year, GameSaveManager.TimeNow().DayOfYear);

    private DailyAds.Counts CountsOf(string computer) => record.Computers.GetValueOrDefault(computer);

    /// <summary>What all computers have counted today.</summary>
    private int Today(Func<DailyAds.Counts, int> count) => record.Computers.Where(static entry => IsOfToday(entry.Key, entry.Value)).Sum(entry => count(entry.Value));

    /// <summary>A new day begins at nothing. A clock that was set back begins none, unless it had been wrong by years; and another computer's takes nothing from this one.</summary>
    private static bool IsOfToday(string computer, DailyAds.Counts counts) =>
        DayNow == (counts.Year, counts.Day) || computer == CloudSaveManager.ComputerName && DayNow.CompareTo((counts.Year, counts.Day)) < 0 && counts.Year <= DayNow.Year + 1;

    internal void Count(ShowEnd end)
    {
        var difficulty = forDifficulty;
        forDifficulty = false;
        if (end == ShowEnd.Left) return;
        var (name, own) = (CloudSaveManager.ComputerName, CountsOf(CloudSaveManager.ComputerName));
        if (!IsOfToday(name, own)) own = new DailyAds.Counts(DayNow.Year, DayNow.Day, 0, 0, own.All);
        record.Computers[name] = own with { Shows = own.Shows + (difficulty ? 0 : 1), Difficulties = own.Difficulties + (difficulty ? 1 : 0), All = own.All + 1 };
        Save();
        GameSaveManager.Stats.WatchedRewardedVideo();
        AppsFlyerAssistant.RecordVideoWatched();
    }

    /// <summary>With the sums, for whoever reads the save.</summary>
    private void Save()
    {
        (record.year, record.dayOfYear) = DayNow;
        (record.dailyCount, record.timesFreeDifficultyUsed, record.timesInternalVideoShown) = (Today(static counts => counts.Shows), Today(static counts => counts.Difficulties), TimesShown);
        GameSave_Cloud.Save(record);
    }

    private void DrawDeveloperPage()
    {
        CP.Text($"{Today(static counts => counts.Shows)} of {MostADay} for coins and tokens and {Today(static counts => counts.Difficulties)} of {Settings.EasyShowsADay.Value} for difficulties today; {TimesShown} in all, on {record.Computers.Count} computers");
        CP.Text(CanShowVideo ? "One is ready" : "None is ready");
        if (World.Developer.LeavesBy("See one")) ShowVideo(Prize.Coins("Developer", 0), static _ => { });
        if (ImGui.Button("Begin the day anew")) Set(0, 0);
        if (ImGui.Button("Use up the day")) Set(MostADay, Settings.EasyShowsADay.Value);

        void Set(int shows, int difficulties)
        {
            foreach (var (name, counts) in record.Computers.ToList()) record.Computers[name] = counts with { Shows = 0, Difficulties = 0 };
            record.Computers[CloudSaveManager.ComputerName] = new DailyAds.Counts(DayNow.Year, DayNow.Day, shows, difficulties, CountsOf(CloudSaveManager.ComputerName).All);
            Save();
        }
    }
}
