using System.Text.Json.Nodes;
using Gridwise.Platform;
using Gridwise.Player.PlayerServices;
using Gridwise.Player.Save;
using Gridwise.Rules;
using Gridwise.Server.Tests.Stage;
using static Gridwise.Game.Tests.Save.SavedGame;

namespace Gridwise.Game.Tests.Save;

public sealed class SqliteTwoComputersTests() : TwoComputersTests(new SharedAccount())
{
    private SharedAccount Account => (SharedAccount)Place;

    [Fact]
    public void The_account_tells_a_help_desk_what_the_player_has()
    {
        Play(Desk, static () =>
        {
            Solve(1, 50);
            GameSaveManager.instance!.SaveGameData(PuzzleType.Sudoku, 2, [7], -2, 5, false, true);
            GameSaveManager.rewards.StoreGiftcardReward("COIN.250");
            GameSaveManager.instance.ShownMessage("HELLO");
            GameSaveManager.SaveEventProgress(4, false, new DateTime(2026, 10, 1), new DateTime(2026, 11, 1), [1, 2]);
        });

        var parts = Account.Read().ToDictionary(static part => part.Key, static part => JsonNode.Parse(part.Single().Text!)!);
        Assert.Equal((650, 100), ((int)parts["Wallet"]["Wallet"]!["Coins"]!, (int)parts["Wallet"]["Wallet"]!["Tokens"]!));
        Assert.Equal("""["HELLO"]""", parts["Actions"]["Actions"]!.ToJsonString());
        Assert.Equal("AQI=", (string?)parts["Events"]["Events"]!["4"]!["Progress"]);
        Assert.Equal("COIN.250", (string?)parts["BonusCards"]["BonusCards"]!["BonusCards.Available"]![0]);
        Assert.Equal(["1"], JsonNode.Parse((string)parts["Puzzles/Sudoku"]["Awarded"]!)!.AsObject().Select(static entry => entry.Key));
        Assert.Equal(
            """-2 Bw==""",
            JsonNode.Parse((string)parts["Puzzles/Sudoku"]["InProgress"]!)!["2"] is var state ? $"{state!["Difficulty"]} {state["Save"]}" : ""
        );
        var here = parts["Installation"]["Installation"]!;
        Assert.Equal((2, true, Environment.MachineName), ((int)here["BootCount"]!, (bool)here["Loading"]!, (string?)here["Device"]!["DeviceName"]));
        // Values that haven't changed aren't sent again.
        Assert.Equal(
            ["Events", "Installation", "Runs", "Transactions"],
            parts.Where(static part => part.Value["Kept"] is not null).Select(static part => part.Key).Order()
        );
    }

    [Theory]
    [InlineData("Puzzles/Sudoku", "{", "650 100 1 False False")]
    [InlineData("Puzzles/Sudoku", """{"Form":2}""", "650 100 1 False False")]
    // Balances without their ledger could be counted twice.
    [InlineData("Transactions", "{", "600 100 0 False False")]
    public void A_document_that_cannot_be_read_costs_nothing_that_can(string part, string text, string found)
    {
        Play(Desk, static () => Solve(1, 50));
        Account.Write(Account.Read()[part].Single() with { Text = text, Written = long.MaxValue - 10 });
        Assert.Equal(found, Play(Lap, () =>
            {
                // A damaged document isn't offered as a backup, either.
                var finding = CloudSaveManager.FindCopy();
                Lap.StepUntil(() => finding.IsCompleted, 10, "the copies");
                Assert.DoesNotContain(finding.Result!, static copy => copy.Name != CloudSaveManager.ComputerName);
            }));
        // The computer that wrote the document replaces it.
        Play(Desk, static () => Solve(2, 40));
        Assert.Equal("690 100 2 True True", Play(Lap, static () => { }));
    }

    [Fact]
    public void What_a_full_account_has_no_room_for_goes_out_once_there_is_some()
    {
        Play(Desk, static () => Solve(1, 50));
        Desk.Begin();
        var others = Fill();
        foreach (var isFull in new[] { true, false })
        {
            Solve(isFull ? 2 : 3, 40);
            GameSaveManager.instance!.performSaveSettings();
            var telling = CloudSaveManager.Exchange();
            Desk.StepUntil(() => telling.IsCompleted, 20, "the server");
            Assert.Equal((isFull, !isFull), (Firebase_FireStoreV2.IsFull, CloudSaveManager.IsInUse()));
            for (var i = 0; i < others; i++)
                Account.Write(new Document($"Other/{i}", null, 2));
        }
        Desk.Close();
        Assert.Equal("730 100 3 True True", Play(Lap, static () => { }));

        int Fill()
        {
            var count = 0;
            for (var length = 1 << 19; length > 0; length /= 2)
            {
                try
                {
                    for (; ; count++)
                        Account.Write(new Document($"Other/{count}", new string('é', length), 1));
                }
                catch (AggregateException problem) when (problem.InnerException is ServerException { Reason: "AccountFull" })
                {
                    // There may still be space for a shorter one.
                }
            }
            return count;
        }
    }

    /// <summary>A school's computer may forget everything each night. The player's account would be full after some months.</summary>
    [Fact]
    public void A_new_computer_each_day_needs_no_more_room()
    {
        const int days = 15;
        Play(Desk, static () => Solve(1, 50));
        for (var day = 0; day < days; day++)
        {
            using var computer = SavedGame.Start();
            Place.Join(computer);
            Play(computer, () => Solve(10 + day, 1));
            Account.PassDay();
        }
        Assert.InRange(Account.Read()["Wallet"].Count(static save => save.Text is not null), 2, days - 2);
        // The first computer's save was deleted there. It goes on with all the others'.
        Assert.Equal("665 100 16 True False", Play(Desk, static () => Solve(2, 40)));
        Assert.Equal("705 100 17 True True", Play(Lap, static () => { }));
    }

    /// <summary>A class that shares an account closes its games all at once. None of them knows yet what the others are writing.</summary>
    [Fact]
    public void Many_computers_at_the_same_time_lose_nothing()
    {
        const int pupils = 13;
        var computers = Enumerable.Range(0, pupils).Select(static _ => SavedGame.Start()).ToArray();
        foreach (var computer in computers)
        {
            Place.Join(computer);
            computer.Begin();
        }
        foreach (var (number, computer) in computers.Index())
        {
            computer.World.Enter();
            Solve(10 + number, 1);
            Leave(computer);
            computer.Dispose();
        }
        Assert.Equal($"{600 + pupils} 100 {pupils} False False", Play(Lap, static () => { }));
    }

    /// <summary>The server accepts up to a megabyte for each part of the save.</summary>
    [Fact]
    public void Thousands_of_puzzles_of_a_kind_reach_the_other_computer()
    {
        const int begun = 7000;
        var board = new byte[162];
        Play(Desk, () =>
        {
            for (var id = 10; id < begun; id++)
            {
                new Random(id).NextBytes(board.AsSpan(0, 60));
                GameSaveManager.instance!.SaveGameData(PuzzleType.Sudoku, id, board, -3, 5, false, true);
            }
        });
        Play(Lap, () => Assert.Equal(board, GameSaveManager.instance!.RetreiveSaveData(PuzzleType.Sudoku, begun - 1, out _, out _, out _)));
    }

    [Fact]
    public void A_game_whose_account_was_deleted_elsewhere_goes_on()
    {
        Play(Desk, static () => Solve(1, 50));
        Desk.Begin();
        Account.Delete();
        Solve(2, 40);
        Desk.StepUntil(static () => Firebase_FireStoreV2.IsRefused, 60, "the server's answer");
        Desk.Close();
        Assert.Equal("690 100 2 True True", Play(Desk, static () => { }));
    }
}

public sealed class PostgresTwoComputersTests(PostgresCluster postgres) : TwoComputersTests(new SharedAccount(postgres.NewDatabase()));
