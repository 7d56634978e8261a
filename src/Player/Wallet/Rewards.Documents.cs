using System.Text.Json.Nodes;

namespace Gridwise.Player.Wallet;

/// <summary>Converts cards and boosts to JSON for the player's account.</summary>
public sealed partial class Rewards
{
    /// <param name="boosts">The text from <see cref="GetSaveData"/>.</param>
    /// <param name="cards">The text from <see cref="GetAvailableSaveData"/>.</param>
    internal static JsonObject GetFSSaveData(string boosts, string cards)
    {
        var saved = new Rewards();
        saved.Read(boosts);
        saved.RestoreAwardedCards(cards);
        var data = new JsonObject { ["BonusCards.Active"] = List(saved.activeGiftCards), ["BonusCards.Available"] = List(saved.awardedGiftCards) };
        foreach (var (name, boost) in saved.Boosts)
            (data[$"{name}.Active"], data[$"{name}.Duration"], data[$"{name}.Start"]) = (
                boost.Active,
                boost.Active ? boost.Minutes : 0,
                boost.Active ? boost.Start.Ticks : 0
            );
        return data;

        static JsonArray List(List<string> cards) => [.. cards.Select(static card => (JsonNode)card)];
    }

    /// <summary>Reads the JSON. Active boosts can't be restored exactly from it, so their values are stored separately.</summary>
    internal static string[] GotFSData(JsonNode data) =>
        [
            new Rewards().GetSaveData(),
            string.Join(
                ';',
                data["BonusCards.Active"]!
                    .AsArray()
                    .Select(static card => $"+{card}")
                    .Concat(data["BonusCards.Available"]!.AsArray().Select(static card => $"{card}"))
            ),
        ];

    private (string Name, Boost Boost)[] Boosts => [("FreeHelpers", free), ("HalfPriceHelpers", half), ("DoubleRewards", doubled)];
}
