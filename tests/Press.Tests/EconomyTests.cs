using Gridwise.Press.Economy;
using Gridwise.Rules;

namespace Gridwise.Press.Tests;

/// <summary>Simulates 400 days without adverts: no player may run out of tokens, and none may pile up so much that prices lose their meaning.</summary>
public sealed class EconomyTests
{
    private const int PageSize = 11;

    private const int Days = 400;
    private const int Quarter = 100;

    private static readonly int[] shortLadder = [1, 2, 5, 10, 25, 50, 75, 100, 150];
    private static readonly int[] longLadder = [3, 8, 15, 25, 50, 100, 150, 200, 300];

    private static readonly KindFacts[] kinds = [.. Rules.Kinds.All.Where(static kind => kind.InPrint)];

    [Theory]
    [InlineData("a full page a day", PageSize, 1)]
    [InlineData("three puzzles a day", 3, 1)]
    [InlineData("a page on Sundays", PageSize, 7)]
    public void Nobody_gets_stuck_and_nobody_drowns(string player, int puzzles, int every)
    {
        var purse = new Purse();
        var lowest = purse.Tokens;
        var streak = 0;
        var (coins, tokens) = (0, 0);
        for (var day = 0; day < Days; day++)
        {
            if (day == Days - Quarter)
                (coins, tokens) = (purse.Coins, purse.Tokens);
            if (day % every != 0)
            {
                streak = 0;
                continue;
            }
            purse.Refill();
            if (day > 0)
                purse.Tokens += PriceList.DailyReward[Math.Min(streak++, PriceList.DailyReward.Count - 1)];
            for (var puzzle = 0; puzzle < puzzles; puzzle++)
            {
                Assert.True(purse.Tokens >= PriceList.PuzzleToday, $"{player}: no tokens left on day {day + 1}");
                purse.Tokens -= PriceList.PuzzleToday;
                lowest = Math.Min(lowest, purse.Tokens);
                purse.Solve(puzzle + day);
            }
            if (puzzles == PageSize)
                purse.FinishPage();
        }
        TestContext.Current.TestOutputHelper!.WriteLine($"| {player} | {purse.Solved} | {lowest} | {purse.Tokens} | {purse.LowestCoins} | {purse.Coins} |");
        Assert.True(lowest >= 40 && purse.LowestCoins >= 300, $"{player}: the purse was down to {lowest} tokens and {purse.LowestCoins} coins");
        // By then players rarely gain a level, so the rest of their income is what continues for ever.
        Assert.InRange(purse.Tokens - tokens, 0, 400);
        Assert.InRange(purse.Coins - coins, 0, 3000);
    }

    private sealed class Purse
    {
        private readonly int[] solved = new int[kinds.Length];
        private readonly int[] levels = new int[kinds.Length + 1];
        private int pages;

        public int Tokens { get; set; } = PriceList.StartTokens;

        public int Coins { get; private set; } = PriceList.StartCoins;

        public int LowestCoins { get; private set; } = int.MaxValue;

        public int Solved => solved.Sum();

        public void Refill() => Tokens = Math.Max(Tokens, 5);

        /// <summary>One puzzle in four starts at easy, two at medium, and every second puzzle uses a helper.</summary>
        public void Solve(int number)
        {
            Coins -=
                (number % 4) switch
                {
                    0 => PriceList.EasyStart,
                    1 or 2 => PriceList.MediumStart,
                    _ => 0,
                } + (number % 2 == 0 ? 20 : 0);
            LowestCoins = Math.Min(LowestCoins, Coins);
            var kind = Solved % kinds.Length;
            Coins += PriceList.CoinsFor(kinds[kind].Pay);
            Tokens += PriceList.SolvedDaily;
            Climb(kind, ++solved[kind], kinds[kind].ShortLadder);
        }

        public void FinishPage() => Climb(kinds.Length, ++pages, true);

        /// <summary>After its last step, a ladder continues in equal steps for ever.</summary>
        private void Climb(int ladder, int count, bool isShort)
        {
            var (steps, level) = (isShort ? shortLadder : longLadder, levels[ladder]);
            if (count < (level < steps.Length ? steps[level] : steps[^1] + (isShort ? 50 : 100) * (level - steps.Length + 1)))
                return;
            levels[ladder]++;
            var reward = PriceList.LevelUp.Split('.');
            Coins += int.Parse(reward[0]);
            Tokens += int.Parse(reward[1]);
        }
    }
}
