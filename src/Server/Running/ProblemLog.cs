namespace Gridwise.Server.Running;

/// <summary>Logs problems for the publisher, but only once in a while, however many players are affected.</summary>
internal sealed class ProblemLog(TimeProvider time, ILogger<ProblemLog> log)
{
    /// <summary>The maximum number of callers that are logged per day, so that they can't fill the disk.</summary>
    private const int MostCallers = 1_000;

    private static readonly TimeSpan Day = TimeSpan.FromDays(1);

    private readonly Dictionary<string, DateTimeOffset> told = [];
    private readonly HashSet<string> callers = [];
    private DateTimeOffset began;

    /// <param name="subject">A fixed name for the kind of problem. There are only a few, so they need no limit.</param>
    /// <param name="rest">The minimum time between two reports about the same subject.</param>
    public void Warn(string subject, TimeSpan rest, string text)
    {
        var now = time.GetUtcNow();
        lock (told)
        {
            if (told.TryGetValue(subject, out var last) && now >= last && now - last < rest)
                return;
            told[subject] = now;
        }
        log.LogWarning("{Trouble}", text);
    }

    /// <summary>Logs a problem with a caller, at most once a day for each.</summary>
    public void WarnOfCaller(string caller, string text)
    {
        var now = time.GetUtcNow();
        lock (callers)
        {
            if (now < began || now - began >= Day)
            {
                began = now;
                callers.Clear();
            }
            if (callers.Count >= MostCallers || !callers.Add(caller))
                return;
            if (callers.Count == MostCallers)
                text += " Others who do the same aren't named today.";
        }
        log.LogWarning("{Trouble}", text);
    }
}
