namespace Gridwise.Server.Accounts;

/// <summary>Limits how many passwords are hashed at the same time.
/// Hashing is slow on purpose, so it only gets half of the cores; otherwise, many sign-ins would slow down everybody who is playing.</summary>
internal sealed class PasswordHashQueue(IHttpContextAccessor context) : IDisposable
{
    private readonly SemaphoreSlim turn = new(Math.Max(1, Environment.ProcessorCount / 2));

    /// <summary>Runs the work when it is its turn. A caller who disconnects leaves the queue.</summary>
    public async Task<T> Run<T>(Func<Task<T>> work)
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
