namespace Gridwise.Server.Accounts;

/// <summary>Hashing a password is slow on purpose. Only half of the cores do it, so that hundreds who sign in don't hold up those who play.</summary>
internal sealed class DoorTurn(IHttpContextAccessor context) : IDisposable
{
    private readonly SemaphoreSlim turn = new(Math.Max(1, Environment.ProcessorCount / 2));

    /// <summary>A caller who disconnects while he waits leaves the queue.</summary>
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
