using System.Diagnostics;
using System.Text;
using System.Text.Json;
using Gridwise.Player.Save;
using Gridwise.Player.Wallet;
using Gridwise.Press.Database;
using Gridwise.Rules;
using Microsoft.Data.Sqlite;

namespace Gridwise.Game.Tests.Save;

public sealed class SaveTests
{
    private const string Player = "default..";

    [Fact]
    public void A_board_carried_on_is_later_than_one_from_a_clock_that_is_ahead()
    {
        using var driver = SavedGame.Start();
        var table = new CloudPuzzleTable(PuzzleType.Sudoku);
        table.Altered(1, $"00{DateTime.UtcNow.AddDays(1).ToFileTimeUtc():X16}00000007");
        var before = table.Records[1];
        table.Store(1, false, 0, 9, [1]);
        Assert.Empty(table.Merge(new() { [1] = before }));
    }

    /// <summary>Both go on from a board that comes from such a clock, before they hear of each other.</summary>
    /// <param name="isMerged">Whether the player only moves on one of them, while the other one merges the board.</param>
    [Theory, InlineData(true), InlineData(false)]
    public void Two_computers_agree_on_a_board_even_after_a_clock_that_is_ahead(bool isMerged)
    {
        using var driver = SavedGame.Start();
        var (here, there) = (new CloudPuzzleTable(PuzzleType.Sudoku), new CloudPuzzleTable(PuzzleType.Sudoku));
        var before = $"A0{DateTime.UtcNow.AddDays(1).ToFileTimeUtc():X16}00000007";
        here.Altered(1, before);
        there.Altered(1, before);
        here.Store(1, false, -3, 9, [1], isMerged: isMerged);
        there.Store(1, false, -3, 9, [2]);
        var moved = there.Records[1];
        here.Merge(new() { [1] = moved });
        there.Merge(new() { [1] = here.Records[1] });
        Assert.Equal(here.Records[1], there.Records[1]);
        Assert.True(!isMerged || here.Records[1] == moved);
    }

    /// <summary>Right after the start, the evening on another computer may still be on its way.</summary>
    /// <param name="isSolved">Whether the puzzle is solved on both, so that a replay begins here. Otherwise, one is under way, and the evening continued it.</param>
    [Theory, InlineData(true), InlineData(false)]
    public void The_first_move_of_a_morning_begins_a_replay_but_doesnt_replace_one(bool isSolved)
    {
        using var driver = SavedGame.Start();
        var table = new CloudPuzzleTable(PuzzleType.Sudoku);
        table.Altered(1, Played(-2));
        table.Store(1, true, -3, 9, [1]);
        Assert.Equal(isSolved ? [] : [1], table.Merge(new() { [1] = Played(-1) }));

        string Played(int hours) => $"{(isSolved ? '3' : 'A')}1{DateTime.UtcNow.AddHours(hours).ToFileTimeUtc():X16}00000007";
    }

    [Fact]
    public void Five_thousand_solved_puzzles_are_written_without_a_stutter()
    {
        using var driver = SavedGame.Start();
        var saves = GameSaveManager.instance!;
        var (whole, inFrame) = (TimeSpan.MaxValue, TimeSpan.MaxValue);
        // Use the fastest of several attempts, as the computer and its disk may be busy.
        for (var round = 0; round < 60 && (whole.TotalMilliseconds > 1000 || inFrame.TotalMilliseconds > 8); round++)
        {
            for (var id = 0; id < 5000; id++)
                saves.SaveGameData(id % 2 == 0 ? PuzzleType.Sudoku : PuzzleType.PictureCross, id, null, 3, 600 + round, true, true);
            var (queued, watch) = (Queued(), Stopwatch.StartNew());
            saves.performSaveSettings();
            var taken = watch.Elapsed - (Queued() - queued);
            inFrame = taken < inFrame ? taken : inFrame;
            driver.World.Preferences.Finish();
            whole = watch.Elapsed < whole ? watch.Elapsed : whole;
        }
        // The two clocks differ slightly, so a very short time can be negative.
        Assert.True(whole.TotalMilliseconds <= 1000, $"{whole}");
        Assert.True(inFrame.TotalMilliseconds <= 8, $"{inFrame}");

        // The time for which other programs have kept this thread waiting for a core, if the system provides that.
        static TimeSpan Queued() =>
            File.Exists("/proc/thread-self/schedstat")
                ? TimeSpan.FromTicks(long.Parse(File.ReadAllText("/proc/thread-self/schedstat").Split(' ')[1]) / TimeSpan.NanosecondsPerTick)
                : default;
    }

    [Fact]
    public void A_restless_player_is_saved_within_seconds()
    {
        using var driver = SavedGame.Start();
        for (var seconds = 0; seconds < 5; seconds++)
        {
            GameSaveManager.instance!.SaveGameData(PuzzleType.Sudoku, 7, [(byte)seconds], -1, seconds, false, true);
            for (var frame = 0; frame < 60; frame++)
                driver.MoveTo(new(frame, seconds));
        }
        driver.Kill();
        driver.Begin();
        Assert.InRange(GameSaveManager.instance!.RetreiveSaveData(PuzzleType.Sudoku, 7, out _, out _, out _)![0], 1, 4);
    }

    /// <summary>Whichever value is damaged, the game starts, and all other values are kept.</summary>
    [Fact]
    public void No_damaged_value_stops_the_start_or_costs_another()
    {
        using var driver = SavedGame.Start();
        var saves = GameSaveManager.instance!;
        PlayALittle(saves);
        driver.StepSeconds(1);
        driver.World.Preferences.Finish();
        var stored = JsonSerializer
            .Deserialize<Dictionary<string, string>>(File.ReadAllBytes(Path.Combine(driver.Folder, "preferences.json")).AsSpan(64))!
            .Where(entry => entry.Key.StartsWith(Player, StringComparison.Ordinal))
            .ToDictionary();
        Assert.InRange(stored.Count, 15, 40);
        var whole = Load(null, "");

        foreach (var (key, text) in stored)
        {
            for (var at = 0; at < text.Length; at++)
            {
                Load(key, text[..at]);
                Load(key, string.Concat(text.AsSpan(0, at), ((char)(text[at] ^ 1 << at % 7)).ToString(), text.AsSpan(at + 1)));
            }
            Load(key, "[null]");
            Assert.True(
                whole.Zip(Load(key, "")).Count(pair => pair.First != pair.Second) <= (key.EndsWith("version", StringComparison.Ordinal) ? whole.Length : 1),
                key
            );
        }
        Assert.Equal(whole, Load(null, ""));

        string[] Load(string? key, string damaged)
        {
            foreach (var (name, text) in stored)
                driver.World.Preferences.SetString(name, name == key ? damaged : text);
            saves.Cloud_ClearAllLocalData();
            saves.DoInitialLocalLoad();
            saves.GetReady();
            GameSaveManager.Stats.ComputeXP();
            return
            [
                $"{GameSaveManager.Coins} {GameSaveManager.Tokens}",
                $"{GameSaveManager.Stats.PuzzlesCompleted}",
                GameSaveManager.rewards.GetAvailableSaveData(),
                GameSaveManager.rewards.GetSaveData(),
                string.Join(' ', Transactions.local_transaction_list),
                $"{saves.RetreiveSavePuzzleIDs(PuzzleType.Sudoku).Count}",
                $"{GameSaveManager.HasShownMessage("HELLO")}",
                $"{GameSaveManager.IsPuzzleHidden(PuzzleType.Kakuro, 4)}",
                $"{GameSaveManager.IsIssueHidden(7)}",
                $"{GameSaveManager.GetIssueAccessTime(202610)}",
                $"{saves.GetTotalCompletedEvents()}",
            ];
        }
    }

    [Fact]
    public void The_save_of_an_earlier_version_is_taken_over_once()
    {
        var folder = Directory.CreateTempSubdirectory("gridwise-legacy-").FullName;
        PrintLegacySave(Path.Combine(folder, "gwstorage.data"));
        using (var driver = SavedGame.Start(folder))
        {
            Assert.Equal("480 25 41 True True", Look());
            Assert.Equal([1, 2, 3], GameSaveManager.instance!.RetreiveSaveData(PuzzleType.Sudoku, 7, out var completed, out _, out var seconds)!);
            Assert.Equal((-2, 90), (completed, seconds));
            GameSaveManager.spend_Coins(80);
            driver.Close();
            driver.Begin();
            Assert.Equal("400 25 41 True True", Look());
        }
        Directory.Delete(folder, true);

        static string Look() =>
            $"{GameSaveManager.Coins} {GameSaveManager.Tokens} {GameSaveManager.Stats.GetPuzzleCount(PuzzleType.Sudoku)} "
            + $"{GameSaveManager.HasShownMessage("HELLO")} {GameSaveManager.instance!.RetreiveCompleted(PuzzleType.Codeword, 5, out _, out _)}";
    }

    [Fact]
    public void An_earlier_save_that_is_laid_in_later_adds_its_puzzles()
    {
        using var driver = SavedGame.Start();
        var saves = GameSaveManager.instance!;
        saves.SaveGameData(PuzzleType.Sudoku, 7, [4], -1, 20, false, true);
        GameSaveManager.add_Coins(50);
        driver.Close();
        PrintLegacySave(Path.Combine(driver.Folder, "gwstorage.data"));
        for (var start = 0; start < 2; start++)
        {
            driver.Begin();
            Assert.Equal(
                (650, true, true),
                (
                    GameSaveManager.Coins,
                    GameSaveManager.HasShownMessage("HELLO"),
                    GameSaveManager.instance!.RetreiveCompleted(PuzzleType.Codeword, 5, out _, out _)
                )
            );
            Assert.Equal([4], GameSaveManager.instance.RetreiveSaveData(PuzzleType.Sudoku, 7, out _, out _, out _)!);
            driver.Close();
        }
        Assert.Contains("qvxl.db.converted", File.ReadAllText(Path.Combine(driver.Folder, "preferences.json")), StringComparison.Ordinal);
    }

    private static void PrintLegacySave(string path)
    {
        using var old = new SqliteConnection(
            new SqliteConnectionStringBuilder
            {
                DataSource = path,
                Password = BuildSettings.LegacySaveKey,
                Pooling = false,
            }.ConnectionString
        );
        old.Open();
        old.Run(
            "CREATE TABLE GameSettings (UserID INTEGER PRIMARY KEY, Version INTEGER, MusicVolume REAL, SoundFXVolume REAL, PlayingType INTEGER, InkColorIndex INTEGER, PageStatusData BLOB)"
        );
        old.Run(
            "INSERT INTO GameSettings VALUES (1, 101, 0.5, 0.5, 0, 2, ?)",
            Encoding.UTF8.GetBytes("#100:25#101:480#102:{\"puzzlesCompleted\":[0,0,0,0,0,0,0,0,0,41],\"achievementLevel\":[1,1]}#106:COIN.250")
        );
        old.Run("CREATE TABLE HelperMessages (KEY TEXT NOT NULL, UserID INTEGER)");
        old.Run("INSERT INTO HelperMessages VALUES ('HELLO', 1)");
        foreach (var table in new[] { "Sudoku", "CodeWord" })
            old.Run($"CREATE TABLE {table} (PuzzleID INTEGER UNIQUE, Awarded INTEGER, Completed INTEGER, Duration INTEGER, Data BLOB)");
        old.Run("INSERT INTO Sudoku VALUES (7, 0, -2, 90, ?)", new byte[] { 1, 2, 3 });
        old.Run("INSERT INTO CodeWord VALUES (5, 1, 3, 100, NULL)");
    }

    private static void PlayALittle(GameSaveManager saves)
    {
        saves.SaveGameData(PuzzleType.Sudoku, 7, [1, 2, 3], -1, 20, false, true);
        GameSaveManager.Stats.completedPuzzle(PuzzleType.Sudoku, 8, out _);
        GameSaveManager.rewards.StoreGiftcardReward("COIN.250");
        GameSaveManager.rewards.ActiveGiftcardReward("DR.30");
        Transactions.Awarded_Daily(0, 10);
        saves.ShownMessage("HELLO");
        GameSaveManager.RecordHiddenPuzzle(PuzzleType.Kakuro, 4, true);
        GameSaveManager.RecordHiddenIssue(7, true);
        GameSaveManager.RecordHiddenSnippet(14_10_2026, true);
        saves.IssueAccessed(202610, true);
        GameSaveManager.SaveEventProgress(3, true, new DateTime(2026, 10, 1), new DateTime(2026, 10, 8), [1, 2]);
        GameSaveManager.SaveEvent_RemoteAdjust(3, "{}");
    }
}
