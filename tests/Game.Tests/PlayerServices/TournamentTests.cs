using System.Security.Cryptography;
using System.Text;
using System.Text.Json;
using Gridwise.AppFrame;
using Gridwise.Game.Tests.AppFrame;
using Gridwise.Game.Tests.Pages;
using Gridwise.Player.Configuration;
using Gridwise.Player.PlayerServices;
using Gridwise.Rules;

namespace Gridwise.Game.Tests.PlayerServices;

public sealed class TournamentTests
{
    private const string Key = "0123456789abcdefghijklmnopqrstuv";

    [Theory]
    [InlineData(2, PuzzleDifficulty.Hard, 60, 0, 1000)]
    [InlineData(2, PuzzleDifficulty.Hard, 50, 0, 1100)]
    [InlineData(2, PuzzleDifficulty.Hard, 5, 0, 1100)]
    [InlineData(2, PuzzleDifficulty.Hard, 0, 0, 1100)]
    [InlineData(2, PuzzleDifficulty.Hard, 300, 0, 600)]
    [InlineData(2, PuzzleDifficulty.Hard, 9000, 0, 600)]
    [InlineData(2, PuzzleDifficulty.Hard, 60, 100, 850)]
    [InlineData(2, PuzzleDifficulty.Hard, 60, 300, 550)]
    [InlineData(2, PuzzleDifficulty.Hard, 60, 5000, 550)]
    [InlineData(1, PuzzleDifficulty.Easy, 12, 0, 525)]
    [InlineData(0, PuzzleDifficulty.Medium, 10, 0, 340)]
    public void A_score_follows_from_size_difficulty_time_and_help(int size, PuzzleDifficulty difficulty, int seconds, int help, int score)
    {
        var puzzle = new PuzzleTourProgress
        {
            PuzzleSize = size,
            Difficulty = difficulty,
            Ticks = seconds,
            HelperScore = help,
        };
        puzzle.Completed();
        Assert.Equal(score, puzzle.ScoreToSubmit);
    }

    [Fact]
    public void A_payload_that_cant_be_read_counts_no_puzzle()
    {
        foreach (
            var (data, key, counts) in new[]
            {
                (Encipher("""{"PuzzleTypes":[9,18]}"""), Key, true),
                (Encipher("""{"PuzzleTypes":[9,18]}"""), "", false),
                (Encipher("""{"PuzzleTypes":[9]}"""), Key.ToUpperInvariant(), false),
                (Encipher("""{"PuzzleTypes":null}"""), Key, false),
                (Encipher("""{"PuzzleTypes":["""), Key, false),
                ("no base 64", Key, false),
                ("AAAA", Key, false),
                ("", Key, false),
            }
        )
        {
            var tournament = Tournament.Read(
                $$"""{"Title":"Spring","Data":"{{data}}","ScoreTable":[{"score":500,"puzzles":3},null,{"score":700,"puzzles":5},{"score":700,"puzzles":2}]}""",
                key,
                out _
            )!;
            Assert.Equal((data, key, counts), (data, key, tournament.ContainsPuzzleType(PuzzleType.Sudoku)));
            Assert.Equal([(700, 2), (700, 5), (500, 3)], tournament.ScoreTable.Select(static row => (row.score, row.puzzles)));
        }
    }

    /// <summary>Tests the whole way from the feed to a solved Sudoku. In between, the game is closed.</summary>
    [Fact]
    public void A_sudoku_scores_for_a_tournament_that_is_held()
    {
        using var magazine = new Magazine(null, "Firebase_Database");
        var driver = magazine.Driver;
        File.WriteAllText(Path.Combine(driver.Folder, AWSConfig.FileName), $$$"""{"1.0":{"tournament_key":"{{{Key}}}"}}""");
        foreach (
            var (name, text) in new[]
            {
                ("Live/autumn", "true"),
                ("Live/lost", "true"),
                ("Available/rest", "{}"),
                (
                    "Available/autumn",
                    $$$"""{"Title":"Autumn","Active":{"Start":"2026-10-01T00:00:00","End":"2026-10-31T20:00:00"},"Data":"{{{Encipher("""{"PuzzleTypes":[9]}""")}}}"}"""
                ),
            }
        )
        {
            var path = Path.Combine(driver.Folder, "feed", "Tournaments", name + ".json");
            Directory.CreateDirectory(Path.GetDirectoryName(path)!);
            File.WriteAllText(path, text);
        }
        Restart();
        magazine.Reach(Place.Game);
        driver.StepSeconds(20);
        var played = Assert.Single(Tournaments.Instance!.Progress);
        Assert.InRange(played.Ticks, 15, 30);
        Assert.Equal(["autumn"], played.ActiveTournaments);
        Restart();
        magazine.Open(Magazine.Month, Places.Today);
        driver.Press(Magazine.Tile(PuzzleType.Sudoku));
        driver.StepUntil(static () => GameState.currentState == GameState.STATE.ShowingPuzzle, 5, "the game");
        magazine.Solve();
        driver.StepSeconds(1);
        Restart();
        var solved = Assert.Single(Tournaments.Instance!.Progress);
        Assert.Equal(["autumn"], solved.ActiveTournaments);
        Assert.True(solved.Ticks >= played.Ticks);
        // The score for 4 x 4 cells at the hard level, solved in about 20 seconds.
        Assert.InRange(solved.ScoreToSubmit, 200, 480);

        // Tournaments can be turned off and on again.
        foreach (var on in new[] { false, true })
        {
            GameConfigData.Instance.Set("tournaments_available", JsonSerializer.SerializeToElement(on));
            Assert.Equal(on, Tournaments.Instance.GetTournament("autumn") is not null);
        }
        Assert.Null(Tournaments.Instance.GetTournament("rest"));
        driver.AssertNoErrors();

        void Restart()
        {
            driver.Close();
            driver.Begin();
            driver.StepUntil(static () => LoadGridwise.GamePlaying && Tournaments.Instance?.GetTournament("autumn") is not null, 30, "the tournament");
            driver.StepSeconds(1);
        }
    }

    [Fact]
    public void The_scores_of_the_players_group_arrive_while_they_are_followed()
    {
        using var magazine = new Magazine(null, "Firebase_Database");
        Publish("Live/autumn", "true");
        Publish("Available/autumn", """{"Title":"Autumn"}""");
        foreach (
            var (name, text) in new[]
            {
                ("a", """{"bucket":3,"score":500}"""),
                ("b", """{"bucket":4,"score":900}"""),
                ("c", """{"bucket":3,"score":700}"""),
                ("d", """{"score":100}"""),
                ("e", "{"),
            }
        )
            Publish($"Scores/autumn/{name}", text);
        magazine.Driver.StepUntil(static () => Tournaments.Instance!.GetTournament("autumn") is not null, 30, "the tournament");
        var lists = Firebase_Database.Instance!;
        Assert.Equal((true, false), (lists.ListenForTournamentScores("autumn", 3), lists.ListenForTournamentScores("autumn", 3)));
        magazine.Driver.StepUntil(static () => Scores().Length > 0, 30, "the scores");
        Assert.Equal([700, 500], Scores());
        lists.EnableTournamentsScoreMonitoring(false);
        Assert.False(lists.ListenForTournamentScores("autumn", 3));
        Publish("Scores/autumn/f", """{"bucket":3,"score":900}""");
        magazine.Driver.StepSeconds(12);
        Assert.Equal([700, 500], Scores());

        static long[] Scores() => [.. Tournaments.Instance!.GetTournament("autumn")!.ScoreTable.Select(static row => row.score)];

        void Publish(string name, string text)
        {
            var path = Path.Combine(magazine.Driver.Folder, "feed", "Tournaments", name + ".json");
            Directory.CreateDirectory(Path.GetDirectoryName(path)!);
            File.WriteAllText(path, text);
        }
    }

    /// <summary>If the account says that the player is registered, the group's scores are shown, even after a restart.</summary>
    [Fact]
    public void Whoever_is_registered_has_the_scores_of_his_group()
    {
        using var magazine = new Magazine(null, "Firebase_Database");
        var driver = magazine.Driver;
        foreach (
            var (name, text) in new[]
            {
                ("Live/autumn", "true"),
                ("Available/autumn", """{"Title":"Autumn"}"""),
                ("Scores/autumn/a", """{"bucket":3,"score":500}"""),
                ("Scores/autumn/b", """{"bucket":4,"score":900}"""),
            }
        )
        {
            var path = Path.Combine(driver.Folder, "feed", "Tournaments", name + ".json");
            Directory.CreateDirectory(Path.GetDirectoryName(path)!);
            File.WriteAllText(path, text);
        }
        Tournaments.Take(
            "Tournament/autumn",
            """{"Registered_Status":true,"Registered_Player":"me","Registered_Bucket":3,"Registered_Time":"2026-10-02T08:00:00Z"}"""
        );
        for (var start = 0; start < 2; start++)
        {
            driver.StepUntil(static () => Tournaments.Instance?.GetTournament("autumn")?.ScoreTable.Count > 0, 40, "the scores");
            var tournament = Tournaments.Instance!.GetTournament("autumn")!;
            Assert.Equal((true, "me", 3ul, 500), (tournament.Registered, tournament.PlayerID, tournament.Bucket, Assert.Single(tournament.ScoreTable).score));
            driver.Close();
            driver.Begin();
        }
    }

    private static string Encipher(string text)
    {
        using var cipher = Aes.Create();
        cipher.Key = Encoding.UTF8.GetBytes(Key);
        return Convert.ToBase64String(cipher.EncryptCbc(Encoding.UTF8.GetBytes(text), new byte[16]));
    }
}
