namespace Gridwise.Rules.ChargeUp;

/// <summary>What stands on a cell of the car park.</summary>
public enum CellType : byte
{
    Blank = 0,
    Floor = 1,
    Car = 2,
    Charger = 3,

    /// <summary>The bits of a player's byte that hold the type.</summary>
    Mask = 3,
}
