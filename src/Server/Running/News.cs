namespace Gridwise.Server.Running;

/// <summary>Tells the publisher of a trouble once, however many players meet with it.</summary>
internal sealed class News(TimeProvider time, ILogger<News> log)
{
    /// <summary>The log is no place to fill a disk either.</summary>
    private const int MostSubjects = 1_000;

    private readonly Dictionary<string, DateTimeOffset> told = [];

    /// <param name="rest">How long the same subject is no news.</param>
    public void Tell(string subject, TimeSpan rest, string text)
    {
        var now = time.GetUtcNow();
        lock (told)
        {
            if (told.TryGetValue(subject, out var last) ? now - last < rest : told.Count >= MostSubjects) return;
            told[subject] = now;
        }
        log.LogWarning("{Trouble}", text);
    }
}
