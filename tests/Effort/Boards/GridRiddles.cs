using Gridwise.Effort.Readers;
using Gridwise.Puzzles.Armada;
using Gridwise.Puzzles.ChargeUp;
using Gridwise.Puzzles.Circuit;
using Gridwise.Puzzles.NoughtsCrosses;
using Gridwise.Rules.Armada;
using Gridwise.Rules.ChargeUp;

namespace Gridwise.Effort.Boards;

/// <summary>Converts puzzles in which each cell has one of two states.</summary>
internal static class GridRiddles
{
    private const int Open = 3;

    /// <summary>There are never three equal cells in a row.</summary>
    public static Riddle Of(PuzzleData_NoughtX model)
    {
        var side = model.Width;
        var (start, solution, hole) = (new int[side * side], new int[side * side], new bool[side * side]);
        for (var cell = 0; cell < start.Length; cell++)
        {
            model.GetData(cell, out var given, out var isX, out var player, out _);
            hole[cell] = player < 0;
            solution[cell] = isX ? 1 : 0;
            start[cell] = given || hole[cell] ? 1 << solution[cell] : Open;
        }
        var lines =
            from cell in Enumerable.Range(0, start.Length)
            from step in new[] { (X: 1, Y: 0), (X: 0, Y: 1), (X: 1, Y: 1), (X: -1, Y: 1) }
            where cell % side + 2 * step.X >= 0 && cell % side + 2 * step.X < side && cell / side + 2 * step.Y < side
            select new[] { cell, cell + step.Y * side + step.X, cell + 2 * (step.Y * side + step.X) };
        return new Sheet(
            start,
            solution,
            [
                .. lines
                    .Where(line => !line.Any(cell => hole[cell]))
                    .Select(static line => new Fits(line, static signs => signs[0] != signs[1] || signs[1] != signs[2])),
            ]
        );
    }

    /// <summary>Each charger has a car beside it, cars never touch, and the numbers tell how many there are in each line.</summary>
    public static Riddle Of(PuzzleData_ChargeUp model)
    {
        var (width, height) = (model.Width, model.Height);
        int[] all = [.. Enumerable.Range(0, width * height)];
        int[] solution = [.. all.Select(cell => model.IsSolutionTent(cell % width, cell / width) ? 1 : 0)];
        int[] start = [.. all.Select(cell => model.GetPlayerCell(cell % width, cell / width) == CellType.Blank ? Open : 1 << solution[cell])];
        List<Rule> rules =
        [
            .. Enumerable.Range(0, height).Select(row => new Total([.. all.Where(cell => cell / width == row)], model.hNumbers[row], 0, false)),
            .. Enumerable.Range(0, width).Select(column => new Total([.. all.Where(cell => cell % width == column)], model.vNumbers[column], 0, false)),
        ];
        foreach (var cell in all)
        {
            int[] near = [.. all.Where(other => Math.Abs(other % width - cell % width) + Math.Abs(other / width - cell / width) == 1)];
            if (IsCharger(cell))
                rules.Add(new Fits(near, static cars => cars.Sum() > 0));
            else if (near.Any(IsCharger))
                rules.Add(
                    new Fits(
                        [
                            cell,
                            .. all.Where(other => other != cell && Math.Abs(other % width - cell % width) <= 1 && Math.Abs(other / width - cell / width) <= 1),
                        ],
                        static cars => cars[0] == 0 || cars.Sum() == 1
                    )
                );
            else
                start[cell] = 1;
        }
        return new Sheet(start, solution, rules);

        bool IsCharger(int cell) => model.GetPlayerCell(cell % width, cell / width) == CellType.Charger;
    }

    /// <summary>Boats are straight and never touch, and the numbers tell how many cells they cover in each line. The list of boats isn't used.</summary>
    public static Riddle Of(PuzzleData_Armada model)
    {
        var (sea, chart) = (model.Sea, model.Chart);
        int[] all = [.. Enumerable.Range(0, sea.Count)];
        int[] solution = [.. all.Select(cell => sea.IsBoat(cell) ? 1 : 0)];
        int[] start = [.. all.Select(cell => chart[cell] == aCellState.Blank ? Open : 1 << solution[cell])];
        List<Rule> rules =
        [
            .. Enumerable
                .Range(0, sea.Width + sea.Height)
                .Select(line => new Total([.. Enumerable.Range(0, sea.LengthOf(line)).Select(place => sea.CellOf(line, place))], sea.Numbers[line], 0, false)),
        ];
        foreach (var cell in all)
        foreach (var x in (ReadOnlySpan<int>)[-1, 1])
            if (sea.Beside(cell, x, 1) is var corner and >= 0)
                rules.Add(new Fits([cell, corner], static boats => boats[0] + boats[1] < 2));
        // The shape of a given part determines the cells beside it.
        foreach (var cell in all.Where(cell => chart.IsLocked(cell) && chart.IsBoat(cell)))
        foreach (var (x, y) in (ReadOnlySpan<(int, int)>)[(1, 0), (-1, 0), (0, 1), (0, -1)])
            if (sea.Beside(cell, x, y) is var beside and >= 0 && sea[cell] is not (aCellState.Boat_MiddleH or aCellState.Boat_MiddleV))
                start[beside] = 1 << solution[beside];
        return new Sheet(start, solution, rules);
    }

    public static Riddle Of(PuzzleData_Circuit model)
    {
        var open = Enumerable.Range(0, model.Width * model.Height).Select(model.GetPlayerCellData).Where(static cell => !cell.Locked).ToArray();
        return new Labor(open.Length, open.Select(static cell => cell.PathID).Distinct().Count());
    }
}
