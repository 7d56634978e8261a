using System.Text.Json;
using Gridwise.Press.Economy;

namespace Gridwise.Player.Configuration;

/// <summary>All settings that can be changed from outside: their names there, who may change them, their defaults and bounds.</summary>
public static class Settings
{
    /// <summary>Low enough that adding up several such amounts doesn't overflow.</summary>
    private const int LargestAmount = 1_000_000;

    private static readonly Dictionary<string, Setting> ByName = [];

    // Prices and rewards. The defaults come from the press, which balances them.
    public static readonly Setting<int> StartCoins = Add("currency_start_coins", By.Publisher, PriceList.StartCoins, IsAmount, atOnce: true);
    public static readonly Setting<int> StartTokens = Add("currency_start_tokens", By.Publisher, PriceList.StartTokens, IsAmount, atOnce: true);
    public static readonly Setting<DailyReward> DailyReward = Add(
        "currency_daily_reward",
        By.Publisher,
        new DailyReward(new([.. PriceList.DailyReward])),
        static reward => reward.MakesSense
    );
    public static readonly Setting<PriceTable> TodaysPuzzle = Opening("daily_puzzle_cost_today", PriceList.PuzzleToday);
    public static readonly Setting<PriceTable> PastPuzzle = Opening("daily_puzzle_cost_past", PriceList.PuzzleOfAnUntouchedPage);
    public static readonly Setting<PriceTable> SpecialPuzzle = Opening("special_puzzle_cost", PriceList.PuzzleOfASpecialIssue);
    public static readonly Setting<PriceTable> EasyStart = EasierStart("playmode_cost_superquick");
    public static readonly Setting<PriceTable> MediumStart = EasierStart("playmode_cost_quick");
    public static readonly Setting<PriceTable> SolvedDaily = Reward("puzzlecomplete_reward_daily", PriceList.SolvedDaily);
    public static readonly Setting<PriceTable> SolvedSpecial = Reward("puzzlecomplete_reward_special", PriceList.SolvedSpecial);

    // Shows and adverts.
    public static readonly Setting<int> ShowCoins = Amount("ads_watch_free_coins", PriceList.ShowCoins);
    public static readonly Setting<int> ShowTokens = Amount("ads_watch_free_tokens", PriceList.ShowTokens);

    /// <summary>Players who have more than this are offered no shows for coins or tokens: prices mean nothing to those with plenty.</summary>
    public static readonly Setting<int> ShowsUpToCoins = Amount("ads_watch_free_max_coins", PriceList.PlentyOfCoins);
    public static readonly Setting<int> ShowsUpToTokens = Amount("ads_watch_free_max_tokens", PriceList.PlentyOfTokens);
    public static readonly Setting<int> ShowsADay = Amount("ads_watch_free_dailylimit", PriceList.ShowsADay);

    /// <summary>An older name for the same setting.</summary>
    public static readonly Setting<int> ShowsADayBefore = Amount("daily_video_ads", PriceList.ShowsADay);
    public static readonly Setting<int> EasyShowsADay = Amount("daily_difficulty_ads", PriceList.EasyShowsADay);
    public static readonly Setting<int> TodaysTilesForShows = Amount("ads_to_play_todays_puzzles", 1);
    public static readonly Setting<int> PastTilesForShows = Amount("ads_to_play_daily_puzzles", 0);

    /// <summary>What opens these tiles: "interstitial" for an advert, anything else for a rewarded show.</summary>
    public static readonly Setting<string> ShowForTodaysTiles = Add("ad_type_for_todays_puzzles", By.Publisher, "");
    public static readonly Setting<string> ShowForPastTiles = Add("ad_type_for_daily_puzzles", By.Publisher, "");
    public static readonly Setting<ShowLimits> ShowLimits = Add(
        "puzzlecomplete_watch_ads_reward",
        By.Publisher,
        new ShowLimits(currency_max_coins: PriceList.PlentyOfCoins, currency_max_tokens: PriceList.PlentyOfTokens),
        static limits => limits.MakesSense
    );
    public static readonly Setting<int> AdvertsFromDay = Amount("ads_interstitials_firstavailable_days", 1);
    public static readonly Setting<int> AdvertsFromPuzzle = Amount("ads_interstitials_firstavailable_puzzles", 10);
    public static readonly Setting<int> SecondsBetweenAdverts = Amount("ads_time_between_interstitials", 300);

    /// <summary>An older name for the same setting.</summary>
    public static readonly Setting<int> SecondsBetweenAdvertsBefore = Amount("interstitial_timebetweenads", 300);

    // Questions, surveys and tournaments.
    public static readonly Setting<bool> AsksToSignIn = Add("popup_request_signin", By.Publisher, false);
    public static readonly Setting<int> ReviewFromPuzzle = Amount("review_firstavailable_puzzles", 10);
    public static readonly Setting<bool> HasSurveys = Add("tapresearch_available", By.Publisher, true);
    public static readonly Setting<bool> HasTournaments = Add("tournaments_available", By.Publisher, true);
    public static readonly Setting<bool> FollowsScores = Add("tournaments_monitor_scores", By.Publisher, true);

    // The publisher's addresses and notices.
    public static readonly Setting<string> LatestVersion = Text("latest_version", By.Publisher, "1.3", static version => Version.TryParse(version, out _));
    public static readonly Setting<string> LatestVersionPage = Page("latest_version_page", By.SurePublisher);
    public static readonly Setting<string> UpdateAddress = Page("update_address", By.SurePublisher);
    public static readonly Setting<string> ReviewAddress = Page("review_address");
    public static readonly Setting<string> StoreAddress = Page("store_address");
    public static readonly Setting<string> TournamentKey = Told("tournament_key");

    /// <summary>The host of the web pages about events.</summary>
    public static readonly Setting<string> EventAddress = Page("event_address", secure: true);

    /// <summary>Notices that come with the hosted configuration.</summary>
    public static readonly Setting<IReadOnlyList<JsonElement>> Notices = Add<IReadOnlyList<JsonElement>>("notices", By.Publisher, []);

    /// <summary>The server's address. Passwords are sent there, so it is only accepted over a secure connection.</summary>
    public static readonly Setting<string> Server = Told("server", By.SurePublisher);

    /// <summary>Is told which of the publisher's other games players look at.</summary>
    public static readonly Setting<string> TrackAddress = Page("track_address");

    /// <summary>Turns off signing in with Facebook.</summary>
    public static readonly Setting<bool> NoFacebook = Told("disable_facebook_connect", By.Publisher, false);

    /// <summary>Offers no longer open by themselves.</summary>
    public static readonly Setting<bool> NoOffersByThemselves = Told("disable_tapjoy_firsttimeondailypage", By.Publisher, false);

    /// <summary>Which parts of the publisher's server are used.</summary>
    public static readonly Setting<RemoteConfig_Firebase> ServerParts = Add("firebase", By.Publisher, new RemoteConfig_Firebase(true, true, true, true, true));

    // Switches for testers, on by default.
    public static readonly Setting<bool> Ads_Banners = Switch(nameof(Ads_Banners));
    public static readonly Setting<bool> Ads_Interstitials = Switch(nameof(Ads_Interstitials));
    public static readonly Setting<bool> Ads_Internal = Switch(nameof(Ads_Internal));
    public static readonly Setting<bool> Ads_Rewarded = Switch(nameof(Ads_Rewarded));
    public static readonly Setting<bool> Ads_Tapjoy = Switch(nameof(Ads_Tapjoy));
    public static readonly Setting<bool> Ads_TapResearch = Switch(nameof(Ads_TapResearch));
    public static readonly Setting<bool> Analytics_Firebase = Switch(nameof(Analytics_Firebase));
    public static readonly Setting<bool> Audio_Music = Switch(nameof(Audio_Music));
    public static readonly Setting<bool> Audio_SFX = Switch(nameof(Audio_SFX));
    public static readonly Setting<bool> Firebase_Auth = Switch(nameof(Firebase_Auth));
    public static readonly Setting<bool> Firebase_AutoBackup = Switch(nameof(Firebase_AutoBackup));
    public static readonly Setting<bool> Firebase_AutoSetup = Switch(nameof(Firebase_AutoSetup));
    public static readonly Setting<bool> Firebase_Database = Switch(nameof(Firebase_Database));
    public static readonly Setting<bool> Firebase_Firestore = Switch(nameof(Firebase_Firestore));
    public static readonly Setting<bool> Game_AskForReview = Switch(nameof(Game_AskForReview));
    public static readonly Setting<bool> Game_Events = Switch(nameof(Game_Events));
    public static readonly Setting<bool> Game_HotOffThePress = Switch(nameof(Game_HotOffThePress));
    public static readonly Setting<bool> Game_NewDay = Switch(nameof(Game_NewDay));
    public static readonly Setting<bool> Game_PrintsMonths = Switch(nameof(Game_PrintsMonths));
    public static readonly Setting<bool> Game_ShowMiniPuzzles = Switch(nameof(Game_ShowMiniPuzzles));
    public static readonly Setting<bool> Game_Tutorial = Switch(nameof(Game_Tutorial));
    public static readonly Setting<bool> Game_Welcome = Switch(nameof(Game_Welcome));
    public static readonly Setting<bool> Messaging_Local = Switch(nameof(Messaging_Local));
    public static readonly Setting<bool> Messaging_Notices = Switch(nameof(Messaging_Notices));
    public static readonly Setting<bool> Save_Cloud = Switch(nameof(Save_Cloud));
    public static readonly Setting<bool> Save_Firestore = Switch(nameof(Save_Firestore));
    public static readonly Setting<bool> Save_Puzzles = Switch(nameof(Save_Puzzles));
    public static readonly Setting<bool> Save_Settings = Switch(nameof(Save_Settings));
    public static readonly Setting<bool> Service_ALMax = Switch(nameof(Service_ALMax));
    public static readonly Setting<bool> Service_AWS = Switch(nameof(Service_AWS));
    public static readonly Setting<bool> Service_Cloud = Switch(nameof(Service_Cloud));
    public static readonly Setting<bool> Service_MoreGames = Switch(nameof(Service_MoreGames));
    public static readonly Setting<int> Game_FrameRate = Add(nameof(Game_FrameRate), By.Tester, 60, static rate => rate is >= 10 and <= 240);

    public static IReadOnlyCollection<Setting> All => ByName.Values;

    public static Setting? Find(string name) => ByName.GetValueOrDefault(name);

    internal static bool IsAmount(int amount) => amount is >= 0 and <= LargestAmount;

    internal static int Sound(int amount) => Math.Clamp(amount, 0, LargestAmount);

    private static Setting<T> Add<T>(string name, By by, T usual, Func<T, bool>? makesSense = null, bool atOnce = false)
        where T : notnull => Add(new Setting<T>(name, by, usual, makesSense) { HoldsAtOnce = atOnce });

    private static Setting<T> Add<T>(Setting<T> setting)
        where T : notnull
    {
        ByName.Add(setting.Name, setting);
        return setting;
    }

    private static Setting<int> Amount(string name, int usual) => Add(name, By.Publisher, usual, IsAmount);

    /// <summary>A price in tokens for opening a puzzle, which is the same for all kinds.</summary>
    private static Setting<PriceTable> Opening(string name, int tokens) =>
        Prices(name, PriceTable.Of(PriceTable.NoKind, tokens), static prices => prices.HasKinds
                ? $"It is the same for all kinds of puzzle, so only \"{PriceTable.NoKind}\" counts."
            : prices.Find(PriceTable.NoKind) is { Tokens: null } ? "Puzzles are opened with tokens, so coins don't count."
            : prices.Highest <= GameSaveManager.FreeTokensUpTo ? null
            : $"Free tokens come up to {GameSaveManager.FreeTokensUpTo}. Players who have no others can't pay {prices.Highest}, however long they wait.");

    private static Setting<PriceTable> EasierStart(string name) =>
        Prices(name, PriceTable.Empty, static prices =>
            prices.Find(PriceTable.NoKind) is null ? null : $"\"{PriceTable.NoKind}\" doesn't count here. For all kinds, write \"{PriceTable.OtherKinds}\"."
        );

    /// <summary>The reward for a solved puzzle. Coins that aren't given come from the content, but tokens don't.</summary>
    private static Setting<PriceTable> Reward(string name, int tokens) =>
        Prices(name, PriceTable.Of(PriceTable.OtherKinds, tokens), static rewards =>
            rewards.Find(PriceTable.OtherKinds)?.Tokens is null
                ? $"Solved puzzles then bring no tokens. Those for all kinds belong under \"{PriceTable.OtherKinds}\"."
                : null
        );

    private static Setting<PriceTable> Prices(string name, PriceTable usual, Func<PriceTable, string?> doubts) =>
        Add(new Setting<PriceTable>(name, By.Publisher, usual, static prices => prices.MakesSense) { Doubts = prices => prices.Unknown ?? doubts(prices) });

    /// <summary>The address of a web page that players can open.</summary>
    private static Setting<string> Page(string name, By by = By.Publisher, bool secure = false) =>
        Text(name, by, "https://example.org", address => WebBrowser.FindPage(address) is { } page && (!secure || page.Scheme == Uri.UriSchemeHttps));

    /// <summary>A text that is empty by default, and otherwise has a certain form.</summary>
    private static Setting<string> Text(string name, By by, string example, Func<string, bool> makesSense) =>
        Add(new Setting<string>(name, by, "", text => text.Length == 0 || makesSense(text)) { HoldsAtOnce = true, Example = example });

    private static Setting<string> Told(string name, By by = By.Publisher) => Told(name, by, "");

    private static Setting<T> Told<T>(string name, By by, T usual)
        where T : notnull => Add(name, by, usual, atOnce: true);

    private static Setting<bool> Switch(string name) => Add(name, By.Tester, true);
}

/// <summary>The reward in tokens for the first, second ... day of a streak.</summary>
public sealed record DailyReward(DailyReward.Streak? None)
{
    public int[] Days => None?.Tokens ?? [];

    public bool MakesSense => None?.Tokens?.All(Settings.IsAmount) != false;

    public sealed record Streak(int[]? Tokens);
}

/// <summary>Which parts of the publisher's server are used. If only some are named, the others are off.</summary>
public sealed record RemoteConfig_Firebase(bool auth, bool analytics, bool database, bool firestore, bool remotecontent);
