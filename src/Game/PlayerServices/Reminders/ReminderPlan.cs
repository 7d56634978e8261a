using System.Text.Json;

namespace Gridwise.PlayerServices;

/// <summary>The reminders to come, for a game in the background or a closed one. Any thread may ask.</summary>
public sealed class ReminderPlan
{
    /// <summary>Lies beside the save while the game is closed.</summary>
    private const string FileName = "reminders.json";

    /// <summary>Nobody wants to hear in the evening what was due in the morning.</summary>
    private static readonly TimeSpan LatestCall = TimeSpan.FromHours(3);

    private readonly Lock gate = new();
    private readonly List<NotificationConfig> waiting = [];

    /// <summary>All that wait, the next one first.</summary>
    public IReadOnlyList<NotificationConfig> Waiting
    {
        get { lock (gate) return [.. waiting]; }
    }

    public void Add(NotificationConfig reminder)
    {
        // With the zone that it was written in, it would come at another hour after a journey.
        reminder = reminder with { time = DateTime.SpecifyKind(reminder.time, DateTimeKind.Unspecified) };
        lock (gate) waiting.Insert(waiting.FindLastIndex(other => other.time <= reminder.time) + 1, reminder);
    }

    public void Clear()
    {
        lock (gate) waiting.Clear();
    }

    /// <summary>Takes out all that are due by now and gives the latest, unless that is long past too.</summary>
    public NotificationConfig? TakeDue(DateTime now)
    {
        lock (gate)
        {
            var due = waiting.FindAll(reminder => reminder.time <= now);
            waiting.RemoveRange(0, due.Count);
            foreach (var reminder in due.Where(static reminder => reminder.repeats > TimeSpan.Zero)) Add(reminder with { time = now + reminder.repeats });
            return due.Count > 0 && now - due[^1].time <= LatestCall ? due[^1] : null;
        }
    }

    /// <summary>Writes what is left; without any there is no file.</summary>
    public void Save(string folder)
    {
        var file = Path.Combine(folder, FileName);
        if (Waiting is not { Count: > 0 } left)
        {
            File.Delete(file);
            return;
        }
        File.WriteAllText(file + ".new", JsonSerializer.Serialize(left));
        File.Move(file + ".new", file, true);
    }

    /// <summary>What a game has left behind; a damaged file holds nothing.</summary>
    public static ReminderPlan Load(string folder)
    {
        var plan = new ReminderPlan();
        try
        {
            foreach (var reminder in JsonSerializer.Deserialize<List<NotificationConfig?>>(File.ReadAllText(Path.Combine(folder, FileName))) ?? [])
                if (reminder is { title: not null, body: not null }) plan.Add(reminder);
        }
        catch (Exception problem) when (problem is IOException or UnauthorizedAccessException or JsonException)
        {
            // Then nothing is due.
        }
        return plan;
    }
}
