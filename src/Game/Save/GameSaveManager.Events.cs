using System.Text.Json;

namespace Gridwise.Save;

/// <summary>How far the player is in each timed event, and what a publisher has changed of it.</summary>
public sealed partial class GameSaveManager
{
    public static void SaveEventProgress(int id, bool completed, DateTime start, DateTime end, byte[]? progress)
    {
        if (!Now.Events.Value.TryGetValue(id, out var record)) Now.Events.Value[id] = record = new CloudEvent { ID = id };
        record.Set(completed, start, end, progress);
        instance?.Changed(Now.Events);
    }

    public void RemoveEventProgres(int id)
    {
        if (Now.Events.Value.Remove(id)) Changed(Now.Events);
    }

    /// <summary>Books an event as finished, for a command from outside.</summary>
    public static void Debug_CompleteEvent(int id)
    {
        var now = TimeNow();
        SaveEventProgress(id, true, now, now, null);
        PuzzleEvents.MergeProgress(Now.Events.Value[id]);
        Stats.ComputeXP();
    }

    public static Dictionary<int, bool> GetEventSaves() => Now.Events.Value.ToDictionary(entry => entry.Key, entry => entry.Value.Completed);

    public int GetTotalCompletedEvents() => Now.Events.Value.Values.Count(record => record.Completed);

    public static CloudEvent? GetEventProgress(int id) => Now.Events.Value.GetValueOrDefault(id);

    public static string? LoadEvent_RemoteAdjust(int id) => Now.EventAdjustments.Value.GetValueOrDefault(id, "");

    public static void SaveEvent_RemoteAdjust(int id, string json)
    {
        Now.EventAdjustments.Value[id] = json;
        instance?.Changed(Now.EventAdjustments);
    }

    public static void Event_DeleteAllRemoteAdjust()
    {
        Now.EventAdjustments.Value.Clear();
        instance?.Changed(Now.EventAdjustments);
    }

    /// <summary>Hands the events what other computers have done on them. At the start that waits until they are there.</summary>
    public static void MergeEventNews()
    {
        foreach (var record in Now.EventNews) World.Guard($"Another computer's progress in event {record.ID}", () => PuzzleEvents.MergeProgress(record));
        Now.EventNews.Clear();
    }

    private static void LoadEvent(string stored, bool local)
    {
        try
        {
            if (DecryptOrNothing(stored, SaveKeys.Events) is not { Length: > 0 } text || JsonSerializer.Deserialize<CloudEvent>(text) is not { } record) return;
            if (!local) Now.EventNews.Add(record);
            // What was won anywhere is won.
            if (!Now.Events.Value.TryGetValue(record.ID, out var known) || record.Completed && !known.Completed) Now.Events.Value[record.ID] = record;
        }
        catch (JsonException exception)
        {
            World.Log.Error("The progress of an event can't be read", exception);
        }
    }
}
