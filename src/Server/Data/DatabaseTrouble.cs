using System.Data.Common;

namespace Gridwise.Server.Data;

/// <summary>The database is away, or has no time. The publisher hears of it once a minute, however many players ask.</summary>
internal sealed class DatabaseTrouble(TimeProvider time, ILogger<DatabaseTrouble> log)
{
    private static readonly TimeSpan Rest = TimeSpan.FromMinutes(1);

    private readonly Lock turn = new();
    private DateTimeOffset told;

    /// <summary>Null for anything that won't pass by itself.</summary>
    public static DbException? Of(Exception? exception)
    {
        for (; exception is not null; exception = exception.InnerException)
            if (exception is DbException { IsTransient: true } trouble) return trouble;
        return null;
    }

    public void Tell(DbException trouble)
    {
        lock (turn)
        {
            var now = time.GetUtcNow();
            if (now - told < Rest) return;
            told = now;
        }
        log.LogWarning("The database can't be asked now: {Problem}", trouble.Message);
    }
}
