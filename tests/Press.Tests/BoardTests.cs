using System.Text.Json.Nodes;
using Gridwise.Press.Kinds;
using Gridwise.Rules;
using Gridwise.Rules.KillerSudoku;
using Gridwise.Rules.NoughtsCrosses;
using Gridwise.Rules.Sudoku;

namespace Gridwise.Press.Tests;

/// <summary>Reads boards from the press's JSON output, as any program could, and counts their solutions by trying everything.</summary>
public sealed class BoardTests
{
    [Theory]
    [InlineData(4)]
    [InlineData(6)]
    [InlineData(9)]
    public void Every_Sudoku_has_one_solution(int side)
    {
        foreach (var board in Boards("sudoku", side, 60))
        {
            var easier = new string('.', side * side);
            foreach (var given in new[] { "given", "givenAtMedium", "givenAtEasy" }.Select(name => (string)board[name]!))
            {
                Assert.Equal([(string)board["solution"]!], new DigitSearch(side, given, []).Solutions());
                Assert.All(easier.Zip(given), cell => Assert.True(cell.First == '.' || cell.First == cell.Second));
                easier = given;
            }
        }
    }

    [Theory]
    [InlineData(4, 60)]
    [InlineData(6, 40)]
    [InlineData(9, 5)]
    public void Every_layout_of_a_killer_has_one_solution(int side, int count)
    {
        Parallel.ForEach(Boards("killer", side, count), board =>
        {
            foreach (var name in new[] { "cages", "cagesAtMedium", "cagesAtEasy" })
            {
                var cages = board[name]!
                    .AsArray()
                    .Select(cage => (Cells: cage!["cells"]!.AsArray().Select(cell => (int)cell!).ToArray(), Sum: (int)cage["sum"]!))
                    .ToArray();
                Assert.Equal(Enumerable.Range(0, side * side), cages.SelectMany(cage => cage.Cells).Order());
                Assert.All(cages, cage => Assert.True(HangsTogether(cage.Cells, side)));
                Assert.Equal([(string)board["solution"]!], new DigitSearch(side, new('.', side * side), cages).Solutions());
            }
        });
    }

    /// <summary>A hard Futoshiki has several solutions as soon as any of its signs or digits is removed.</summary>
    [Theory]
    [InlineData(4, 0, 40)]
    [InlineData(4, 100, 40)]
    [InlineData(5, 50, 40)]
    [InlineData(5, 100, 20)]
    [InlineData(6, 100, 5)]
    [InlineData(7, 0, 10)]
    [InlineData(7, 100, 1)]
    public void Every_Futoshiki_has_one_solution(int side, int demand, int count)
    {
        foreach (var board in Boards("futoshiki", side, count, demand))
        {
            var (given, right, below) = ((string)board["given"]!, (string)board["right"]!, (string)board["below"]!);
            Assert.Equal([(string)board["solution"]!], Solutions(given, right, below));
            if ((string)board["difficulty"]! != "hard")
                continue;
            for (var cell = 0; cell < given.Length; cell++)
            {
                if (given[cell] != '.')
                    Assert.Equal(2, Solutions(Without(given, cell), right, below).Count);
                if (right[cell] != '.')
                    Assert.Equal(2, Solutions(given, Without(right, cell), below).Count);
                if (below[cell] != '.')
                    Assert.Equal(2, Solutions(given, right, Without(below, cell)).Count);
            }
        }

        List<string> Solutions(string given, string right, string below) =>
            new DigitSearch(side, given, [], [.. Signs(right, 1), .. Signs(below, side)]).Solutions();

        static IEnumerable<(int, int)> Signs(string signs, int step) =>
            Enumerable.Range(0, signs.Length).Where(cell => signs[cell] != '.').Select(cell => signs[cell] == '<' ? (cell, cell + step) : (cell + step, cell));

        static string Without(string clues, int cell) => clues.Remove(cell, 1).Insert(cell, ".");
    }

    /// <summary>The cells form one connected area with half-turn symmetry, and the sums allow a single solution.</summary>
    [Theory]
    [InlineData(6, 0, 40)]
    [InlineData(8, 100, 40)]
    [InlineData(10, 50, 20)]
    [InlineData(12, 100, 10)]
    [InlineData(15, 0, 5)]
    public void Every_Kakuro_has_one_solution(int side, int demand, int count)
    {
        foreach (var board in Boards("kakuro", side, count, demand))
        {
            var solution = (string)board["solution"]!;
            int[] cells = [.. Enumerable.Range(0, solution.Length).Where(cell => solution[cell] != '.')];
            Assert.True(HangsTogether(cells, side));
            Assert.All(cells, cell => Assert.Contains(side * (side + 1) - cell, cells));
            var runs = new[] { 1, side }
                .SelectMany(step =>
                    cells
                        .Where(cell => solution[cell - step] == '.')
                        .Select(first =>
                            cells.Where(cell => cell >= first && (cell - first) % step == 0).TakeWhile((cell, place) => cell == first + place * step).ToArray()
                        )
                )
                .ToArray();
            Assert.Equal(2 * cells.Length, runs.Sum(run => run.Length));
            Assert.All(runs, run => Assert.InRange(run.Length, 2, 9));
            Assert.True(runs.Count(run => run.Length <= 5) > 0.9 * runs.Length);
            Assert.Equal([solution], new SumSearch(solution.Length, runs, [.. runs.Select(run => run.Sum(cell => solution[cell] - '0'))]).Solutions());
        }
    }

    /// <summary>Tries all ways to place the digits, allowing fractions in between; the solution itself must not need any.</summary>
    [Theory]
    [InlineData(0)]
    [InlineData(100)]
    public void Every_cross_sum_has_one_solution(int demand)
    {
        foreach (var board in Boards("crosssum", 3, 8, demand))
        {
            var (solution, lines) = ((string)board["solution"]!, board["lines"]!.AsArray().Select(line => (string)line!).ToArray());
            Assert.Contains(lines, line => line[..2].IndexOfAny(['x', '/']) >= 0);
            Assert.True(lines.SelectMany(line => line[..2]).Distinct().Count() > 1);
            Assert.Equal([solution], Fill("", "123456789"));

            IEnumerable<string> Fill(string placed, string left)
            {
                if (placed.Length is 3 or 6 or 9 && !IsRight(lines[placed.Length / 3 - 1], placed[^3..]))
                    return [];
                if (placed.Length < 9)
                    return left.SelectMany(digit => Fill(placed + digit, left.Replace($"{digit}", "")));
                return Enumerable.Range(0, 3).All(column => IsRight(lines[3 + column], $"{placed[column]}{placed[3 + column]}{placed[6 + column]}"))
                    ? [placed]
                    : [];
            }
        }

        static bool IsRight(string line, string digits) =>
            Math.Abs(Work(Work(digits[0] - '0', line[0], digits[1] - '0'), line[1], digits[2] - '0') - int.Parse(line[3..])) < 1e-9;

        static double Work(double value, char sign, int digit) =>
            sign switch
            {
                '+' => value + digit,
                '-' => value - digit,
                'x' => value * digit,
                _ => value / digit,
            };
    }

    [Theory]
    [InlineData(6)]
    [InlineData(8)]
    [InlineData(10)]
    public void Every_noughts_and_crosses_is_solved_by_forced_symbols_alone(int side)
    {
        foreach (var board in Boards("noughts", side, 40))
        {
            var solution = (string)board["solution"]!;
            var seen = ((string)board["given"]!).ToCharArray();
            Assert.DoesNotContain(Lines(side), line => solution[line[0]] != '#' && line.All(cell => solution[cell] == solution[line[0]]));

            for (var found = true; found; )
            {
                found = false;
                foreach (var line in Lines(side))
                {
                    var open = Array.FindIndex(line, cell => seen[cell] == '.');
                    if (open < 0)
                        continue;
                    char first = seen[line[(open + 1) % 3]];
                    char second = seen[line[(open + 2) % 3]];
                    if (first != second || first is '.' or '#')
                        continue;
                    seen[line[open]] = first == 'X' ? 'O' : 'X';
                    found = true;
                }
            }
            Assert.Equal(solution, new(seen));
        }
    }

    /// <summary>Checks that the game reads the row, reveals as many cells as the difficulty promises, and leaves a puzzle to solve.</summary>
    [Theory]
    [InlineData("sudoku", 4)]
    [InlineData("sudoku", 6)]
    [InlineData("sudoku", 9)]
    [InlineData("killer", 4)]
    [InlineData("killer", 6)]
    [InlineData("killer", 9)]
    [InlineData("noughts", 6)]
    [InlineData("noughts", 10)]
    public void An_easy_board_leaves_something_to_do(string name, int side)
    {
        var kind = PrintedKinds.Find(name)!;
        for (var seed = 0; seed < 40; seed++)
        {
            var row = kind.Print(kind.Sizes.Single(size => size.Side == side), PrintContext.ForOne(seed)).Columns.ToDictionary();
            Assert.Equal((long)side, row["Size"]);
            foreach (var difficulty in new[] { PuzzleDifficulty.Easy, PuzzleDifficulty.Medium })
            {
                var open = name == "noughts" ? OpenSymbols((byte[])row["Grid"]!, side, difficulty) : OpenDigits(row, side, difficulty);
                Assert.True(open >= side, $"{open} cells are left to fill at {difficulty}, seed {seed}");
            }
        }
    }

    [Theory]
    [InlineData("sudoku")]
    [InlineData("killer")]
    [InlineData("noughts")]
    [InlineData("futoshiki")]
    [InlineData("kakuro")]
    [InlineData("crosssum", 3)]
    public void The_same_seed_prints_the_same_boards(string kind, int side = 6)
    {
        var boards = Lines(kind, side, 8, 5);
        Assert.Equal(boards, Lines(kind, side, 8, 5));
        Assert.Equal(8, boards.Distinct().Count());
        Assert.Empty(boards.Intersect(Lines(kind, side, 8, 6)));
    }

    private static int OpenDigits(Dictionary<string, object?> row, int side, PuzzleDifficulty difficulty)
    {
        var words = new ushort[side * side];
        var killer = row.ContainsKey("Solution");
        byte[] solution;
        if (killer)
        {
            solution = (byte[])row["Solution"]!;
            Assert.True(SudokuShape.For(side).IsSolved(solution));
            Assert.True(CageLayout.TryRead((byte[])row[difficulty.ToString()]!, side, out _));
        }
        else
        {
            var grid = (byte[])row["Grid"]!;
            Assert.True(SudokuContent.IsSound(grid, side));
            solution = [.. grid.Select(SudokuContent.Digit)];
            for (var cell = 0; cell < grid.Length; cell++)
                words[cell] = SudokuContent.IsGiven(grid[cell], difficulty) ? NumberCell.Fixed : (ushort)0;
        }
        SudokuReveal.Apply(1, SudokuReveal.Count(side, killer, difficulty), solution, words);
        return words.Count(word => word == 0);
    }

    private static int OpenSymbols(byte[] grid, int side, PuzzleDifficulty difficulty)
    {
        var cells = NoughtsContent.Read(grid, side);
        return cells.Count(NoughtsContent.IsOpen) - NoughtsReveal.Count(cells, difficulty);
    }

    private static bool HangsTogether(int[] cells, int side)
    {
        var reached = new HashSet<int> { cells[0] };
        while (cells.Any(cell => reached.Any(other => Math.Abs(cell / side - other / side) + Math.Abs(cell % side - other % side) == 1) && reached.Add(cell)))
        { }
        return reached.Count == cells.Length;
    }

    private static IEnumerable<int[]> Lines(int side) =>
        from y in Enumerable.Range(0, side)
        from x in Enumerable.Range(0, side)
        from step in new[] { (X: 1, Y: 0), (X: 0, Y: 1), (X: 1, Y: 1), (X: -1, Y: 1) }
        where x + 2 * step.X >= 0 && x + 2 * step.X < side && y + 2 * step.Y < side
        select new[] { 0, 1, 2 }.Select(i => (y + i * step.Y) * side + x + i * step.X).ToArray();

    private static string[] Lines(string kind, int side, int count, int seed, int demand = 50)
    {
        var output = new StringWriter();
        BoardsCommand.Run(
            new([kind, "--size", $"{side}", "--count", $"{count}", "--seed", $"{seed}", "--demand", $"{demand}"], BoardsCommand.Usage),
            output,
            TextWriter.Null
        );
        return output.ToString().Split(Environment.NewLine, StringSplitOptions.RemoveEmptyEntries);
    }

    private static JsonNode[] Boards(string kind, int side, int count, int demand = 50)
    {
        var boards = Lines(kind, side, count, 1, demand).Select(line => JsonNode.Parse(line)!).ToArray();
        Assert.Equal(count, boards.Length);
        return boards;
    }
}
