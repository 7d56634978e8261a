using Gridwise.Press.Economy;

namespace Gridwise.AppFrame;

/// <summary>The defaults of the game's named values. Prices and rewards come from the press, which balances them.</summary>
public static class NamedValues
{
    public static IReadOnlyDictionary<string, object> Defaults { get; } = new Dictionary<string, object>(PriceList.NamedValues)
    {
        ["playmode_cost_superquick"] = "",
        ["playmode_cost_quick"] = "",
        ["ads_interstitials_firstavailable_days"] = 1,
        ["ads_interstitials_firstavailable_puzzles"] = 10,
        ["ads_time_between_interstitials"] = 300,
        ["popup_request_signin"] = false,
        ["review_firstavailable_puzzles"] = 10,
        ["tapresearch_available"] = true,
        ["tournaments_available"] = true,
        ["tournaments_monitor_scores"] = true,
    };
}
