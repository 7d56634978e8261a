namespace Gridwise.Rules.Circuit;

/// <summary>A cell of a circuit: the path it is on, and the sides through which that comes from its start and goes on to its end.</summary>
/// <param name="PathCode">The path's number in bits 0 to 3, and whether the cell is its end (bit 5) or start (bit 6).</param>
/// <param name="State">The side the path comes in by in bits 0 to 2, the one it leaves by in bits 3 to 5, and whether the cell is locked (bit 7).</param>
public record struct CellData(byte PathCode, byte State)
{
    private const int PathMask = 15, EndBit = 32, StartBit = 64, SideMask = 7, LinksMask = 63, LockedBit = 128;

    public CellData(int pathID, bool start, bool end) : this((byte)(pathID | (start ? StartBit : end ? EndBit : 0)), 0) { }

    public int PathID
    {
        readonly get => PathCode & PathMask;
        set => PathCode = (byte)(PathCode & ~PathMask | value);
    }

    public readonly bool Start => (PathCode & StartBit) != 0;

    public readonly bool End => (PathCode & EndBit) != 0;

    /// <summary>A path begins or ends here: there is a bulb.</summary>
    public readonly bool StartEnd => Start || End;

    public Direction InDir
    {
        readonly get => (Direction)(State & SideMask);
        set => State = (byte)(State & ~SideMask | (int)value);
    }

    public Direction OutDir
    {
        readonly get => (Direction)(State >> 3 & SideMask);
        set => State = (byte)(State & ~(SideMask << 3) | (int)value << 3);
    }

    /// <summary>Revealed or confirmed: the player can't change it any more.</summary>
    public bool Locked
    {
        readonly get => (State & LockedBit) != 0;
        set => State = (byte)(value ? State | LockedBit : State & ~LockedBit);
    }

    /// <summary>No path has been drawn through it.</summary>
    public readonly bool Blank => (State & LinksMask) == 0;

    public readonly bool Contains(Direction side) => side != Direction.NotSet && (InDir == side || OutDir == side);

    public void Clear() => State = 0;
}
