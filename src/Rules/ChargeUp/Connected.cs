namespace Gridwise.Rules.ChargeUp;

/// <summary>On which side of a car its charger is, and the other way round. The values are bits of a player's byte.</summary>
public enum Connected : byte
{
    NotConnected = 0,
    West = 4,
    South = 8,
    East = 16,
    North = 32,
    Mask = 60,
}
