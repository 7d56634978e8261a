using Gridwise.Press.Economy;

namespace Gridwise.Press.Tests;

/// <summary>Plays 60 days without adverts: nobody may be refused a puzzle, and nobody may end up with so much that prices mean nothing.</summary>
public sealed class EconomyTests
{
    private const int PageSize = 11;

    /// <summary>Sudoku and picture cross climb the large ladder; killer Sudoku and noughts and crosses the small one.</summary>
    private static readonly int[][] ladders = [[3, 8, 15, 25, 50, 100, 150, 200, 300], [3, 8, 15, 25, 50, 100, 150, 200, 300], [1, 2, 5, 10, 25, 50, 75, 100, 150], [1, 2, 5, 10, 25, 50, 75, 100, 150]];
    private static readonly int[] pageLadder = [1, 2, 5, 10, 25, 50, 75, 100, 150];

    [Theory]
    [InlineData("a full page a day", PageSize, 1)]
    [InlineData("three puzzles a day", 3, 1)]
    [InlineData("a page on Sundays", PageSize, 7)]
    public void NobodyGetsStuckAndNobodyDrowns(string player, int puzzles, int every)
    {
        var purse = new Purse();
        var lowest = purse.Tokens;
        var streak = 0;
        for (var day = 0; day < 60; day++)
        {
            if (day % every != 0)
            {
                streak = 0;
                continue;
            }
            purse.Refill();
            if (day > 0) purse.Tokens += PriceList.DailyReward[Math.Min(streak++, PriceList.DailyReward.Count - 1)];
            for (var puzzle = 0; puzzle < puzzles; puzzle++)
            {
                Assert.True(purse.Tokens >= PriceList.PuzzleToday, $"{player}: no tokens left on day {day + 1}");
                purse.Tokens -= PriceList.PuzzleToday;
                lowest = Math.Min(lowest, purse.Tokens);
                purse.Solve(puzzle + day);
            }
            if (puzzles == PageSize) purse.FinishPage();
        }
        TestContext.Current.TestOutputHelper!.WriteLine($"| {player} | {purse.Solved} | {lowest} | {purse.Tokens} | {purse.LowestCoins} | {purse.Coins} |");
        Assert.InRange(purse.Tokens, 40, 500);
        Assert.InRange(purse.Coins, 300, 6000);
    }

    private sealed class Purse
    {
        private readonly int[] solved = new int[ladders.Length];
        private readonly int[] levels = new int[ladders.Length + 1];
        private int pages;

        public int Tokens { get; set; } = PriceList.StartTokens;

        public int Coins { get; private set; } = PriceList.StartCoins;

        public int LowestCoins { get; private set; } = int.MaxValue;

        public int Solved => solved.Sum();

        public void Refill() => Tokens = Math.Max(Tokens, 5);

        /// <summary>One puzzle in four begins on Easy, two on Medium, and every second one takes a helper.</summary>
        public void Solve(int number)
        {
            Coins -= (number % 4) switch { 0 => PriceList.EasyStart, 1 or 2 => PriceList.MediumStart, _ => 0 } + (number % 2 == 0 ? 20 : 0);
            LowestCoins = Math.Min(LowestCoins, Coins);
            Coins += PriceList.SolvedCoins;
            Tokens += PriceList.SolvedDaily;
            var kind = Solved % ladders.Length;
            Climb(kind, ++solved[kind], ladders[kind]);
        }

        public void FinishPage() => Climb(ladders.Length, ++pages, pageLadder);

        private void Climb(int ladder, int count, int[] bounds)
        {
            if (levels[ladder] >= bounds.Length || count < bounds[levels[ladder]]) return;
            levels[ladder]++;
            var reward = PriceList.LevelUp.Split('.');
            Coins += int.Parse(reward[0]);
            Tokens += int.Parse(reward[1]);
        }
    }
}
