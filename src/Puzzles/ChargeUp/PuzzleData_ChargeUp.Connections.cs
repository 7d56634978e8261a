using Gridwise.Rules.ChargeUp;

namespace Gridwise.Puzzles.ChargeUp;

/// <summary>The connections between cars and chargers. They are made automatically as soon as they are certain.</summary>
public sealed partial class PuzzleData_ChargeUp
{
    // The four neighbours of a cell: their position, their side as seen from the cell, and the cell's side as seen from them.
    private static readonly (int X, int Y, Connected Side, Connected Opposite)[] neighbours =
    [
        (-1, 0, Connected.West, Connected.East),
        (0, -1, Connected.North, Connected.South),
        (1, 0, Connected.East, Connected.West),
        (0, 1, Connected.South, Connected.North),
    ];

    public bool IsConnected(int x, int y) => GetConnectedDirection(x, y) != Connected.NotConnected;

    /// <summary>The side of a cell's connected car or charger.</summary>
    public Connected GetConnectedDirection(int x, int y) => IsInside(x, y) ? (Connected)PlayerData[At(x, y)] & Connected.Mask : Connected.NotConnected;

    /// <summary>Calculates all connections again, so that they only depend on the current marks, and not on their order.</summary>
    private void RefreshConnections()
    {
        foreach (ref var player in PlayerData.AsSpan())
            player &= unchecked((byte)~Connected.Mask);
        for (var plugged = true; plugged; )
        {
            plugged = false;
            for (var y = 0; y < height; y++)
            for (var x = 0; x < width; x++)
                if (!IsConnected(x, y))
                    plugged |= PlugIn(x, y);
        }
    }

    private bool PlugIn(int x, int y) =>
        GetPlayerCell(x, y) switch
        {
            CellType.Car => PlugIn(x, y, CellType.Charger),
            // A charger is only connected if all cells around it are marked, as other cars could still be placed there.
            CellType.Charger => Array.TrueForAll(neighbours, near => GetPlayerCell(x + near.X, y + near.Y, CellType.Floor) != CellType.Blank)
                && PlugIn(x, y, CellType.Car),
            _ => false,
        };

    /// <summary>Connects a cell with its only unconnected neighbour of this type. False if there are none or several.</summary>
    private bool PlugIn(int x, int y, CellType partner)
    {
        var only = -1;
        for (var i = 0; i < neighbours.Length; i++)
        {
            var near = neighbours[i];
            if (GetPlayerCell(x + near.X, y + near.Y) != partner || IsConnected(x + near.X, y + near.Y))
                continue;
            if (only >= 0)
                return false;
            only = i;
        }
        if (only < 0)
            return false;
        var (stepX, stepY, side, opposite) = neighbours[only];
        PlayerData[At(x, y)] |= (byte)side;
        PlayerData[At(x + stepX, y + stepY)] |= (byte)opposite;
        return true;
    }
}
