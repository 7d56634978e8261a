namespace Gridwise.Rules.ChargeUp;

/// <summary>The side on which a car's charger stands, or a charger's car, as bits of a player's byte.</summary>
public enum Connected : byte
{
    NotConnected = 0,
    West = 4,
    South = 8,
    East = 16,
    North = 32,
    Mask = 60,
}
