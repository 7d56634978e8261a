using System.Globalization;

namespace Gridwise.Player.Wallet;

/// <summary>A bonus card: coins, tokens, or a boost for some minutes. It is stored as its kind and a number, like "COIN.250".</summary>
public readonly record struct BonusCard(string Kind, int Value)
{
    public const string Coin = "COIN";
    public const string Token = "TOKEN";
    public const string FreeHelpers = "FH";
    public const string HalfPriceHelpers = "HH";
    public const string DoubleRewards = "DR";

    public int Coins => Kind == Coin ? Value : 0;

    public int Tokens => Kind == Token ? Value : 0;

    /// <summary>Parses a stored card. Null if it is invalid; such a card must never be booked.</summary>
    public static BonusCard? Read(string card) =>
        card.Split('.') is [var kind, var number] && int.TryParse(number, NumberStyles.None, CultureInfo.InvariantCulture, out var value)
            ? new(kind, value)
            : null;

    /// <summary>The remaining time in words: whole minutes, and seconds at the end.</summary>
    public static string Duration(float minutes) =>
        (int)(minutes + 0.5f) is >= 1 and var rounded ? StringTable.Count("count_minutes", rounded) : StringTable.Count("count_seconds", (int)(minutes * 60));

    /// <summary>The card's icon, and its effect in words.</summary>
    public (string Sign, string Words) Describe() =>
        Kind switch
        {
            Coin => ("coin", StringTable.Count("bonus_coins", Value)),
            Token => ("token", StringTable.Count("bonus_tokens", Value)),
            DoubleRewards => ("star", StringTable.Get("bonus_won.doubled", Value)),
            FreeHelpers => ("bulb", StringTable.Get("bonus_won.free", Value)),
            _ => ("bulb", StringTable.Get("bonus_won.half", Value)),
        };
}
