namespace Gridwise.Server.Accounts;

/// <summary>To look at a password takes long on purpose. Half of the cores do it, so that whoever plays already goes on while hundreds come.</summary>
internal sealed class DoorTurn(IHttpContextAccessor context) : IDisposable
{
    private readonly SemaphoreSlim turn = new(Math.Max(1, Environment.ProcessorCount / 2));

    /// <summary>Whoever has gone meanwhile is passed over.</summary>
    public async Task<T> Do<T>(Func<Task<T>> work)
    {
        await turn.WaitAsync(context.HttpContext?.RequestAborted ?? default);
        try
        {
            return await work();
        }
        finally
        {
            turn.Release();
        }
    }

    public void Dispose() => turn.Dispose();
}
