using System.Text.Json;
using Gridwise.Platform;

namespace Gridwise.Player.Save;

/// <summary>When each thing was hidden, or shown again (as a negative number). If two computers differ, the later change wins.</summary>
public sealed class HiddenTimes() : SavedRecords<Dictionary<string, long>>(SaveKeys.HiddenTimes)
{
    internal static Dictionary<string, long> Parse(string saved) => CloudSaveManager.Parse<Dictionary<string, long>>(SaveKeys.HiddenTimes, saved) ?? [];

    internal void Note(string thing, bool hidden)
    {
        var now = CloudSaveManager.Values.Now();
        Entries[thing] = hidden ? now : -now;
        Changed();
    }

    protected override string Text() => JsonSerializer.Serialize(Entries);

    protected override bool Add(string saved, IOtherComputer? from)
    {
        foreach (var (thing, time) in Parse(saved))
            if (Math.Abs(time) > Math.Abs(Entries.GetValueOrDefault(thing)))
                Entries[thing] = time;
        return false;
    }
}
