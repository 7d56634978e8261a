using System.Globalization;
using System.Text.Json.Nodes;

namespace Gridwise.Player.Save;

/// <summary>Purse, options and small records as they read in the player's account. These work on stored values alone, on any thread.</summary>
public sealed partial class GameSaveManager
{
    internal static JsonObject GetFSSaveData_Wallet(string balances)
    {
        var (coins, tokens) = (0, 0);
        ReadBalances(Decrypt(balances), ref tokens, ref coins);
        // Readers of old expect a third number.
        return new JsonObject { ["Coins"] = coins, ["Tokens"] = tokens, ["Reserved"] = 0 };
    }

    internal static string GotFSSaveData_Wallet(JsonNode data) => buildCurrencyString((int)data["Tokens"]!, (int)data["Coins"]!);

    /// <summary>As the record of that answer has it.</summary>
    private const int ConsentGiven = 300;

    internal static JsonObject GetFSSaveData_Settings(string ink, string effects, string music, string? adsThatSuit) => new()
    {
        ["InkColor"] = int.Parse(ink, CultureInfo.InvariantCulture),
        ["SfxVolumne"] = double.Parse(effects, CultureInfo.InvariantCulture),
        ["MusicVolume"] = double.Parse(music, CultureInfo.InvariantCulture),
        ["TargettedAds"] = adsThatSuit is not null && (int?)JsonNode.Parse(adsThatSuit)?["consentState"] == ConsentGiven,
    };

    internal static string[] GotFSSaveData_Settings(JsonNode data) => [Text((int)data["InkColor"]!), Text((double)data["SfxVolumne"]!), Text((double)data["MusicVolume"]!), null!];

    private static string Text(int number) => number.ToString(CultureInfo.InvariantCulture);

    private static string Text(double number) => number.ToString("R", CultureInfo.InvariantCulture);
}
