using System.Globalization;
using System.Security.Cryptography;
using System.Text;
using Gridwise.Player.Save;
using Gridwise.Player.Wallet;
using Gridwise.Rules;

namespace Gridwise.Game.Tests.Save;

/// <summary>A separate process that plays without a pause, and reports the state after each move. The test kills it.</summary>
internal static class RestlessPlayer
{
    public const string Word = "play-until-killed";

    /// <summary>The maximum loss in seconds: the longest interval between saves, plus a second before and after.</summary>
    public const double AtWorst = 5;

    private const int Board = 7;
    private const int FramesASecond = 60;

    public static int Play(string folder, int seed)
    {
        using var driver = SavedGame.Start(folder, seed);
        var random = new Random(seed);
        var output = Console.OpenStandardOutput();
        Tell();
        while (true)
        {
            Move(random);
            Tell();
            driver.Step();
            // Wait for the disk once per second of play, so that a slow one doesn't fall further behind.
            if (driver.World.Clock.Frame % FramesASecond == 0)
                driver.World.Preferences.Finish();
        }

        void Tell() =>
            output.Write(Encoding.ASCII.GetBytes(string.Create(CultureInfo.InvariantCulture, $"{driver.World.Clock.UnscaledNow:0.000} {State()}\n")));
    }

    /// <summary>Everything that matters to the player in one line. The first part tells whether the ledger matches the balances.</summary>
    private static string State()
    {
        var lines = Transactions.local_transaction_list.Select(line => new Transactions.transaction_to_process(line)).ToList();
        var (coins, tokens) = (GameSaveManager.Coins + Money.Uncollected.Coins, GameSaveManager.Tokens + Money.Uncollected.Tokens);
        var even =
            coins == GameSaveManager.default_coins + lines.Sum(line => line.coins) && tokens == GameSaveManager.default_tokens + lines.Sum(line => line.tokens);
        var board = GameSaveManager.instance!.RetreiveSaveData(PuzzleType.Sudoku, Board, out var completed, out _, out var seconds);
        var all = string.Join(
            '|',
            coins,
            tokens,
            Convert.ToHexString(board ?? []),
            completed,
            seconds,
            GameSaveManager.Stats.PuzzlesCompleted,
            GameSaveManager.rewards.GetAvailableSaveData(),
            string.Join(' ', Transactions.local_transaction_list)
        );
        return (even ? "even-" : "uneven-") + Convert.ToHexString(SHA256.HashData(Encoding.UTF8.GetBytes(all)));
    }

    private static void Move(Random random)
    {
        var (id, coins) = (random.Next(1, 1_000_000), random.Next(1, 60));
        switch (random.Next(400))
        {
            case 0 when Money.Uncollected.IsNothing:
                GameSaveManager.Stats.completedPuzzle(PuzzleType.Sudoku, id, out _);
                Transactions.Awarded_PuzzleCompleted(coins, 3, 0, PuzzleType.Sudoku, id, 0, CreditTime.WithPuzzle);
                break;
            case 1:
                Money.Collect(CreditTime.WithPuzzle);
                break;
            case 2:
                Transactions.Spent_HelperUsed(Transactions.Helper.SolveCell, coins, PuzzleType.Sudoku, id);
                break;
            case 3:
                GameSaveManager.rewards.StoreGiftcardReward("COIN.250");
                break;
            case 4 when GameSaveManager.rewards.GetAwardedGiftCards(0) is { } card:
                GameSaveManager.rewards.ActiveGiftcardReward(card);
                break;
            default:
                var board = new byte[81];
                random.NextBytes(board);
                GameSaveManager.instance!.SaveGameData(PuzzleType.Sudoku, Board, board, -1, random.Next(10_000), false, true);
                break;
        }
    }
}
