using System.Text.Json.Nodes;
using System.Text.Json.Serialization;
using ImGuiNET;

namespace Gridwise.Adverts;

/// <summary>The budget of shows that pay: what they bring, and how many there are in a day. What is offered to the player is asked here.</summary>
public sealed class VideoAds : Component
{
    private const string Key = "VideoAds.1";

    private static readonly LiveComponent<VideoAds> Live = new();

    private GameSaveData record = new();
    private bool forDifficulty;

    public static VideoAds? Instance => Live.Value;

    /// <summary>How many shows the player has seen to their end, on all computers.</summary>
    public int TimesShown => record.timesInternalVideoShown;

    public static int CoinReward => GameConfigData.GetInt("ads_watch_free_coins", 0);

    public static int TokenReward => GameConfigData.GetInt("ads_watch_free_tokens", 0);

    /// <summary>Whether one is ready. Newcomers have enough to look at.</summary>
    public static bool CanShowVideo => AdWrapper.Instance is { CanShowRewardedVideo: true } && !Tutorial.IsActive;

    /// <summary>How many the day has left for coins or tokens.</summary>
    public int ShowsLeft => Math.Max(0, GameConfigData.GetInt("ads_watch_free_dailylimit", 0) - Today(record.dailyCount));

    public bool CanOfferVideo => ShowsLeft > 0;

    /// <summary>Whether the day has one left for an easier start.</summary>
    public bool CanOfferFreeDifficulty => Today(record.timesFreeDifficultyUsed) < GameConfigData.GetInt("daily_difficulty_ads", 0);

    /// <summary>The coins that a show would bring now; 0 when none is offered.</summary>
    public static int FreeCoins => Instance is { CanOfferVideo: true } && CanShowVideo && GameSaveManager.Coins <= ShowLimits.Now.currency_max_coins ? CoinReward : 0;

    public static int FreeTokens => Instance is { CanOfferVideo: true } && CanShowVideo && GameSaveManager.Tokens <= ShowLimits.Now.currency_max_tokens ? TokenReward : 0;

    /// <summary>Whether a show can start a puzzle easier.</summary>
    public static bool OffersDifficulty => Instance is { CanOfferFreeDifficulty: true } && CanShowVideo;

    /// <summary>Shows one. Whoever asked is told the end in the same frame, and pays in it what he has promised.</summary>
    public void ShowVideo(Prize prize, Action<ShowEnd> action)
    {
        if (AdWrapper.Instance?.ShowRewardedVideo(prize, action) != true) action(ShowEnd.Left);
    }

    /// <summary>Pays what a show has brought, and books it.</summary>
    /// <param name="from">Where it sets out for the purse.</param>
    public static void Pay(int coins, int tokens, Node? from = null)
    {
        Transactions.Purchased(coins > 0 ? "free.coins" : "free.tokens", coins, tokens);
        GameSaveManager.add_Coins(coins, from);
        GameSaveManager.add_Tokens(tokens, from);
        Analytics.Record_EarnedCurrency(coins, tokens);
    }

    /// <summary>Shows one for an easier start, which the day counts by itself.</summary>
    public void ShowVideoForDifficulty(PuzzleDifficulty difficulty, Action<ShowEnd> action)
    {
        forDifficulty = true;
        ShowVideo(Prize.Difficulty(difficulty), action);
        forDifficulty &= AdWrapper.Instance is { IsShowingRewardedVideo: true };
    }

    /// <summary>Takes in how many the player has seen on another computer.</summary>
    public void MergeNews()
    {
        if (GameSave_Cloud.ReadNews<GameSaveData>(Key) is not { } theirs) return;
        if (theirs.Day.CompareTo(record.Day) > 0) (record.Day, record.dailyCount, record.timesFreeDifficultyUsed) = (theirs.Day, 0, 0);
        if (theirs.Day == record.Day)
        {
            record.dailyCount = Math.Max(record.dailyCount, theirs.dailyCount);
            record.timesFreeDifficultyUsed = Math.Max(record.timesFreeDifficultyUsed, theirs.timesFreeDifficultyUsed);
        }
        record.timesInternalVideoShown = Math.Max(record.timesInternalVideoShown, theirs.timesInternalVideoShown);
        GameSave_Cloud.Save(record);
    }

    protected override void OnCreated()
    {
        Live.Value = this;
        // Other computers' news may come before the first frame.
        record = GameSave_Cloud.PrepareObject<GameSaveData>(Key);
    }

    protected override void OnStarted()
    {
        if (AdWrapper.Instance is { } wrapper) wrapper.OnDidShowRewardedVideoEvent += Count;
        World.Developer.Add("Shows", DrawDeveloperPage, DeveloperLayer.Services);
    }

    /// <summary>The counts as they read in the player's account.</summary>
    internal static JsonObject GetFSData(string saved)
    {
        var counts = GameSave_Cloud.Read<GameSaveData>(saved);
        return new JsonObject { ["DayOTYear"] = counts.dayOfYear, ["FreeCurrency"] = counts.dailyCount, ["FreeDifficulties"] = counts.timesFreeDifficultyUsed, ["LifeTime"] = counts.timesInternalVideoShown, ["Year"] = counts.year };
    }

    internal static string GotFSData(JsonNode data) => GameSave_Cloud.Write(new GameSaveData
    {
        dayOfYear = (int)data["DayOTYear"]!, dailyCount = (int)data["FreeCurrency"]!, timesFreeDifficultyUsed = (int)data["FreeDifficulties"]!, timesInternalVideoShown = (int)data["LifeTime"]!, year = (int)data["Year"]!,
    });

    private static (int Year, int Day) DayNow => (GameSaveManager.TimeNow().Year, GameSaveManager.TimeNow().DayOfYear);

    /// <summary>A new day begins at nothing. A clock that was set back begins none.</summary>
    private int Today(int count) => DayNow.CompareTo(record.Day) > 0 ? 0 : count;

    private void Count(ShowEnd end)
    {
        var difficulty = forDifficulty;
        forDifficulty = false;
        if (end == ShowEnd.Left) return;
        if (DayNow.CompareTo(record.Day) > 0) (record.Day, record.dailyCount, record.timesFreeDifficultyUsed) = (DayNow, 0, 0);
        if (difficulty) record.timesFreeDifficultyUsed++;
        else record.dailyCount++;
        record.timesInternalVideoShown++;
        GameSave_Cloud.Save(record);
        GameSaveManager.Stats.WatchedRewardedVideo();
        AppsFlyerAssistant.RecordVideoWatched();
    }

    private void DrawDeveloperPage()
    {
        CP.Text($"{record.dailyCount} for coins and tokens and {record.timesFreeDifficultyUsed} for difficulties on day {record.dayOfYear} of {record.year}; {record.timesInternalVideoShown} in all");
        CP.Text(CanShowVideo ? "One is ready" : "None is ready");
        if (World.Developer.LeavesBy("See one")) ShowVideo(Prize.Coins("Developer", 0), static _ => { });
        if (ImGui.Button("Begin the day anew")) Set(0, 0);
        if (ImGui.Button("Use up the day")) Set(GameConfigData.GetInt("ads_watch_free_dailylimit", 0), GameConfigData.GetInt("daily_difficulty_ads", 0));

        void Set(int shows, int difficulties)
        {
            (record.Day, record.dailyCount, record.timesFreeDifficultyUsed) = (DayNow, shows, difficulties);
            GameSave_Cloud.Save(record);
        }
    }

    private sealed class GameSaveData : GameSaveObject
    {
        public int year, dayOfYear, dailyCount, timesInternalVideoShown, timesFreeDifficultyUsed;

        /// <summary>The day that the counts belong to.</summary>
        [JsonIgnore]
        public (int Year, int Day) Day { get => (year, dayOfYear); set => (year, dayOfYear) = value; }
    }
}
