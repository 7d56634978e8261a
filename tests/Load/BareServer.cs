/*
 * Serves POST /write/{id}, which stores the request body in one of 1,000 prepared rows of a
 * PostgreSQL or SQLite database. Run picks the database, and the chosen Map method creates the
 * table before the server starts to listen. PostgreSQL requests share a connection pool, whereas
 * SQLite requests take turns at a semaphore.
 */
using Microsoft.AspNetCore.Builder;
using Microsoft.AspNetCore.Http;
using Microsoft.Data.Sqlite;
using Microsoft.Extensions.Hosting;
using Microsoft.Extensions.Logging;
using Npgsql;

namespace Gridwise.Load;

/// <summary>A minimal endpoint that only writes one row, which shows the maximum speed on this computer and database.</summary>
internal static class BareServer
{
    public const string Command = "bare";

    /// <param name="database">The connection string of a PostgreSQL server, or the path of an SQLite file.</param>
    public static async Task Run(string address, string database)
    {
        var builder = WebApplication.CreateSlimBuilder();
        // Without log output, the address is the first line that Run prints.
        builder.Logging.ClearProviders();
        var server = builder.Build();
        server.Urls.Add(address);
        // A connection string consists of key=value pairs, so a file path must not contain an
        // equals sign.
        if (database.Contains('='))
            MapPostgres(server, database);
        else
            MapFile(server, database);
        await server.StartAsync();
        // Printed only after the start, so whoever reads this line can send requests at once.
        Console.WriteLine(address);
        await server.WaitForShutdownAsync();
    }

    private static void MapPostgres(WebApplication server, string database)
    {
        // At most 25 connections are open; further requests wait for a free one. Repeated
        // statements are prepared automatically.
        var source = NpgsqlDataSource.Create($"{database};Maximum Pool Size=25;Max Auto Prepare=50");
        // Rows 0 to 999 are added only where missing, so the same database can be used again.
        using (
            var making = source.CreateCommand(
                "CREATE TABLE IF NOT EXISTS bare (id int PRIMARY KEY, text text); "
                    + "INSERT INTO bare SELECT one, '' FROM generate_series(0, 999) AS one ON CONFLICT DO NOTHING"
            )
        )
            making.ExecuteNonQuery();
        server.MapPost("/write/{id}", async (int id, HttpRequest request) =>
        {
            await using var command = source.CreateCommand("UPDATE bare SET text=$1 WHERE id=$2");
            // The parameters are positional: the text must be added first for $1, then the id for
            // $2.
            command.Parameters.AddWithValue(await Read(request));
            command.Parameters.AddWithValue(id);
            await command.ExecuteNonQueryAsync();
        });
    }

    private static void MapFile(WebApplication server, string path)
    {
        var address = new SqliteConnectionStringBuilder { DataSource = path }.ConnectionString;
        // Only one request can write at a time, and SQLite sleeps if the file is busy. Queueing the requests here is faster.
        var turn = new SemaphoreSlim(1);
        // The file must not contain this table yet, or CREATE TABLE fails. WAL mode is stored in
        // the file and so applies to later connections too. The id and text passed here are unused
        // by these statements.
        Do(
            "PRAGMA journal_mode=WAL; CREATE TABLE bare (id INTEGER PRIMARY KEY, text TEXT); "
                + "WITH RECURSIVE one(id) AS (SELECT 0 UNION ALL SELECT id + 1 FROM one WHERE id < 999) INSERT INTO bare SELECT id, '' FROM one",
            0,
            ""
        );
        server.MapPost("/write/{id}", async (int id, HttpRequest request) =>
        {
            // The body is read before queueing, so that a slow sender doesn't hold up the other
            // writers.
            var text = await Read(request);
            await turn.WaitAsync();
            try
            {
                Do("UPDATE bare SET text=$text WHERE id=$id", id, text);
            }
            finally
            {
                // Released even if the write fails, as otherwise all later requests would wait
                // forever.
                turn.Release();
            }
        });

        void Do(string words, int id, string text)
        {
            using var connection = new SqliteConnection(address);
            connection.Open();
            using var command = connection.CreateCommand();
            command.CommandText = words;
            command.Parameters.AddWithValue("$id", id);
            command.Parameters.AddWithValue("$text", text);
            command.ExecuteNonQuery();
        }
    }

    private static async Task<string> Read(HttpRequest request)
    {
        using var reader = new StreamReader(request.Body);
        return await reader.ReadToEndAsync();
    }
}
