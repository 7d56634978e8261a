namespace Gridwise.Scenes;

/// <summary>The defaults of the game's named values. Prices and rewards are set by playing two months in advance with three kinds of player.</summary>
public static class NamedValues
{
    public static IReadOnlyDictionary<string, object> Defaults { get; } = new Dictionary<string, object>
    {
        ["currency_start_coins"] = 600,
        ["currency_start_tokens"] = 100,
        ["currency_daily_reward"] = """{"none":{"tokens":[10,12,14,16,20]}}""",
        ["daily_puzzle_cost_today"] = """{"none":{"coins":0,"tokens":5}}""",
        ["daily_puzzle_cost_past"] = """{"none":{"coins":0,"tokens":5}}""",
        ["special_puzzle_cost"] = """{"none":{"coins":0,"tokens":5}}""",
        ["puzzlecomplete_reward_daily"] = """{"unspecified":{"tokens":9}}""",
        ["puzzlecomplete_reward_special"] = """{"unspecified":{"tokens":9}}""",
        ["playmode_cost_superquick"] = "",
        ["playmode_cost_quick"] = "",
        ["puzzlecomplete_watch_ads_reward"] = "",
        ["ads_to_play_todays_puzzles"] = 0,
        ["ads_to_play_daily_puzzles"] = 0,
        ["ads_interstitials_firstavailable_days"] = 1,
        ["ads_interstitials_firstavailable_puzzles"] = 10,
        ["review_firstavailable_puzzles"] = 10,
        ["popup_request_signin"] = false,
        ["tapresearch_available"] = false,
        ["tournaments_available"] = false,
        ["tournaments_monitor_scores"] = false,
    };
}
