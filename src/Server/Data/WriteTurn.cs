using Gridwise.Server.Running;

namespace Gridwise.Server.Data;

/// <summary>A database in a file is written by one at a time, and whoever finds it busy sleeps. Here they stand in line instead.</summary>
internal sealed class WriteTurn(ServerSettings settings)
{
    private readonly SemaphoreSlim turn = new(1);

    public async Task<IDisposable?> Take(CancellationToken end)
    {
        if (settings.Database is not null) return null;
        await turn.WaitAsync(end);
        return new Release(turn);
    }

    private sealed class Release(SemaphoreSlim turn) : IDisposable
    {
        public void Dispose() => turn.Release();
    }
}
