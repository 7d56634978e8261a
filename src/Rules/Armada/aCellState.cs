namespace Gridwise.Rules.Armada;

/// <summary>What stands in a cell of the sea. The numbers stand in saves.</summary>
public enum @aCellState : byte
{
    Water = 0,
    Buoy_Single = 2,
    Boat_Left = 3,
    Boat_Right = 4,
    Boat_Top = 5,
    Boat_Bottom = 6,

    /// <summary>Part of a boat that may go on any way.</summary>
    Boat_Unknown = 7,
    Blank = 8,
    Boat_MiddleV = 9,
    Boat_MiddleH = 10,

    /// <summary>Part of an upright boat, or a single one.</summary>
    Boat_UnknownV = 11,

    /// <summary>Part of a lying boat, or a single one.</summary>
    Boat_UnknownH = 12,
}
