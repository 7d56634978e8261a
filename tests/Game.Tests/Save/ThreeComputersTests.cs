using Gridwise.Engine.Testing;
using Gridwise.Player.Save;
using Gridwise.Player.Wallet;
using Gridwise.Rules;

namespace Gridwise.Game.Tests.Save;

/// <summary>A player alternates between three computers for months, sometimes without a connection.</summary>
public sealed class ThreeComputersTests : IDisposable
{
    private readonly string shared = Directory.CreateTempSubdirectory("gridwise-shared-").FullName;
    private readonly Driver[] computers = [SavedGame.Start(), SavedGame.Start(), SavedGame.Start()];
    private DateTime now = new(2026, 10, 14, 9, 0, 0);
    private TimeSpan ahead;
    private int coins = 600;
    private int tokens = 100;
    private int solved;
    private int puzzle;

    public void Dispose()
    {
        foreach (var computer in computers)
            computer.Dispose();
        Directory.Delete(shared, true);
    }

    /// <param name="seldom">How often another computer than the first is used: once in this number of evenings.</param>
    /// <param name="wrong">The number of days by which the second computer's clock is wrong.</param>
    [Theory]
    [InlineData(1, 2, 0)]
    [InlineData(2, 2, -40)]
    [InlineData(3, 10, 0)]
    [InlineData(4, 10, 400)]
    [InlineData(5, 25, 0)]
    [InlineData(6, 25, -40)]
    public void Nothing_is_lost_or_counted_twice(int seed, int seldom, int wrong)
    {
        ahead = TimeSpan.FromDays(wrong);
        foreach (var computer in computers)
        {
            computer.World.Enter();
            CloudSaveManager.SharedFolder = shared;
            computer.Close();
        }
        var random = new Random(seed);
        for (var evening = 0; evening < 100; evening++)
        {
            now = now.AddHours(random.Next(4, 60));
            var others = random.Next(seldom) == 0 ? random.Next(1, 7) : 0;
            var used = others == 0 ? [computers[0]] : computers.Where((_, i) => (others + 1 >> i & 1) == 1).ToArray();
            foreach (var computer in used)
                Begin(computer);
            foreach (var computer in used)
            {
                computer.World.Enter();
                for (var deeds = random.Next(5); deeds > 0; deeds--)
                    DoSomething(random);
                computer.StepSeconds(1);
            }
            foreach (var computer in used)
                computer.Close();
        }
        // Run each computer twice, so that all have merged everything.
        foreach (var computer in computers.Concat(computers))
        {
            Begin(computer);
            computer.Close();
        }
        foreach (var computer in computers)
        {
            Begin(computer);
            Assert.False(GameSaveManager.instance!.AwaitsChoice);
            var cards = Enumerable
                .Range(0, GameSaveManager.rewards.TotalAwardedGiftCards)
                .Select(static i => BonusCard.Read(GameSaveManager.rewards.GetAwardedGiftCards(i)!)!.Value)
                .ToList();
            Assert.Equal(
                (coins, tokens, solved),
                (
                    GameSaveManager.Coins + cards.Sum(static card => card.Coins),
                    GameSaveManager.Tokens + cards.Sum(static card => card.Tokens),
                    GameSaveManager.Stats.PuzzlesCompleted
                )
            );
            computer.AssertNoErrors();
            computer.Close();
        }
    }

    /// <summary>The third computer merges changes from the second that cancel each other out, and the first gets them from there.</summary>
    [Fact]
    public void What_came_back_to_what_it_was_is_still_news()
    {
        foreach (var computer in computers)
        {
            computer.World.Enter();
            CloudSaveManager.SharedFolder = shared;
            computer.Close();
        }
        Play(2, static () =>
        {
            SavedGame.Solve(1, 50);
            GameSaveManager.RecordHiddenPuzzle(PuzzleType.Sudoku, 7, true);
        });
        Play(2, static () =>
        {
            Transactions.Spent_HelperUsed(Transactions.Helper.SolveCell, 50, PuzzleType.Sudoku, 2);
            GameSaveManager.RecordHiddenPuzzle(PuzzleType.Sudoku, 7, false);
        });
        Play(0, static () =>
        {
            SavedGame.Solve(3, 50);
            GameSaveManager.RecordHiddenPuzzle(PuzzleType.Sudoku, 7, true);
        });
        Play(1, static () =>
        {
            Transactions.Spent_HelperUsed(Transactions.Helper.SolveCell, 50, PuzzleType.Sudoku, 4);
            GameSaveManager.RecordHiddenPuzzle(PuzzleType.Sudoku, 7, false);
        });
        foreach (var computer in new[] { 2, 0, 1 })
            Play(computer, static () => Assert.Equal((600, false), (GameSaveManager.Coins, GameSaveManager.IsPuzzleHidden(PuzzleType.Sudoku, 7))));

        void Play(int computer, Action evening)
        {
            Begin(computers[computer]);
            evening();
            computers[computer].StepSeconds(1);
            SavedGame.HandOn(computers[computer]);
            computers[computer].Close();
        }
    }

    /// <summary>Uses a different time for each start, as in reality.</summary>
    private void Begin(Driver computer)
    {
        now = now.AddSeconds(7.31);
        computer.Begin(computer == computers[1] ? now + ahead : now);
        computer.StepSeconds(1);
    }

    private void DoSomething(Random random)
    {
        puzzle++;
        switch (random.Next(5))
        {
            case 0:
                SavedGame.Solve(puzzle);
                coins += 50;
                solved++;
                break;
            case 1:
                Transactions.Spent_HelperUsed(Transactions.Helper.SolveCell, 30, PuzzleType.Sudoku, puzzle);
                coins -= 30;
                break;
            case 2:
                Transactions.Spent_PuzzleReplayed(2, PuzzleType.Sudoku, puzzle);
                tokens -= 2;
                break;
            case 3:
                var won = Rewards.Cards[random.Next(5)];
                GameSaveManager.rewards.StoreGiftcardReward(won);
                coins += BonusCard.Read(won)!.Value.Coins;
                tokens += BonusCard.Read(won)!.Value.Tokens;
                break;
            // Another computer may have just used the card.
            case 4 when GameSaveManager.rewards.GetAwardedGiftCards(0) is { } card:
                GameSaveManager.rewards.ActiveGiftcardReward(card);
                break;
        }
    }
}
