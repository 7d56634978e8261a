using System.Collections.Concurrent;
using System.Data;
using System.Data.Common;
using Gridwise.Server.Data;
using Gridwise.Server.Running;
using Microsoft.Data.Sqlite;
using Npgsql;

namespace Gridwise.Server.Documents;

/// <summary>Group commit for small writes. Each has to be on the disk before it is answered, so those that arrive during one commit share the next.</summary>
internal sealed class GroupCommit : IAsyncDisposable
{
    private const int MostTogether = 100;

    /// <summary>The number of connections that write to PostgreSQL.
    /// It flushes several commits at once, so a new write seldom has to wait for the others.</summary>
    private const int Writers = 8;

    private readonly ConcurrentQueue<Waiting> line = [];
    private readonly ConcurrentStack<Writer> free;

    public GroupCommit(ServerSettings settings, WriteQueue turn)
    {
        var address = Databases.AddressOf(settings);
        // A database file only supports one writer.
        free = settings.Database is null
            ? new([new Writer(new SqliteConnection(address), turn)])
            : new(Enumerable.Range(0, Writers).Select(_ => new Writer(new NpgsqlConnection(address), turn)));
    }

    /// <summary>Writes a batch. False if that isn't possible in this simple way; nothing has changed then.</summary>
    public async Task<bool> Write(WrittenBatch batch)
    {
        var own = new Waiting(batch);
        line.Enqueue(own);
        _ = Serve();
        return await own.Answer.Task;
    }

    public async ValueTask DisposeAsync()
    {
        while (free.TryPop(out var desk))
            await desk.DisposeAsync();
    }

    /// <summary>Writes through a free connection until the queue is empty.</summary>
    private async Task Serve()
    {
        while (!line.IsEmpty && free.TryPop(out var desk))
        {
            try
            {
                var work = desk.Work(line);
                // SQLite works on the caller's own thread, so let the caller continue before the next round.
                if (work.IsCompleted)
                    await Task.Yield();
                await work;
            }
            finally
            {
                free.Push(desk);
            }
        }
    }

    private sealed record Waiting(WrittenBatch Batch)
    {
        public TaskCompletionSource<bool> Answer { get; } = new(TaskCreationOptions.RunContinuationsAsynchronously);
    }

    private sealed class Writer(DbConnection connection, WriteQueue turn) : IAsyncDisposable
    {
        private readonly IBatchWriter writer = WrittenBatch.Through(connection);

        /// <summary>Writes the next batches of the queue. It never throws, as each caller gets his own error.</summary>
        public async Task Work(ConcurrentQueue<Waiting> line)
        {
            using var mine = await turn.Take(CancellationToken.None);
            var together = new List<Waiting>();
            while (together.Count < MostTogether && line.TryDequeue(out var next))
                together.Add(next);
            if (together.Count == 0)
                return;
            // Sort the players, as two processes that lock them in a different order would block each other.
            together.Sort(static (one, other) => string.CompareOrdinal(one.Batch.Owner, other.Batch.Owner));
            try
            {
                if (connection.State != ConnectionState.Open)
                    await Open();
                await using var change = connection is SqliteConnection ? await connection.BeginTransactionAsync() : null;
                var answers = await writer.Write([.. together.Select(static one => one.Batch)], change, CancellationToken.None);
                if (change is not null)
                    await change.CommitAsync();
                foreach (var (one, answer) in together.Zip(answers))
                    one.Answer.SetResult(answer);
            }
            catch (DbException)
            {
                // One of the batches is invalid, or the database is unavailable.
                // After "false", each caller tries again in a separate transaction, and gets the right error.
                foreach (var one in together)
                    one.Answer.TrySetResult(false);
            }
            catch (Exception problem)
            {
                foreach (var one in together)
                    one.Answer.TrySetException(problem);
            }
        }

        public async ValueTask DisposeAsync()
        {
            writer.Dispose();
            await connection.DisposeAsync();
        }

        private async Task Open()
        {
            if (connection.State != ConnectionState.Closed)
                await connection.CloseAsync();
            await connection.OpenAsync();
            if (connection is not NpgsqlConnection)
                return;
            // The index is always the fastest way to a player's rows, and planning takes longer than the query.
            // Other plans would also read all dead versions of his rows.
            await using var setting = connection.CreateCommand();
            setting.CommandText =
                "SET plan_cache_mode = force_generic_plan; SET enable_seqscan = off; SET enable_bitmapscan = off; "
                + "SET enable_hashjoin = off; SET enable_mergejoin = off";
            await setting.ExecuteNonQueryAsync();
        }
    }
}
