using System.Globalization;
using System.Text.Json.Nodes;

namespace Gridwise.Player.Save;

/// <summary>Converts balances, options and small records to JSON for the player's account. Only works on stored values, so it is thread-safe.</summary>
public sealed partial class GameSaveManager
{
    internal static JsonObject GetFSSaveData_Wallet(string balances)
    {
        var (coins, tokens) = (0, 0);
        ReadBalances(Decrypt(balances), ref tokens, ref coins);
        // Older readers expect a third number.
        return new JsonObject
        {
            ["Coins"] = coins,
            ["Tokens"] = tokens,
            ["Reserved"] = 0,
        };
    }

    internal static string GotFSSaveData_Wallet(JsonNode data) => buildCurrencyString((int)data["Tokens"]!, (int)data["Coins"]!);

    /// <summary>The value for consent in the stored answer.</summary>
    private const int ConsentGiven = 300;

    internal static JsonObject GetFSSaveData_Settings(string ink, string effects, string music, string? adsThatSuit) =>
        new()
        {
            ["InkColor"] = int.Parse(ink, CultureInfo.InvariantCulture),
            ["SfxVolumne"] = double.Parse(effects, CultureInfo.InvariantCulture),
            ["MusicVolume"] = double.Parse(music, CultureInfo.InvariantCulture),
            ["TargettedAds"] = adsThatSuit is not null && (int?)JsonNode.Parse(adsThatSuit)?["consentState"] == ConsentGiven,
        };

    internal static string[] GotFSSaveData_Settings(JsonNode data) =>
        [Text((int)data["InkColor"]!), Text((double)data["SfxVolumne"]!), Text((double)data["MusicVolume"]!), null!];

    private static string Text(int number) => number.ToString(CultureInfo.InvariantCulture);

    private static string Text(double number) => number.ToString("R", CultureInfo.InvariantCulture);
}
