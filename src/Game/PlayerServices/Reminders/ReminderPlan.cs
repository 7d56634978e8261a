using System.Text.Json;

namespace Gridwise.PlayerServices;

/// <summary>The list of scheduled reminders, for a game in the background or a closed one. Thread-safe.</summary>
public sealed class ReminderPlan
{
    /// <summary>The file beside the save, which only exists while the game is closed.</summary>
    private const string FileName = "reminders.json";

    /// <summary>Reminders that are overdue by more than this are dropped.</summary>
    private static readonly TimeSpan LatestCall = TimeSpan.FromHours(3);

    private readonly Lock gate = new();
    private readonly List<NotificationConfig> waiting = [];

    /// <summary>All scheduled reminders, earliest first.</summary>
    public IReadOnlyList<NotificationConfig> Waiting
    {
        get
        {
            lock (gate)
                return [.. waiting];
        }
    }

    public void Add(NotificationConfig reminder)
    {
        // Without a time zone, the reminder comes at the same hour even if the player travels.
        reminder = reminder with { time = DateTime.SpecifyKind(reminder.time, DateTimeKind.Unspecified) };
        lock (gate)
            waiting.Insert(waiting.FindLastIndex(other => other.time <= reminder.time) + 1, reminder);
    }

    public void Clear()
    {
        lock (gate)
            waiting.Clear();
    }

    /// <summary>Removes all reminders that are due and returns the latest one; null if that is long overdue, or nothing is due.</summary>
    public NotificationConfig? TakeDue(DateTime now)
    {
        lock (gate)
        {
            var due = waiting.FindAll(reminder => reminder.time <= now);
            waiting.RemoveRange(0, due.Count);
            foreach (var reminder in due.Where(static reminder => reminder.repeats > TimeSpan.Zero))
                Add(reminder with { time = now + reminder.repeats });
            return due.Count > 0 && now - due[^1].time <= LatestCall ? due[^1] : null;
        }
    }

    /// <summary>Saves the plan; if it is empty, deletes the file.</summary>
    public void Save(string folder)
    {
        var file = Path.Combine(folder, FileName);
        if (Waiting is { Count: > 0 } left)
            LockedFile.Replace(file, JsonSerializer.SerializeToUtf8Bytes(left));
        else
            File.Delete(file);
    }

    /// <summary>Loads the plan that the game has saved. If the file is missing or damaged, the plan is empty.</summary>
    public static ReminderPlan Load(string folder)
    {
        var plan = new ReminderPlan();
        try
        {
            foreach (var reminder in JsonSerializer.Deserialize<List<NotificationConfig?>>(File.ReadAllText(Path.Combine(folder, FileName))) ?? [])
                if (reminder is { title: not null, body: not null })
                    plan.Add(reminder);
        }
        catch (Exception problem) when (problem is IOException or UnauthorizedAccessException or JsonException)
        {
            // Nothing is due.
        }
        return plan;
    }
}
