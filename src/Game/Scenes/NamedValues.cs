using Gridwise.Press.Economy;

namespace Gridwise.Scenes;

/// <summary>The defaults of the game's named values. Prices and rewards come from the press, which balances them.</summary>
public static class NamedValues
{
    public static IReadOnlyDictionary<string, object> Defaults { get; } = new Dictionary<string, object>(PriceList.NamedValues)
    {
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
