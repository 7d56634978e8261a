using Gridwise.Server.Running;

namespace Gridwise.Server.Accounts;

/// <summary>Limits how many passwords are hashed at the same time. Addresses take turns, so that a school class doesn't hold up a player elsewhere.
/// Hashing is slow on purpose, so it only gets half of the cores; otherwise, many sign-ins would slow down everybody who is playing.</summary>
internal sealed class PasswordHashQueue(IHttpContextAccessor context)
{
    private readonly LongWorkQueue queue = new(Math.Max(1, Environment.ProcessorCount / 2));

    /// <summary>Runs the work when it is its turn. A caller who disconnects leaves the queue.</summary>
    public async Task<T> Run<T>(Func<Task<T>> work)
    {
        var caller = context.HttpContext;
        using (await queue.Begin(RateLimits.PlaceOf(caller?.Connection.RemoteIpAddress), 1, caller?.RequestAborted ?? default))
            return await work();
    }
}
