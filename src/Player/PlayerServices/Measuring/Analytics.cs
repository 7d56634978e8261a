using System.Globalization;

namespace Gridwise.Player.PlayerServices;

/// <summary>Records analytics events. Their names, their parameters and the order of these must not change, as publishers rely on them.</summary>
public static partial class Analytics
{
    /// <summary>Receives each event with its parameters.</summary>
    public static readonly WorldLocal<Action<string, ReadOnlySpan<(string Name, object? Value)>>?> Writer = new();

    private static readonly WorldLocal<bool> initialised = new();

    /// <summary>Starts recording, once the game is playable. Earlier events are dropped.</summary>
    public static void Initialize()
    {
        if (initialised.Value)
            return;
        initialised.Value = true;
        if (OrreryAnalytics.InstanceExists)
            OrreryAnalytics.Instance.Initialize(Firebase_Auth.Instance?.User?.Id ?? "");
    }

    // Screens and sessions

    public static void Record_CurrentScreen(string screenName, string? extra = null)
    {
        Log("screen_view", ("screen_name", screenName), ("screen_class", "in-game"));
        Firebase_Crashlytics.SetCustomKey("SCREEN", string.IsNullOrEmpty(extra) ? screenName : $"{screenName} - {extra}");
    }

    public static void Record_AppQuit(string location) => AppQuit(location.ToLowerInvariant(), "NA", "NA", -1);

    public static void Record_AppQuit(PuzzleType pt, PuzzleDifficulty pd, int pid, bool completed) =>
        AppQuit(completed ? "puzzlecomplete" : "playingpuzzle", NameOf(pt), NameOf(pd), pid);

    public static void Record_TutorialStart() => Log("tutorial_begin");

    public static void Record_TutorialEnd() => Log("tutorial_complete");

    /// <param name="duration">How many seconds the player had played by then.</param>
    public static void Record_HUBUnlocked(long duration) =>
        Log("INTRO", ("action", "HUBUnlocked"), ("data", duration.ToString(CultureInfo.InvariantCulture)), ("puzzleType", ""), ("puzzleNum", "0"));

    // Accounts

    public static void Record_LoggedIn(string userID)
    {
        if (initialised.Value && OrreryAnalytics.InstanceExists)
            OrreryAnalytics.Instance.Record_UserID(userID);
    }

    /// <summary>The player's account has no room for the save.</summary>
    public static void Record_QuotaViolation() => Log("quota_violation");

    public static void Record_SignInRequested() => Log("SIGNIN_REQUESTED");

    public static void Record_SignedIn_AfterRequest(int count) => Log("SIGNEDIN_REQUESTED", ("Times", count));

    public static void Record_ABTest(string? testName) => Log("ABTEST", ("name", testName));

    // Notifications, adverts and suggestions

    public static void Record_Notification(int id) => Log("NOTIFICATION", ("message", id));

    public static void Record_InterstitialRequest(string info) => Log("INTERSTITIAL", ("type", info));

    /// <param name="result">Whether there was an advert to show.</param>
    public static void Record_InterstitialRequest(string info, bool result) => Log("INTERSTITIAL", ("type", info), ("result", result ? "yes" : "no"));

    /// <param name="source">The name of the advert.</param>
    /// <param name="unit">The id of the advert slot that it was loaded into.</param>
    /// <param name="worth">What the publisher earns by this showing.</param>
    /// <param name="spot">Where in the game it was shown.</param>
    public static void Record_AdImpression(string source, string unit, string format, double worth, string spot) =>
        Log(
            "ad_impression",
            ("ad_platform", "Gridwise"),
            ("ad_source", source),
            ("ad_unit_name", unit),
            ("ad_format", format),
            ("value", worth),
            ("currency", "USD"),
            ("inGameSpot", spot)
        );

    public static void Record_SuggestionClicked(int type) => Log("SUGGESTION", ("action", "Clicked"), ("type", type));

    public static void Record_SuggestionStarted(int type) => Log("SUGGESTION", ("action", "Started"), ("type", type));

    public static void Record_SuggestionCompleted(int type) => Log("SUGGESTION", ("action", "Completed"), ("type", type));

    // Coins, tokens and bonus cards

    public static void Record_EarnedCurrency(int coins, int tokens)
    {
        if (coins > 0)
            Log("earn_virtual_currency", ("virtual_currency_name", "Coins"), ("value", coins));
        if (tokens > 0)
            Log("earn_virtual_currency", ("virtual_currency_name", "Tokens"), ("value", tokens));
    }

    public static void Record_SpendCurrency(string doingWhat, int coins, int tokens)
    {
        if (coins > 0)
            Log("spend_virtual_currency", ("item_name", doingWhat), ("virtual_currency_name", "Coins"), ("value", coins));
        if (tokens > 0)
            Log("spend_virtual_currency", ("item_name", doingWhat), ("virtual_currency_name", "Tokens"), ("value", tokens));
    }

    public static void Record_BonusCardAwarded(string name) => Log("get_bonus_card", ("name", name));

    public static void Record_BonusCardUsed(string name) => Log("use_bonus_card", ("type", name));

    // Completed pages and issues, and achievements

    public static void Record_PageCompleted(int date) => Log("page_completed", ("type", "daily"), ("name", Date(date, "yy-MMM-dd")));

    public static void Record_SpecialPageCompleted(string title, int pageNumber) =>
        Log("page_completed", ("type", "special"), ("name", $"{title}, {Numbers.Text(pageNumber)}"));

    public static void Record_IssueCompleted(int date) => Log("issue_completed", ("type", "daily"), ("name", Date(date, "yy-MMM")));

    public static void Record_SpecialIssueCompleted(string title) => Log("issue_completed", ("type", "special"), ("name", title));

    public static void Record_Achievement(PuzzleType type, string name) => Log("achievement", ("puzzle_type", NameOf(type)), ("name", name));

    // Timed events

    public static void Record_Event_Start(string EventID, int daysAlreadyElapsed) =>
        Log("event_start", ("eventId", EventID), ("daysElapsed", Numbers.Text(daysAlreadyElapsed)));

    public static void Record_Event_StartFailed(string EventID, string reason) => Log("event_startFailed", ("eventId", EventID), ("reason", reason));

    public static void Record_Event_Ended(string EventID, int percentCompleted) =>
        Log("event_ended", ("eventId", EventID), ("percentCompleted", percentCompleted));

    public static void Record_Event_Completed(string EventID, int days) => Log("event_completed", ("eventId", EventID), ("days", days));

    private static void AppQuit(string state, string puzzle, string difficulty, int id) =>
        Log(
            "app_quit",
            ("game_state", state),
            ("total_time_played", World.Current.Clock.RealNow / 60),
            ("total_puzzles_completed", GameSaveManager.Stats.PuzzlesCompleted),
            ("puzzle_type", puzzle),
            ("puzzle_difficulty", difficulty),
            ("puzzle_id", id),
            ("tutorial", PlayerActivity.Current.IsGuided ? "yes" : "no")
        );

    /// <summary>Formats a date code the same way in every language.</summary>
    private static string Date(int code, string form) => Statistics.ConvertCompressedDate(code).ToString(form, CultureInfo.InvariantCulture);

    public static void Log(string name, params ReadOnlySpan<(string Name, object? Value)> parameters)
    {
        if (initialised.Value)
            Writer.Value?.Invoke(name, parameters);
    }
}
