using Gridwise.Server.Running;

namespace Gridwise.Server.Data;

/// <summary>A queue for writing to the database file, which only one writer can do at a time.
/// Without it, SQLite would have the others sleep and try again.</summary>
internal sealed class WriteQueue(ServerSettings settings)
{
    private readonly SemaphoreSlim turn = new(1);

    public async Task<IDisposable?> Take(CancellationToken end)
    {
        if (settings.Database is not null)
            return null;
        await turn.WaitAsync(end);
        return new Release(turn);
    }

    private sealed class Release(SemaphoreSlim turn) : IDisposable
    {
        public void Dispose() => turn.Release();
    }
}
