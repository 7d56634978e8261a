using System.Text.Json.Nodes;

namespace Gridwise.Player.Wallet;

/// <summary>Cards and boosts as they read in the player's account.</summary>
public sealed partial class Rewards
{
    /// <param name="boosts">What <see cref="GetSaveData"/> gave.</param>
    /// <param name="cards">What <see cref="GetAvailableSaveData"/> gave.</param>
    internal static JsonObject GetFSSaveData(string boosts, string cards)
    {
        var saved = new Rewards();
        saved.Read(boosts);
        saved.RestoreAwardedCards(cards);
        var data = new JsonObject { ["BonusCards.Active"] = List(saved.activeGiftCards), ["BonusCards.Available"] = List(saved.awardedGiftCards) };
        foreach (var (name, boost) in saved.Boosts) (data[$"{name}.Active"], data[$"{name}.Duration"], data[$"{name}.Start"]) = (boost.Active, boost.Active ? boost.Minutes : 0, boost.Active ? boost.Start.Ticks : 0);
        return data;

        static JsonArray List(List<string> cards) => [.. cards.Select(static card => (JsonNode)card)];
    }

    /// <summary>Boosts that run know more than is told there, and are kept as they are.</summary>
    internal static string[] GotFSData(JsonNode data) =>
        [new Rewards().GetSaveData(), string.Join(';', data["BonusCards.Active"]!.AsArray().Select(static card => $"+{card}").Concat(data["BonusCards.Available"]!.AsArray().Select(static card => $"{card}")))];

    private (string Name, Boost Boost)[] Boosts => [("FreeHelpers", free), ("HalfPriceHelpers", half), ("DoubleRewards", doubled)];
}
