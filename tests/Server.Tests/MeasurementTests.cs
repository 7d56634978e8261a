using System.Globalization;
using System.Text.Json;
using System.Text.RegularExpressions;
using Gridwise.Platform;
using Gridwise.Server.Data;
using Gridwise.Server.Tests.Stage;
using Microsoft.EntityFrameworkCore;
using Microsoft.EntityFrameworkCore.Infrastructure;
using Microsoft.EntityFrameworkCore.Migrations;
using Microsoft.Extensions.DependencyInjection;

namespace Gridwise.Server.Tests;

public sealed partial class MeasurementTests(PostgresCluster postgres)
{
    private static readonly DateTime morning = new(2027, 3, 8, 7, 0, 0, DateTimeKind.Utc);

    [Theory, InlineData(false), InlineData(true)]
    public async Task What_a_game_tells_counts_once_and_is_forgotten_at_a_word(bool withPostgres)
    {
        await using var server = await TestServer.Start(withPostgres ? ["--Database", postgres.NewDatabase()] : []);
        var (home, ben) = (server.NewGame("home"), await server.NewPlayer("ben"));
        await Assert.ThrowsAsync<ServerException>(() => home.Send([Line(0, "hub", "{}")], default));
        await home.SignInDevice();
        List<Measurement> batch =
        [
            Line(0, "puzzle_start", """{"origin":"today","title":"\"Sea\"\n'); DROP TABLE \"Players\";--"}"""),
            Line(1, "app_quit", """{"puzzle_id":-1,"filled":0.5}"""),
        ];
        await home.Send(batch, default);
        // The reply was lost, so the game sends the batch again. Invalid lines must not block the valid ones.
        await home.Send(
            [
                .. batch,
                Line(2, "hub", "{}"),
                Line(3, "a b", "{}"),
                Line(4, "x", "[]"),
                Line(6, "x", """{"a":"\u0000"}"""),
                Line(5, "x", """{"a":"\u001b[2J"}"""),
                Line(7, "x", """{"a":{}}"""),
                Line(9, "x", """{"value":"abc"}"""),
                Line(10, "x", """{"value":1e-999999999}"""),
                Line(11, "x", """{"value":1e300}"""),
                Line(8, "x", $$"""{"a":"{{new string('x', 600)}}"}"""),
            ],
            default
        );
        await ben.Send([Line(0, "hub", "{}")], default);
        Assert.Equal(["app_quit", "hub", "hub", "puzzle_start"], await Names(server));
        Assert.Equal(
            "TooLarge",
            (
                await Assert.ThrowsAsync<ServerException>(() => ben.Send([.. Enumerable.Range(0, 501).Select(static at => Line(at, "hub", "{}"))], default))
            ).Reason
        );

        // When the player signs in, the measurements move to his account.
        var key = home.DeviceKey;
        await home.Register("anna@example.org", "secret1", "Anna");
        await home.Call("SignedInUserOnNewDevice", key!, default);
        Assert.Equal(4, (await Names(server)).Count);
        await home.Forget(default);
        Assert.Equal(["hub"], await Names(server));
        for (var day = 0; day < 8; day++)
            await home.Send([.. Enumerable.Range(500 * day, 500).Select(static at => Line(at, "hub", "{}"))], default);
        Assert.Equal("DayFull", (await Assert.ThrowsAsync<ServerException>(() => home.Send([Line(9000, "hub", "{}")], default))).Reason);
    }

    /// <summary>Runs the queries from the documentation, as a publisher would.</summary>
    [Theory, InlineData(false), InlineData(true)]
    public async Task The_documented_questions_are_answered(bool withPostgres)
    {
        await using var server = await TestServer.Start(withPostgres ? ["--Database", postgres.NewDatabase()] : []);
        var (anna, ben) = (await server.NewPlayer(), await server.NewPlayer("ben"));
        await anna.Send(
            [
                Line(0, "puzzle_start", """{"origin":"today","puzzle_type":"kakuro"}"""),
                Line(1, "puzzle_quit", """{"origin":"today","puzzle_type":"kakuro","filled":40}"""),
                Line(2, "puzzle_start", """{"origin":"today","puzzle_type":"sudoku"}"""),
                Line(3, "puzzle_completed", """{"origin":"today","puzzle_type":"sudoku"}"""),
                Line(4, "earn_virtual_currency", """{"virtual_currency_name":"Tokens","value":5}"""),
                Line(86400, "spend_virtual_currency", """{"item_name":"PUZZLE-UNLOCK","virtual_currency_name":"Tokens","value":12}"""),
            ],
            default
        );
        await ben.Send([Line(0, "screen_view", """{"screen_name":"HUB"}""")], default);
        await anna.Write(
            [
                new("Answers/wishes", SurveyAnswers.Write(new Dictionary<string, string> { ["More?"] = "Sudoku", ["Else?"] = "\"Tea\"\n\U0001F375" }), 1),
                new("Answers/other", "{}", 1),
                new("Devices/a/b", "no JSON", 1),
            ],
            default
        );
        await ben.Write([new("Answers/wishes", """{"More?":"Sudoku"}""", 1)], default);
        var questions = Questions().Matches(await File.ReadAllTextAsync(FindDocument())).Select(static match => match.Groups[1].Value).ToList();
        Assert.Equal(4, questions.Count);
        Assert.Equal("Else?|\"Tea\"\n\U0001F375|1 More?|Sudoku|2", await Ask(server, questions[0]));
        Assert.Equal("2027-03-08|2 2027-03-09|1", await Ask(server, questions[1]));
        Assert.Equal("kakuro|1|0 sudoku|1|1", await Ask(server, questions[2]));
        Assert.Equal("1|5| 2||12", await Ask(server, questions[3]));
    }

    /// <summary>Earlier versions stored whatever a game sent, and one such text makes PostgreSQL abort a whole query.</summary>
    [Fact]
    public async Task An_update_takes_away_what_no_question_could_read()
    {
        await using var server = await TestServer.Start("--Database", postgres.NewDatabase());
        var player = await server.NewPlayer();
        await using var scope = server.Services.CreateAsyncScope();
        var magazine = scope.ServiceProvider.GetRequiredService<Magazine>();
        await magazine.Database.GetService<IMigrator>().MigrateAsync("Limits");
        foreach (
            var (second, parameters) in new[]
            {
                """{"value":"abc"}""",
                """{"a":"\u0000"}""",
                """{"a":"\ud800"}""",
                """{"value":1e-999999999}""",
                """{"value":"5"}""",
                """{"a":"\ud83c\udf75","value":1E-05}""",
            }.Index()
        )
            await magazine.Database.ExecuteSqlAsync(
                $"""INSERT INTO "Measurements" ("Owner", "Time", "Name", "Parameters", "Received") VALUES ({player.Current!.Id}, {morning.AddSeconds(second)}, 'hub', CAST({parameters} AS json), {morning})"""
            );
        await magazine.Database.MigrateAsync();
        Assert.Equal("5.00001", await Ask(server, """SELECT SUM(CAST("Parameters" ->> 'value' AS NUMERIC)) FROM "Measurements" """));
    }

    private static Measurement Line(int second, string name, string parameters) =>
        new(morning.AddSeconds(second), name, JsonDocument.Parse(parameters).RootElement);

    private static async Task<List<string>> Names(TestServer server)
    {
        await using var scope = server.Services.CreateAsyncScope();
        return [.. (await scope.ServiceProvider.GetRequiredService<Magazine>().Measurements.Select(static one => one.Name).ToListAsync()).Order()];
    }

    private static async Task<string> Ask(TestServer server, string question)
    {
        await using var scope = server.Services.CreateAsyncScope();
        var connection = scope.ServiceProvider.GetRequiredService<Magazine>().Database.GetDbConnection();
        await connection.OpenAsync();
        await using var command = connection.CreateCommand();
        command.CommandText = question;
        await using var reader = await command.ExecuteReaderAsync();
        var rows = new List<string>();
        while (await reader.ReadAsync())
            rows.Add(
                string.Join(
                    '|',
                    Enumerable
                        .Range(0, reader.FieldCount)
                        .Select(column =>
                            reader.GetValue(column) is DateOnly date ? date.ToString("o", CultureInfo.InvariantCulture) : $"{reader.GetValue(column)}"
                        )
                )
            );
        return string.Join(' ', rows);
    }

    private static string FindDocument()
    {
        for (var folder = new DirectoryInfo(AppContext.BaseDirectory); folder is not null; folder = folder.Parent)
            if (Path.Combine(folder.FullName, "docs", "server.md") is var file && File.Exists(file))
                return file;
        throw new FileNotFoundException("server.md");
    }

    [GeneratedRegex("```sql\n(.*?)```", RegexOptions.Singleline)]
    private static partial Regex Questions();
}
