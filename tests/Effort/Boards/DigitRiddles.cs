using Gridwise.Effort.Readers;
using Gridwise.Puzzles.CrossSum;
using Gridwise.Puzzles.Digits;
using Gridwise.Puzzles.Futoshiki;
using Gridwise.Puzzles.Kakuro;
using Gridwise.Puzzles.Sudoku;
using Gridwise.Rules.Futoshiki;
using Gridwise.Rules.Sudoku;

namespace Gridwise.Effort.Boards;

/// <summary>Converts puzzles in which cells contain digits.</summary>
internal static class DigitRiddles
{
    /// <summary>The maximum number of cells whose sum a player calculates from the cages around them.</summary>
    private const int MostLeftOver = 4;

    public static Riddle Of(PuzzleData_Sudoku model)
    {
        var shape = SudokuShape.For(model.Width);
        List<Rule> rules = [.. shape.Houses.Select(house => new Different(house, model.Width))];
        if (model.Killer)
        {
            var cages = model.ValidateCages();
            rules.AddRange(cages.Select(static cage => new Total([.. cage.Cells], cage.Total, 1, true)));
            // Add rules for the cells that cages leave free in a house or in two adjacent lines, and for those outside.
            var pairs = Enumerable
                .Range(0, 2 * model.Width)
                .Where(line => line % model.Width > 0)
                .Select(line => shape.Houses[line - 1].Concat(shape.Houses[line]).ToArray());
            foreach (var house in shape.Houses.Concat(pairs))
            {
                var sum = house.Length * (model.Width + 1) / 2;
                var (inside, touching) = (
                    cages.Where(cage => cage.Cells.All(house.Contains)).ToArray(),
                    cages.Where(cage => cage.Cells.Any(house.Contains)).ToArray()
                );
                Add([.. house.Except(inside.SelectMany(static cage => cage.Cells))], sum - inside.Sum(static cage => cage.Total));
                Add([.. touching.SelectMany(static cage => cage.Cells).Except(house)], touching.Sum(static cage => cage.Total) - sum);
            }
        }
        return Sheet(model, rules);

        void Add(int[] cells, int sum)
        {
            var different = shape.Houses.Any(house => cells.All(house.Contains));
            if (cells.Length > 0 && cells.Length <= (different ? MostLeftOver : 2))
                rules.Add(new Total(cells, sum, 1, different));
        }
    }

    public static Riddle Of(PuzzleData_Futoshiki model)
    {
        var side = model.Width;
        List<Rule> rules = [];
        for (var line = 0; line < side; line++)
        {
            rules.Add(new Different([.. Enumerable.Range(0, side).Select(place => line * side + place)], side));
            rules.Add(new Different([.. Enumerable.Range(0, side).Select(place => place * side + line)], side));
        }
        for (var cell = 0; cell < side * side; cell++)
        {
            var signs = model.GetMathSymbols(cell);
            if ((signs & Symbol.LessThan_Right) != 0)
                Less(cell, cell + 1);
            if ((signs & Symbol.GreaterThan_Right) != 0)
                Less(cell + 1, cell);
            if ((signs & Symbol.LessThan_Below) != 0)
                Less(cell, cell + side);
            if ((signs & Symbol.GreaterThan_Below) != 0)
                Less(cell + side, cell);
        }
        return Sheet(model, rules);

        void Less(int less, int more) => rules.Add(new Fits([less, more], static digits => digits[0] < digits[1]));
    }

    public static Riddle Of(PuzzleData_Kakuro model)
    {
        int[] cells = [.. Enumerable.Range(0, model.Width * model.Height).Where(cell => model.GetSolutionValue(cell / model.Width, cell % model.Width) > 0)];
        return Sheet(
            model,
            [.. model.Shape.Runs.Select((run, place) => new Total([.. run.Select(cell => Array.IndexOf(cells, cell))], model.Sums[place], 1, true))],
            cells
        );
    }

    public static Riddle Of(PuzzleData_CrossSum model) =>
        Sheet(
            model,
            [
                new Different([.. Enumerable.Range(0, 9)], 9),
                .. model.Lines.Select(static line => new Fits([line.First, line.Second, line.Last], digits =>
                    line.IsRight(digits[0] + 1, digits[1] + 1, digits[2] + 1)
                )),
            ]
        );

    /// <summary>Creates the board with the pencil marks that are given.</summary>
    private static Sheet Sheet(DigitPuzzle model, IReadOnlyList<Rule> rules, int[]? cells = null)
    {
        cells ??= [.. Enumerable.Range(0, model.Width * model.Height)];
        int[] solution = [.. cells.Select(cell => model.GetSolutionValue(cell / model.Width, cell % model.Width) - 1)];
        return new(
            [
                .. cells.Select(
                    (cell, place) =>
                        model.getCellNumber(cell / model.Width, cell % model.Width) > 0 ? 1 << solution[place]
                        : model.getCellPencils(cell / model.Width, cell % model.Width) is { Count: > 0 } marks ? marks.Sum(static mark => 1 << mark - 1)
                        : (1 << model.LargestDigit) - 1
                ),
            ],
            solution,
            rules
        );
    }
}
