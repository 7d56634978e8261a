namespace Gridwise.Player.Save;

/// <summary>The player's progress in one timed event. Times are in ticks: the start counts from 1 January 2020, the end from the start.</summary>
public sealed class CloudEvent
{
    private static readonly DateTime FirstDay = new(2020, 1, 1);

    public int ID { get; set; }
    public bool Completed { get; set; }
    public long Started { get; set; }
    public long End { get; set; }
    public string? Data { get; set; }

    /// <summary>The end that the content had, counted like the start. Records of older versions don't have it.</summary>
    public long? PrintedEnd { get; set; }

    public void Set(bool completed, DateTime start, DateTime end, byte[]? progress, DateTime? printedEnd = null)
    {
        Completed = completed;
        Started = (start - FirstDay).Ticks;
        End = (end - start).Ticks;
        Data = progress is null ? null : Convert.ToBase64String(progress);
        PrintedEnd = (printedEnd - FirstDay)?.Ticks;
    }

    public (DateTime Start, DateTime End, byte[]? Progress) Get()
    {
        var start = FirstDay.AddTicks(Started);
        return (start, start.AddTicks(End), Data is null ? null : Convert.FromBase64String(Data));
    }

    /// <summary>Whether the content has changed the event's end since this was saved. If an older version has saved it, a later end counts.</summary>
    public bool IsOutdated(DateTime printedEnd)
    {
        var printed = (printedEnd - FirstDay).Ticks;
        return PrintedEnd is { } known ? known != printed : Started + End < printed;
    }
}
