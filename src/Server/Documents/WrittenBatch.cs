using System.Data.Common;
using System.Text.Encodings.Web;
using System.Text.Json;
using Gridwise.Platform;
using Microsoft.Data.Sqlite;
using Npgsql;
using NpgsqlTypes;

namespace Gridwise.Server.Documents;

/// <summary>A batch of documents, and the SQL that writes it.
/// As this is the server's most frequent work, it uses as few statements as each database allows.</summary>
/// <param name="Stamp">The security stamp in the writer's token.</param>
/// <param name="Known">The last version that the writer knows. Null for games that don't send it.</param>
/// <param name="Now">The current time in ticks.</param>
/// <param name="IsSave">Whether the batch changes the player's save.</param>
/// <param name="Room">The maximum size of the account.</param>
internal sealed record WrittenBatch(string Owner, string? Stamp, long? Known, long Now, bool IsSave, int Room, IReadOnlyList<Document> Documents)
{
    /// <summary>The bytes that count for a document in addition to its path and text. They also count for deleted ones.</summary>
    public const int Overhead = 100;

    /// <summary>Increases the player's version, and updates the account's size. Changes nothing if the batch can't be written;
    /// <see cref="DocumentStore"/> then finds out why.</summary>
    private const string Raise = """
        UPDATE "Players" SET
            "Version" = CASE WHEN "Version" < @now THEN @now ELSE "Version" + 1 END,
            "PlayedUntil" = CASE WHEN @isSave AND "PlayedUntil" < @now THEN @now ELSE "PlayedUntil" END,
            "Size" = CASE WHEN "Size" + growth."Bytes" > 0 THEN "Size" + growth."Bytes" ELSE 0 END
        FROM growth WHERE "Id" = @owner AND "SecurityStamp" = @stamp
            AND (growth."Bytes" <= 0 OR "Size" + growth."Bytes" <= CASE WHEN "Provider" = 'device' THEN @roomOfDevice ELSE @room END)
            AND NOT (@isSave AND ("PlayedUntil" < @rested AND "DayBegan" < @slept OR "PlayedUntil" > @future))
            AND (@known = 0 OR @known = "Version" OR @known BETWEEN "Began" AND "Version"
                AND NOT EXISTS (SELECT 1 FROM "Lapses" WHERE @known > "After" AND @known < "Before"))
        RETURNING "Version"
        """;

    /// <summary>Writes the documents: the latest version of each wins. A deletion is only stored if the document exists.</summary>
    private const string Put = """
        INSERT INTO "Documents" ("Owner", "Path", "Text", "Written", "Version")
        SELECT @owner, come."Path", come."Text", come."Written", raised."Version" FROM raised CROSS JOIN come
        WHERE come."Text" IS NOT NULL OR EXISTS (SELECT 1 FROM "Documents" WHERE "Owner" = @owner AND "Path" = come."Path")
        ON CONFLICT ("Owner", "Path") DO UPDATE SET "Text" = excluded."Text", "Written" = excluded."Written", "Version" = excluded."Version"
            WHERE excluded."Written" >= "Documents"."Written"
        """;

    private static readonly JsonSerializerOptions Plain = new() { Encoder = JavaScriptEncoder.UnsafeRelaxedJsonEscaping, Converters = { new LongText() } };

    private static readonly string Growth = $"""
        growth AS (SELECT COALESCE(SUM(COALESCE(octet_length(come."Text"), 0) - COALESCE(octet_length(there."Text"), 0)
                + CASE WHEN there."Path" IS NULL THEN {Overhead} + octet_length(come."Path") ELSE 0 END), 0) AS "Bytes"
            FROM come LEFT JOIN "Documents" AS there ON there."Owner" = @owner AND there."Path" = come."Path"
            WHERE CASE WHEN there."Path" IS NULL THEN come."Text" IS NOT NULL ELSE come."Written" >= there."Written" END)
        """;

    private const string Unpacked = """come AS (SELECT value ->> 0 AS "Path", value ->> 1 AS "Text", value ->> 2 AS "Written" FROM json_each(@batch))""";

    private static readonly string SqliteRaise = $"WITH {Unpacked}, {Growth} {Raise}";

    private const string SqlitePut = $"""WITH {Unpacked}, raised AS (SELECT @version AS "Version") {Put}""";

    /// <summary>Locks the player's row, or skips it if another process has locked it.
    /// If the version differs from the one that this statement has started with, somebody else has written since, and the batch isn't written.</summary>
    private const string Mine = """mine AS (SELECT "Version" FROM "Players" WHERE "Id" = @owner FOR NO KEY UPDATE SKIP LOCKED)""";

    private const string Lock = """SELECT FROM "Players" WHERE "Id" = $1 FOR NO KEY UPDATE""";

    /// <summary>The names of the parameters. For PostgreSQL, they are replaced by $1, $2 and so on,
    /// so that its driver doesn't have to search each statement for names.</summary>
    private static readonly string[] Parameters =
    [
        "@owner",
        "@stamp",
        "@known",
        "@now",
        "@isSave",
        "@rested",
        "@slept",
        "@future",
        "@roomOfDevice",
        "@room",
        "@paths",
        "@texts",
        "@written",
    ];

    private static readonly string PostgresWrite = Parameters
        .Index()
        .Aggregate(
            $"""
            WITH {Mine}, come AS (SELECT * FROM unnest(@paths, @texts, @written) AS come("Path", "Text", "Written")), {Growth},
            raised AS ({Raise.Replace(
                "WHERE \"Id\" = @owner",
                "WHERE \"Version\" = (SELECT \"Version\" FROM mine) AND \"Id\" = @owner"
            )}), put AS ({Put}) SELECT "Version" FROM raised
            """,
            static (words, parameter) => words.Replace(parameter.Item, $"${parameter.Index + 1}")
        );

    /// <summary>Splits the batch into parts of about this length. If there are several, the caller has to check the account's size.</summary>
    public IReadOnlyList<WrittenBatch> InPieces(int length)
    {
        List<List<Document>> pieces =
        [
            [],
        ];
        var left = length;
        foreach (var document in Documents)
        {
            if (left <= 0)
            {
                pieces.Add([]);
                left = length;
            }
            left -= document.Text?.Length ?? 0;
            pieces[^1].Add(document);
        }
        // After the first part, the version is no longer the one that the writer knew.
        return pieces.Count == 1
            ? [this]
            : [.. pieces.Select((piece, index) => this with { Documents = piece, Room = int.MaxValue, Known = index == 0 ? Known : null })];
    }

    /// <summary>Creates a writer that can write any number of batches on this connection.</summary>
    public static IBatchWriter Through(DbConnection connection) =>
        connection is SqliteConnection file ? new ToFile(file) : new ToPostgres((NpgsqlConnection)connection);

    /// <summary>The values of the first <see cref="Parameters"/>, in the same order.</summary>
    private object[] Values() =>
        [
            Owner,
            Stamp ?? "",
            Known ?? 0,
            Now,
            IsSave,
            Now - Backups.Rest.Ticks,
            Now - Backups.Day.Ticks,
            Now + Backups.Future.Ticks,
            (long)(Room == int.MaxValue ? Room : Math.Min(Room, DocumentStore.RoomOfDevice)),
            (long)Room,
        ];

    private sealed class ToFile(SqliteConnection connection) : IBatchWriter
    {
        private readonly SqliteCommand raising = new(SqliteRaise, connection);
        private readonly SqliteCommand putting = new(SqlitePut, connection);

        public Task<IReadOnlyList<bool>> Write(IReadOnlyList<WrittenBatch> batches, DbTransaction? transaction, CancellationToken end)
        {
            raising.Transaction = putting.Transaction = (SqliteTransaction?)transaction;
            return Task.FromResult<IReadOnlyList<bool>>([.. batches.Select(Write)]);
        }

        public void Dispose()
        {
            raising.Dispose();
            putting.Dispose();
        }

        private bool Write(WrittenBatch batch)
        {
            var documents = JsonSerializer.Serialize(
                batch.Documents.Select(static document => new object?[] { document.Path, document.Text, document.Written }),
                Plain
            );
            foreach (var (index, value) in batch.Values().Index())
                Set(raising, Parameters[index], value);
            Set(raising, "@batch", documents);
            // Otherwise, SQLite would parse both statements again each time.
            raising.Prepare();
            if (raising.ExecuteScalar() is not long version)
                return false;
            Set(putting, "@owner", batch.Owner);
            Set(putting, "@batch", documents);
            Set(putting, "@version", version);
            putting.Prepare();
            putting.ExecuteNonQuery();
            return true;
        }

        private static void Set(SqliteCommand command, string name, object value)
        {
            if (command.Parameters.Contains(name))
                command.Parameters[name].Value = value;
            else
                command.Parameters.AddWithValue(name, value);
        }
    }

    private sealed class ToPostgres(NpgsqlConnection connection) : IBatchWriter
    {
        public async Task<IReadOnlyList<bool>> Write(IReadOnlyList<WrittenBatch> batches, DbTransaction? transaction, CancellationToken end)
        {
            await using var all = new NpgsqlBatch(connection, (NpgsqlTransaction?)transaction);
            foreach (var batch in batches)
            {
                if (transaction is not null)
                    all.BatchCommands.Add(new NpgsqlBatchCommand(Lock) { Parameters = { new() { Value = batch.Owner } } });
                var write = new NpgsqlBatchCommand(PostgresWrite);
                foreach (var value in batch.Values())
                    write.Parameters.AddWithValue(value);
                write.Parameters.AddWithValue(batch.Documents.Select(static document => document.Path).ToArray());
                write.Parameters.AddWithValue(NpgsqlDbType.Array | NpgsqlDbType.Text, batch.Documents.Select(static document => document.Text).ToArray());
                write.Parameters.AddWithValue(batch.Documents.Select(static document => document.Written).ToArray());
                all.BatchCommands.Add(write);
            }
            var answers = new List<bool>(batches.Count);
            await using var reader = await all.ExecuteReaderAsync(end);
            do
            {
                // The statements that lock the players have results, too, so skip those.
                if (transaction is not null)
                    await reader.NextResultAsync(end);
                answers.Add(await reader.ReadAsync(end));
            } while (await reader.NextResultAsync(end));
            return answers;
        }

        public void Dispose() { }
    }
}

internal interface IBatchWriter : IDisposable
{
    /// <summary>Writes several batches. Returns false for each one that couldn't be written, which has then changed nothing.</summary>
    /// <param name="transaction">If null, all batches together are one transaction.</param>
    Task<IReadOnlyList<bool>> Write(IReadOnlyList<WrittenBatch> batches, DbTransaction? transaction, CancellationToken end);
}
