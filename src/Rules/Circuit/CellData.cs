namespace Gridwise.Rules.Circuit;

/// <summary>A cell of a circuit: the number of its path, and the sides where the path enters and leaves the cell.</summary>
/// <param name="PathCode">The path's number in bits 0 to 3, bit 5 for the path's end, and bit 6 for its start.</param>
/// <param name="State">The side where the path enters in bits 0 to 2, the side where it leaves in bits 3 to 5, and bit 7 for a locked cell.</param>
public record struct CellData(byte PathCode, byte State)
{
    private const int PathMask = 15;
    private const int EndBit = 32;
    private const int StartBit = 64;
    private const int SideMask = 7;
    private const int LinksMask = 63;
    private const int LockedBit = 128;

    public CellData(int pathID, bool start, bool end)
        : this(
            (byte)(
                pathID
                | (
                    start ? StartBit
                    : end ? EndBit
                    : 0
                )
            ),
            0
        ) { }

    public int PathID
    {
        readonly get => PathCode & PathMask;
        set => PathCode = (byte)(PathCode & ~PathMask | value);
    }

    public readonly bool Start => (PathCode & StartBit) != 0;

    public readonly bool End => (PathCode & EndBit) != 0;

    /// <summary>Whether the cell has a bulb, which is the start or end of a path.</summary>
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

    /// <summary>Whether the cell was revealed or confirmed, so that the player can't change it.</summary>
    public bool Locked
    {
        readonly get => (State & LockedBit) != 0;
        set => State = (byte)(value ? State | LockedBit : State & ~LockedBit);
    }

    /// <summary>Whether no path has been drawn through the cell.</summary>
    public readonly bool Blank => (State & LinksMask) == 0;

    public readonly bool Contains(Direction side) => side != Direction.NotSet && (InDir == side || OutDir == side);

    public void Clear() => State = 0;
}
