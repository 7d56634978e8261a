namespace Gridwise.Rules.Armada;

/// <summary>The content of a cell. The numbers are stored in saves.</summary>
public enum @aCellState : byte
{
    Water = 0,
    Buoy_Single = 2,
    Boat_Left = 3,
    Boat_Right = 4,
    Boat_Top = 5,
    Boat_Bottom = 6,

    /// <summary>Part of a boat whose direction isn't known yet.</summary>
    Boat_Unknown = 7,
    Blank = 8,
    Boat_MiddleV = 9,
    Boat_MiddleH = 10,

    /// <summary>Part of a vertical boat, or a boat of length 1.</summary>
    Boat_UnknownV = 11,

    /// <summary>Part of a horizontal boat, or a boat of length 1.</summary>
    Boat_UnknownH = 12,
}
