namespace Gridwise.Rules.Armada;

/// <summary>The player's board: given cells, and those marked as boat or water. The shape of each boat cell follows from its neighbours.</summary>
public sealed class ArmadaMarks
{
    private const byte Locked = 128;

    private readonly aCellState[] cells;
    private readonly bool[] locked;

    public ArmadaMarks(ArmadaSolution sea)
    {
        Sea = sea;
        (cells, locked) = (new aCellState[sea.Count], new bool[sea.Count]);
        Clear();
    }

    public ArmadaMarks(ArmadaMarks other)
    {
        Sea = other.Sea;
        (cells, locked) = ([.. other.cells], [.. other.locked]);
    }

    public ArmadaSolution Sea { get; }

    public ReadOnlySpan<aCellState> Cells => cells;

    public aCellState this[int cell] => cells[cell];

    /// <summary>Whether a cell shows its solution and can't be changed.</summary>
    public bool IsLocked(int cell) => locked[cell];

    public bool IsBoat(int cell) => cells[cell] is not (aCellState.Blank or aCellState.Water);

    public bool IsWrong(int cell) => !locked[cell] && cells[cell] != aCellState.Blank && IsBoat(cell) != Sea.IsBoat(cell);

    /// <summary>Whether a cell belongs to a horizontal boat, or to one of length 1.</summary>
    public bool IsBoatHorizontal(int cell) =>
        cells[cell] is aCellState.Buoy_Single or aCellState.Boat_Left or aCellState.Boat_Right or aCellState.Boat_MiddleH or aCellState.Boat_UnknownH;

    /// <summary>Whether a cell belongs to a vertical boat, or to one of length 1.</summary>
    public bool IsBoatVertical(int cell) =>
        cells[cell] is aCellState.Buoy_Single or aCellState.Boat_Top or aCellState.Boat_Bottom or aCellState.Boat_MiddleV or aCellState.Boat_UnknownV;

    /// <summary>The neighbour whose boat must continue into this cell; -1 if there is none.
    /// Only locked cells count, as the player's own boats may still change their shape.</summary>
    public int BoatInto(int cell)
    {
        return From(0, -1, aCellState.Boat_Top, aCellState.Boat_MiddleV)
            ?? From(0, 1, aCellState.Boat_Bottom, aCellState.Boat_MiddleV)
            ?? From(-1, 0, aCellState.Boat_Left, aCellState.Boat_MiddleH)
            ?? From(1, 0, aCellState.Boat_Right, aCellState.Boat_MiddleH)
            ?? -1;

        int? From(int x, int y, aCellState end, aCellState middle) =>
            Sea.Beside(cell, x, y) is var beside and >= 0 && locked[beside] && (cells[beside] == end || cells[beside] == middle) ? beside : null;
    }

    /// <summary>Clears all cells except the given ones.</summary>
    public void Clear()
    {
        for (var cell = 0; cell < cells.Length; cell++)
        {
            locked[cell] = Sea.IsGiven(cell);
            cells[cell] = locked[cell] ? Sea[cell] : aCellState.Blank;
        }
    }

    /// <summary>Shows a cell's solution and locks it.</summary>
    public void Reveal(int cell)
    {
        (cells[cell], locked[cell]) = (Sea[cell], true);
        ShapeAround(cell);
    }

    /// <summary>Marks a cell as boat, as water or, with null, as blank. False if it is locked or already has that mark.</summary>
    public bool Mark(int cell, bool? boat)
    {
        if (locked[cell] || (boat is null ? cells[cell] == aCellState.Blank : cells[cell] != aCellState.Blank && IsBoat(cell) == boat))
            return false;
        cells[cell] = boat switch
        {
            null => aCellState.Blank,
            true => aCellState.Boat_Unknown,
            _ => aCellState.Water,
        };
        ShapeAround(cell);
        return true;
    }

    /// <summary>Converts the board to the format of saves: one byte per cell, with its state and whether it is locked.</summary>
    public byte[] Write() => [.. cells.Select((state, cell) => (byte)((byte)state | (locked[cell] ? Locked : 0)))];

    /// <summary>Reads a saved board. If it is too short or doesn't match this puzzle, nothing changes and the result is false.</summary>
    public bool TryRead(ReadOnlySpan<byte> save)
    {
        if (save.Length < cells.Length)
            return false;
        for (var cell = 0; cell < cells.Length; cell++)
        {
            var state = (aCellState)(save[cell] & ~Locked);
            var isLocked = (save[cell] & Locked) != 0;
            if (!Enum.IsDefined(state) || (isLocked ? state != Sea[cell] : Sea.IsGiven(cell)))
                return false;
        }
        for (var cell = 0; cell < cells.Length; cell++)
            (cells[cell], locked[cell]) = ((aCellState)(save[cell] & ~Locked), (save[cell] & Locked) != 0);
        return true;
    }

    private void ShapeAround(int cell)
    {
        Shape(cell);
        Shape(Sea.Beside(cell, -1, 0));
        Shape(Sea.Beside(cell, 1, 0));
        Shape(Sea.Beside(cell, 0, -1));
        Shape(Sea.Beside(cell, 0, 1));
    }

    private void Shape(int cell)
    {
        if (cell < 0 || locked[cell] || !IsBoat(cell))
            return;
        var (left, right, above, below) = (Seen(-1, 0), Seen(1, 0), Seen(0, -1), Seen(0, 1));
        var (lies, stands) = (left == true || right == true, above == true || below == true);
        cells[cell] = (lies, stands) switch
        {
            (true, false) => left == false ? aCellState.Boat_Left
            : right == false ? aCellState.Boat_Right
            : aCellState.Boat_MiddleH,
            (false, true) => above == false ? aCellState.Boat_Top
            : below == false ? aCellState.Boat_Bottom
            : aCellState.Boat_MiddleV,
            (true, true) => aCellState.Boat_Unknown,
            _ => (left == false && right == false, above == false && below == false) switch
            {
                (true, true) => aCellState.Buoy_Single,
                (true, false) => aCellState.Boat_UnknownV,
                (false, true) => aCellState.Boat_UnknownH,
                _ => aCellState.Boat_Unknown,
            },
        };

        // Whether there is a boat in this direction; null if the cell is blank. Outside the board there is none.
        bool? Seen(int x, int y) =>
            Sea.Beside(cell, x, y) is var beside and >= 0
                ? cells[beside] == aCellState.Blank
                    ? null
                    : IsBoat(beside)
                : false;
    }
}
