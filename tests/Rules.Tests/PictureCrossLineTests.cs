namespace Gridwise.Rules.Tests;

public sealed class PictureCrossLineTests
{
    [Theory]
    [InlineData(1)]
    [InlineData(2)]
    [InlineData(3)]
    public void StrikesAndHintsHoldInEveryWayToFinishTheLine(int colors)
    {
        var random = new SeededRandom(colors);
        for (var round = 0; round < 20_000; round++)
        {
            var (clues, solution) = PictureCrossLine.Random(random, random.Next(4, 12), colors);
            var shown = random.Next(11);
            var cells = string.Concat(solution.Select(cell => random.Next(10) < shown ? cell : '.'));
            var line = new PictureCrossLine(clues, cells, colors > 1);
            var fillings = line.Fillings();
            var place = $"clues {string.Join(' ', clues)}, cells {cells}";

            var strikes = line.Strikes();
            foreach (var strike in strikes) Assert.True(fillings.TrueForAll(filling => IsClue(filling, strike, colors > 1)), $"{place}: clue {strike.Clue} is struck too early");
            if (!cells.Contains('.') && clues[0].Length > 0) Assert.True(strikes.Count == clues.Count, $"{place}: complete, but not struck");

            var (after, score, grade) = line.Deduce();
            Assert.Equal(after != cells, score > 0);
            Assert.Equal(score > 0, grade > 0);
            for (var cell = 0; cell < cells.Length; cell++)
            {
                if (after[cell] != '.') Assert.True(fillings.TrueForAll(filling => filling[cell] == after[cell]), $"{place}: the hint {after} is not certain");
            }
        }
    }

    [Theory]
    // Positions in which a run was once taken for the wrong clue.
    [InlineData("1 1 8", "2x..2.2222.2..", false)]
    [InlineData("2 3 1 2", "...2.2x.x2...xx", false)]
    [InlineData("2:2 1:3 1:4 3:2 1:4", "..3.2....x.", true)]
    // Right lengths in the wrong order.
    [InlineData("1 2", "22x2x", false)]
    [InlineData("1:2 2:2", "22x2x", true)]
    public void NothingIsStruckThatMayBelongElsewhere(string clues, string cells, bool colored)
    {
        var line = new PictureCrossLine(Clues(clues), cells, colored);
        var fillings = line.Fillings();
        Assert.All(line.Strikes(), strike => Assert.True(fillings.Count > 0 && fillings.TrueForAll(filling => IsClue(filling, strike, colored))));
        Assert.NotEqual(1, line.Deduce(advanced: false).Grade);
    }

    [Theory]
    [InlineData("7", "..........", "...2222...", 3.0, 2)]
    [InlineData("3 4", "..........", "..2...22..", 3.75, 3)]
    [InlineData("6", ".....2....", "....22....", 0.75, 2)]
    [InlineData("6", "x....2....", "x...222...", 2.5, 3)]
    [InlineData("0", "....", "xxxx", 0.4, 2)]
    [InlineData("1 1", "2..2.", "2xx2x", 0.6, 1)]
    [InlineData("3:2", ".....", "..2..", 0.75, 2)]
    [InlineData("2:2 2:3", "....", "2233", 5.0, 3)]
    [InlineData("2:2 2:2", ".....", "22.22", 5.0, 3)]
    [InlineData("2:2 1:3", ".22..", "x22..", 0.5, 2)]
    public void TheSimplestRuleComesFirst(string clues, string cells, string after, double score, int grade)
    {
        var deduction = new PictureCrossLine(Clues(clues), cells, clues.Contains(':')).Deduce();
        Assert.Equal((after, grade), (deduction.Cells, deduction.Grade));
        Assert.Equal(score, deduction.Score, 0.001);
    }

    [Theory]
    [InlineData("7", false)]
    [InlineData("7:2", true)]
    public void AHintNeverContradictsTheSolutionOfALineWithoutMistakes(string clues, bool colored)
    {
        var line = new PictureCrossLine(Clues(clues), "..........", colored);
        Assert.Equal("....222...", line.Deduce(solution: "xxxx2222222").Cells);
        Assert.Equal(("..........", 0, 0), line.Deduce(solution: "xxxxxxxxxx"));
    }

    private static List<(int Length, int Color)> Clues(string text) =>
        text.Split(' ').Select(clue => clue.Split(':')).Select(parts => (int.Parse(parts[0]), parts.Length > 1 ? int.Parse(parts[1]) : 2)).ToList();

    private static bool IsClue(string filling, (int Start, int Length, int Clue) strike, bool colored)
    {
        var runs = new List<(int Start, int Length)>();
        for (var cell = 0; cell < filling.Length; cell++)
        {
            if (filling[cell] == 'x') continue;
            var start = cell;
            while (cell + 1 < filling.Length && filling[cell + 1] != 'x' && (!colored || filling[cell + 1] == filling[start])) cell++;
            runs.Add((start, cell + 1 - start));
        }
        return strike.Clue < runs.Count && runs[strike.Clue] == (strike.Start, strike.Length);
    }
}
