namespace Gridwise.Rules.ChargeUp;

/// <summary>The content of a cell of the car park.</summary>
public enum CellType : byte
{
    Blank = 0,
    Floor = 1,
    Car = 2,
    Charger = 3,

    /// <summary>The bits of a player's byte that contain the type.</summary>
    Mask = 3,
}
