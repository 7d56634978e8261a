using Gridwise.Rules.PictureCross;

namespace Gridwise.Rules.Tests;

public sealed class PictureCrossLineTests
{
    [Theory]
    [InlineData(0)]
    [InlineData(1)]
    [InlineData(2)]
    [InlineData(3)]
    public void Strikes_and_hints_hold_in_every_way_to_finish_the_line(int colors)
    {
        var random = new SeededRandom(colors);
        for (var round = 0; round < 20_000; round++)
        {
            var (clues, solution) = PictureCrossLine.Random(random, random.Next(4, 12), colors);
            var shown = random.Next(11);
            var cells = string.Concat(solution.Select(cell => random.Next(10) < shown ? cell : '.'));
            var line = new PictureCrossLine(clues, cells);
            var fillings = line.Fillings();
            var place = $"clues {string.Join(' ', clues)}, cells {cells}";

            var strikes = line.Strikes();
            foreach (var strike in strikes)
                Assert.True(fillings.TrueForAll(filling => IsClue(filling, strike)), $"{place}: clue {strike.Clue} is struck too early");
            if (!cells.Contains('.') && clues[0].Length > 0)
                Assert.True(strikes.Count == clues.Count, $"{place}: complete, but not struck");

            var (after, score, grade) = line.Deduce();
            Assert.Equal(after != cells, score > 0);
            Assert.Equal(score > 0, grade > 0);
            for (var cell = 0; cell < cells.Length; cell++)
            {
                if (after[cell] != '.')
                    Assert.True(fillings.TrueForAll(filling => filling[cell] == after[cell]), $"{place}: the hint {after} is not certain");
            }
        }
    }

    [Theory]
    // Regression cases: here a run was once assigned to the wrong clue.
    [InlineData("1 1 8", "1x..1.1111.1..")]
    [InlineData("2 3 1 2", "...1.1x.x1...xx")]
    [InlineData("2:2 1:3 1:4 3:2 1:4", "..3.2....x.")]
    // The lengths are right, but in the wrong order.
    [InlineData("1 2", "11x1x")]
    [InlineData("1:2 2:2", "22x2x")]
    public void Nothing_is_struck_that_may_belong_elsewhere(string clues, string cells)
    {
        var line = new PictureCrossLine(Clues(clues), cells);
        var fillings = line.Fillings();
        Assert.All(line.Strikes(), strike => Assert.True(fillings.Count > 0 && fillings.TrueForAll(filling => IsClue(filling, strike))));
        Assert.NotEqual(1, line.Deduce(advanced: false).Grade);
    }

    [Theory]
    [InlineData("1 3", "...1x...", 0)]
    [InlineData("3 1", "...x1...", 1)]
    [InlineData("1:2 3:2", "...2x...", 0)]
    public void A_run_that_can_only_be_one_clue_strikes_it(string clues, string cells, int struck) =>
        Assert.Equal([struck], new PictureCrossLine(Clues(clues), cells).Strikes().Select(static strike => strike.Clue));

    [Theory]
    [InlineData("7", "..........", "...1111...", 3.0, 2)]
    [InlineData("3 4", "..........", "..1...11..", 3.75, 3)]
    [InlineData("6", ".....1....", "....11....", 0.75, 2)]
    [InlineData("6", "x....1....", "x...111...", 2.5, 3)]
    [InlineData("0", "....", "xxxx", 0.4, 2)]
    [InlineData("1 1", "1..1.", "1xx1x", 0.6, 1)]
    [InlineData("3:2", ".....", "..2..", 0.75, 2)]
    [InlineData("2:2 2:3", "....", "2233", 5.0, 3)]
    [InlineData("2:2 2:2", ".....", "22.22", 5.0, 3)]
    [InlineData("2:2 1:3", ".22..", "x22..", 0.5, 2)]
    // Lines in ink and in colour differ here: in how many runs one deduction handles, and in whether a completed run gets its cross.
    [InlineData("4 3", "....x1.1..11.", "xxxxx1.1..11.", 5.2, 2)]
    [InlineData("4:2 3:2", "....x2.2..22.", "....x222..22.", 2.25, 3)]
    [InlineData("2 2 2", "......xxx..x1.....", "......xxx..x11x...", 21.0, 3)]
    [InlineData("2:2 2:2 2:2", "......xxx..x2.....", "......xxx..x22....", 9.0, 3)]
    public void The_simplest_rule_comes_first(string clues, string cells, string after, double score, int grade)
    {
        var deduction = new PictureCrossLine(Clues(clues), cells).Deduce();
        Assert.Equal((after, grade), (deduction.Cells, deduction.Grade));
        Assert.Equal(score, deduction.Score, 0.001);
    }

    [Fact]
    public void A_hint_never_contradicts_the_solution_of_a_line_without_mistakes()
    {
        var line = new PictureCrossLine(Clues("7"), "..........");
        Assert.Equal("....111...", line.Deduce(solution: "xxxx1111111").Cells);
        Assert.Equal(("..........", 0, 0), line.Deduce(solution: "xxxxxxxxxx"));
    }

    private static List<(int Length, int Color)> Clues(string text) =>
        text.Split(' ')
            .Select(clue => clue.Split(':'))
            .Select(parts => (int.Parse(parts[0]), parts.Length > 1 ? int.Parse(parts[1]) : PictureCrossCell.Ink))
            .ToList();

    private static bool IsClue(string filling, (int Start, int Length, int Clue) strike)
    {
        var runs = new List<(int Start, int Length)>();
        for (var cell = 0; cell < filling.Length; cell++)
        {
            if (filling[cell] == 'x')
                continue;
            var start = cell;
            while (cell + 1 < filling.Length && filling[cell + 1] == filling[start])
                cell++;
            runs.Add((start, cell + 1 - start));
        }
        return strike.Clue < runs.Count && runs[strike.Clue] == (strike.Start, strike.Length);
    }
}
