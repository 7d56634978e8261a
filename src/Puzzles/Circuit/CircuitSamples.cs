using Gridwise.Rules.Circuit;

namespace Gridwise.Puzzles.Circuit;

/// <summary>Started circuits for the gallery.</summary>
public static class CircuitSamples
{
    private const int Side = 9;

    private static readonly (int Number, int[] Cells)[] paths =
    [
        (1, [68, 67, 66, 65]),
        (2, [18, 19, 28, 37]),
        (3, [71, 80, 79]),
        (4, [52, 51, 60, 69, 78, 77, 76, 75, 74, 73, 64]),
        (5, [0, 9, 10, 11, 20, 29, 38, 47, 46, 45, 36, 27]),
        (6, [58, 59, 50, 41, 42, 43, 44, 53, 62, 61, 70]),
        (7, [1, 2, 3, 4, 13, 14, 15, 16, 25]),
        (8, [5, 6, 7, 8, 17, 26, 35, 34, 33, 32, 31, 40, 49]),
        (9, [22, 23, 24]),
        (13, [72, 63, 54, 55, 56, 57, 48, 39, 30, 21, 12]),
    ];

    /// <summary>A circuit with two confirmed paths, some complete ones, and one that has been started from both ends.</summary>
    public static PuzzleData_Circuit UnderWay()
    {
        var model = Begun();
        foreach (var (number, cells) in paths)
        {
            if (number is 1 or 6)
                model.ExposePath(number);
            else if (number is not (5 or 8 or 9))
                Draw(model, cells);
        }
        Draw(model, 27, 36);
        return model;
    }

    /// <summary>A circuit with a path in the wrong place, and one that touches itself.</summary>
    public static PuzzleData_Circuit Mistaken()
    {
        var model = Begun();
        Draw(model, paths[0].Cells);
        Draw(model, 22, 31, 32, 33, 24);
        Draw(model, 5, 6, 7, 16, 15);
        return model;
    }

    private static PuzzleData_Circuit Begun()
    {
        var model = new PuzzleData_Circuit();
        model.Create(Side, Side, CircuitContent.Write(paths, Side, Side), null, -(int)PuzzleDifficulty.Medium);
        return model;
    }

    private static void Draw(PuzzleData_Circuit model, params int[] way)
    {
        var stroke = new PuzzleData_Circuit.PathStroke(model, way[0]);
        foreach (var cell in way)
            stroke.MoveTo(cell);
    }
}
