using System.Text.Json.Nodes;
using Gridwise.Platform;

namespace Gridwise.Player.Save;

/// <summary>The puzzles, issues or snippets that a publisher has hidden.</summary>
/// <param name="hidden">Raised for each one that gets hidden.</param>
public sealed class HiddenThings<T>(string key, string document, WorldEvent<T> hidden, Func<T, JsonNode> write, Func<JsonNode?, T?> read)
    : SavedRecords<List<T>>(key)
    where T : struct
{
    internal override string Document => document;

    /// <returns>False if nothing has changed.</returns>
    public bool Hide(T thing, bool hide)
    {
        if (hide == Entries.Contains(thing))
            return false;
        if (hide)
            Add(thing);
        else
            Entries.Remove(thing);
        SaveParts.HiddenTimes.Note(NameOf(thing), hide);
        Changed();
        return true;
    }

    public void ShowAll()
    {
        foreach (var thing in Entries)
            SaveParts.HiddenTimes.Note(NameOf(thing), false);
        Entries.Clear();
        Changed();
    }

    /// <summary>If another computer has read our list and now has a different one, the change came from a third computer.
    /// It is new to us, even if the other computer had the same list before.</summary>
    internal override bool HasNews(IOtherComputer other) =>
        base.HasNews(other)
        || other.HasNews(SaveKeys.HiddenTimes)
        || !IsDirty && other.Knows(Key) && other.Get(Key) is { } theirs && theirs != CloudSaveManager.GetString(Key, true);

    protected override string Text() => new JsonArray([.. Entries.Select(write)]).ToJsonString();

    protected override bool Add(string saved, IOtherComputer? from)
    {
        var (before, theirs) = (Entries.Count, (CloudSaveManager.Parse<JsonArray>(Key, saved) ?? []).Select(read).OfType<T>().ToList());
        // Earlier versions didn't store times. If the other computer has read our list and lacks an entry, it was shown again there.
        var (times, knows) = (from is null ? [] : HiddenTimes.Parse(from.Get(SaveKeys.HiddenTimes) ?? ""), from is not null && !IsDirty && from.Knows(Key));
        foreach (var thing in theirs.Union(Entries).ToList())
        {
            var (here, there) = (SaveParts.HiddenTimes.Entries.GetValueOrDefault(NameOf(thing)), times.GetValueOrDefault(NameOf(thing)));
            var hides =
                from is null
                || (
                    Math.Abs(here) == Math.Abs(there) ? theirs.Contains(thing) || !knows
                    : Math.Abs(here) > Math.Abs(there) ? here > 0
                    : there > 0
                );
            if (!hides)
                Entries.Remove(thing);
            else if (!Entries.Contains(thing))
                Add(thing);
        }
        return Entries.Count > before;
    }

    private string NameOf(T thing) => $"{document} {write(thing)}";

    private void Add(T thing)
    {
        Entries.Add(thing);
        hidden.Raise(thing);
    }
}
