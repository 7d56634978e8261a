using Gridwise.Effort.Readers;
using Gridwise.Puzzles.PictureBlock;
using Gridwise.Puzzles.PictureCross;
using Gridwise.Puzzles.PicturePath;
using Gridwise.Puzzles.PictureSweep;
using Gridwise.Rules.PictureBlock;
using Gridwise.Rules.PictureCross;
using Gridwise.Rules.PicturePath;

namespace Gridwise.Effort.Boards;

/// <summary>Converts puzzles that hide a picture.</summary>
internal static class PictureRiddles
{
    private const int Open = 3;

    /// <summary>The game ends when the whole picture is filled, so cells without a number beside them needn't be solved.</summary>
    public static Riddle Of(PuzzleData_PictureSweep model)
    {
        var side = model.Width;
        int[] all = [.. Enumerable.Range(0, side * side)];
        int[] solution = [.. all.Select(cell => model.solution_IsCellFilled(cell) ? 1 : 0)];
        Total[] numbers =
        [
            .. all.Where(cell => model.solution_GetNumber(cell) > 0)
                .Select(cell => new Total([.. model.getSurroundingCells(cell).Cells], model.solution_GetNumber(cell), 0, false)),
        ];
        var touched = numbers.SelectMany(static number => number.Cells).ToHashSet();
        return new Sheet(
            [.. all.Select(cell => model.IsFilled(cell) || model.IsCrossed(cell) || !touched.Contains(cell) ? 1 << solution[cell] : Open)],
            solution,
            numbers
        );
    }

    public static Riddle Of(PuzzleData_PictureCross model)
    {
        var (side, color) = (model.Width, model.ColorPuzzle);
        int[] solution = [.. model.Pixels.Cast<byte>().Select(pixel => (int)PictureCrossCell.SolutionFill(pixel, color))];
        var any = solution.Aggregate(1, static (colors, fill) => colors | 1 << fill);
        int[] start =
        [
            .. model.Pixels.Cast<byte>().Select((pixel, cell) => PictureCrossCell.PlayerState(pixel, color) == pixelstate.blank ? any : 1 << solution[cell]),
        ];
        var lines = Enumerable
            .Range(0, side)
            .SelectMany(line =>
                new[]
                {
                    Enumerable.Range(0, side).Select(place => line * side + place).ToArray(),
                    [.. Enumerable.Range(0, side).Select(place => place * side + line)],
                }
            );
        return new Sheet(
            start,
            solution,
            [
                .. lines.Select(line => new Runs(
                    line,
                    [.. PictureCrossClues.Runs([.. line.Select(cell => (byte)solution[cell])], true).Where(static run => run.Length > 0)]
                )),
            ]
        );
    }

    public static Riddle Of(PuzzleData_PictureBlock model)
    {
        var (side, ways) = (model.Width, new List<(int, int[], bool)>());
        var open = model.Blocks.Where(static block => !block.Completed).ToArray();
        foreach (var block in open)
        {
            List<BlockArea> places = [];
            BlockArea.AddPlaces(places, block.NumberX, block.NumberY, block.Size, side);
            foreach (var place in places)
                if (!model.Blocks.Any(other => other != block && (other.Completed ? other.Area.Overlaps(place) : place.Contains(other.NumberX, other.NumberY))))
                    ways.Add(
                        (
                            block.ID,
                            [.. from y in Enumerable.Range(place.Top, place.Height) from x in Enumerable.Range(place.Left, place.Width) select y * side + x],
                            place == block.Area
                        )
                    );
        }
        return new Cover(side * side, ways);
    }

    public static Riddle Of(PuzzleData_PicturePath model)
    {
        var (side, ways) = (model.Width, new List<(int, int[], bool)>());
        var walker = new PathWalker(side, side);
        for (var cell = 0; cell < side * side; cell++)
        {
            var (from, number) = (cell, model.GetCellData(cell).Number);
            if (number < 2 || model.IsFilled(cell))
                continue;
            walker.Walk(
                from,
                number,
                on => model.GetCellData(on).Number == 0 && !model.IsFilled(on),
                end => end > from && model.GetCellData(end).Number == number && !model.IsFilled(end) && model.GetColor(end) == model.GetColor(from),
                way =>
                {
                    int[] squares = [.. way];
                    ways.Add((from, squares, model.IsCorrect(squares)));
                    return true;
                }
            );
        }
        return new Cover(side * side, ways);
    }

    /// <summary>The runs of a line in their order. Between two of the same colour there is a gap, which is counted as part of the first.</summary>
    private sealed class Runs(int[] cells, (int Length, int Color)[] runs) : Rule(cells)
    {
        private readonly int[] widths = [.. runs.Select((run, place) => run.Length + (place + 1 < runs.Length && runs[place + 1].Color == run.Color ? 1 : 0))];

        public override void Look(Span<int> marks)
        {
            int[] line = [.. marks];
            // Whether the first cells can contain the first runs, and the other cells the remaining ones.
            var (before, after) = (new bool[runs.Length + 1, line.Length + 1], new bool[runs.Length + 1, line.Length + 1]);
            for (var run = 0; run <= runs.Length; run++)
            for (var at = 0; at <= line.Length; at++)
                before[run, at] =
                    run + at == 0
                    || at > 0 && CanBeEmpty(at - 1) && before[run, at - 1]
                    || run > 0 && Lies(run - 1, at - widths[run - 1]) && before[run - 1, at - widths[run - 1]];
            for (var run = runs.Length; run >= 0; run--)
            for (var at = line.Length; at >= 0; at--)
                after[run, at] =
                    run == runs.Length && at == line.Length
                    || at < line.Length && CanBeEmpty(at) && after[run, at + 1]
                    || run < runs.Length && Lies(run, at) && after[run + 1, at + widths[run]];

            marks.Clear();
            for (var run = 0; run <= runs.Length; run++)
            {
                for (var at = 0; at < line.Length; at++)
                {
                    if (!before[run, at])
                        continue;
                    if (CanBeEmpty(at) && after[run, at + 1])
                        marks[at] |= 1;
                    if (run == runs.Length || !Lies(run, at) || !after[run + 1, at + widths[run]])
                        continue;
                    for (var i = 0; i < widths[run]; i++)
                        marks[at + i] |= i < runs[run].Length ? 1 << runs[run].Color : 1;
                }
            }

            bool CanBeEmpty(int at) => (line[at] & 1) != 0;

            bool Lies(int run, int start)
            {
                if (start < 0 || start + widths[run] > line.Length)
                    return false;
                for (var i = 0; i < widths[run]; i++)
                    if ((line[start + i] & (i < runs[run].Length ? 1 << runs[run].Color : 1)) == 0)
                        return false;
                return true;
            }
        }
    }
}
