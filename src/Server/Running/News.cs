namespace Gridwise.Server.Running;

/// <summary>Tells the publisher of a trouble once, however many players meet with it.</summary>
internal sealed class News(TimeProvider time, ILogger<News> log)
{
    /// <summary>The log is no place to fill a disk either: of those who call too often, so many are named a day.</summary>
    private const int MostCallers = 1_000;

    private static readonly TimeSpan Day = TimeSpan.FromDays(1);

    private readonly Dictionary<string, DateTimeOffset> told = [];
    private readonly HashSet<string> callers = [];
    private DateTimeOffset began;

    /// <param name="subject">One of the server's own. They are few, so each is always heard.</param>
    /// <param name="rest">How long the same subject is no news.</param>
    public void Tell(string subject, TimeSpan rest, string text)
    {
        var now = time.GetUtcNow();
        lock (told)
        {
            if (told.TryGetValue(subject, out var last) && now >= last && now - last < rest) return;
            told[subject] = now;
        }
        log.LogWarning("{Trouble}", text);
    }

    /// <summary>Names somebody who is in the way, once a day.</summary>
    public void TellOf(string caller, string text)
    {
        var now = time.GetUtcNow();
        lock (callers)
        {
            if (now < began || now - began >= Day)
            {
                began = now;
                callers.Clear();
            }
            if (callers.Count >= MostCallers || !callers.Add(caller)) return;
            if (callers.Count == MostCallers) text += " Others who do the same aren't named today.";
        }
        log.LogWarning("{Trouble}", text);
    }
}
