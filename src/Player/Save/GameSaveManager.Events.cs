namespace Gridwise.Player.Save;

/// <summary>The player's progress in timed events, and the publisher's changes to them.</summary>
public sealed partial class GameSaveManager
{
    public static void SaveEventProgress(int id, bool completed, DateTime start, DateTime end, byte[]? progress, DateTime? printedEnd = null)
    {
        if (!SaveParts.Events.Entries.TryGetValue(id, out var record))
            SaveParts.Events.Entries[id] = record = new CloudEvent { ID = id };
        record.Set(completed, start, end, progress, printedEnd);
        SaveParts.Events.Changed();
    }

    public void RemoveEventProgres(int id)
    {
        if (SaveParts.Events.Entries.Remove(id))
            SaveParts.Events.Changed();
    }

    /// <summary>Marks an event as completed, for a developer command.</summary>
    public static void Debug_CompleteEvent(int id)
    {
        var now = TimeNow();
        SaveEventProgress(id, true, now, now, null);
        EventProgressed.Raise(SaveParts.Events.Entries[id]);
        Stats.ComputeXP();
    }

    public static Dictionary<int, bool> GetEventSaves() => SaveParts.Events.Entries.ToDictionary(entry => entry.Key, entry => entry.Value.Completed);

    public int GetTotalCompletedEvents() => SaveParts.Events.Entries.Values.Count(record => record.Completed);

    public static CloudEvent? GetEventProgress(int id) => SaveParts.Events.Entries.GetValueOrDefault(id);

    public static string? LoadEvent_RemoteAdjust(int id) => SaveParts.EventAdjustments.Entries.GetValueOrDefault(id, "");

    public static void SaveEvent_RemoteAdjust(int id, string json)
    {
        SaveParts.EventAdjustments.Entries[id] = json;
        SaveParts.EventAdjustments.Changed();
    }

    public static void Event_DeleteAllRemoteAdjust()
    {
        SaveParts.EventAdjustments.Entries.Clear();
        SaveParts.EventAdjustments.Changed();
    }

    /// <summary>Passes progress from other computers on to the events, once they are loaded.</summary>
    public static void MergeEventNews()
    {
        foreach (var record in SaveParts.Events.News)
            EventProgressed.Raise(record);
        SaveParts.Events.News.Clear();
    }
}
