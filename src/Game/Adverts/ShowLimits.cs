using System.Text.Json;

namespace Gridwise.Adverts;

/// <summary>Up to where shows are offered. To whoever has plenty, more of it would make all prices mean nothing.</summary>
/// <param name="scale">How many times a reward comes after a show.</param>
/// <param name="reward_max_coins">A reward with more of them comes once.</param>
/// <param name="currency_max_coins">Whoever has more of them is offered none.</param>
public sealed record ShowLimits(int scale = 2, int reward_max_coins = 500, int reward_max_tokens = 50, int currency_max_coins = 500, int currency_max_tokens = int.MaxValue)
{
    private const string Name = "puzzlecomplete_watch_ads_reward";

    public static ShowLimits Now
    {
        get
        {
            try
            {
                return JsonSerializer.Deserialize<ShowLimits>(GameConfigData.Instance.GetJson(Name) ?? "{}") ?? new();
            }
            catch (JsonException)
            {
                World.Current.Log.WarnOnce($"The value {Name} can't be read.");
                return new();
            }
        }
    }

    /// <summary>Whether a reward can be had again.</summary>
    public bool Allows(int coins, int tokens) => scale > 1 && coins + tokens > 0 && coins <= reward_max_coins && tokens <= reward_max_tokens
        && GameSaveManager.Coins <= currency_max_coins && GameSaveManager.Tokens <= currency_max_tokens;
}
