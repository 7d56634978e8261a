using Gridwise.Rules.ChargeUp;

namespace Gridwise.Puzzles.ChargeUp;

/// <summary>Which car is plugged into which charger. They find each other by themselves as soon as it is certain.</summary>
public sealed partial class PuzzleData_ChargeUp
{
    // The neighbours of a cell: the side of it they stand on, and the side of them it stands on.
    private static readonly (int X, int Y, Connected Side, Connected Opposite)[] neighbours =
    [
        (-1, 0, Connected.West, Connected.East), (0, -1, Connected.North, Connected.South), (1, 0, Connected.East, Connected.West), (0, 1, Connected.South, Connected.North),
    ];

    public bool IsConnected(int x, int y) => GetConnectedDirection(x, y) != Connected.NotConnected;

    /// <summary>The side of a cell on which its partner stands.</summary>
    public Connected GetConnectedDirection(int x, int y) => IsInside(x, y) ? (Connected)PlayerData[At(x, y)] & Connected.Mask : Connected.NotConnected;

    /// <summary>Finds all connections anew, so that they follow from what stands on the cells now and not from the way there.</summary>
    private void RefreshConnections()
    {
        foreach (ref var player in PlayerData.AsSpan()) player &= unchecked((byte)~Connected.Mask);
        for (var plugged = true; plugged;)
        {
            plugged = false;
            for (var y = 0; y < height; y++)
                for (var x = 0; x < width; x++)
                    if (!IsConnected(x, y)) plugged |= PlugIn(x, y);
        }
    }

    private bool PlugIn(int x, int y) => GetPlayerCell(x, y) switch
    {
        CellType.Car => PlugIn(x, y, CellType.Charger),
        // Only a charger without open cells around it knows which cars it can serve.
        CellType.Charger => Array.TrueForAll(neighbours, near => GetPlayerCell(x + near.X, y + near.Y, CellType.Floor) != CellType.Blank) && PlugIn(x, y, CellType.Car),
        _ => false,
    };

    /// <summary>Connects a cell with its only free partner of a type; false when there are none or several.</summary>
    private bool PlugIn(int x, int y, CellType partner)
    {
        var only = -1;
        for (var i = 0; i < neighbours.Length; i++)
        {
            var near = neighbours[i];
            if (GetPlayerCell(x + near.X, y + near.Y) != partner || IsConnected(x + near.X, y + near.Y)) continue;
            if (only >= 0) return false;
            only = i;
        }
        if (only < 0) return false;
        var (stepX, stepY, side, opposite) = neighbours[only];
        PlayerData[At(x, y)] |= (byte)side;
        PlayerData[At(x + stepX, y + stepY)] |= (byte)opposite;
        return true;
    }
}
