using System.Text.Json.Nodes;
using Gridwise.Platform;

namespace Gridwise.Save;

/// <summary>What a publisher has hidden.</summary>
/// <param name="hidden">Hears of each.</param>
public sealed class HiddenThings<T>(string key, string document, WorldEvent<T> hidden, Func<T, JsonNode> write, Func<JsonNode?, T?> read) : SavedRecords<List<T>>(key) where T : struct
{
    internal override string Document => document;

    /// <returns>False when it was so before.</returns>
    public bool Hide(T thing, bool hide)
    {
        if (hide == Entries.Contains(thing)) return false;
        if (hide) Show(thing);
        else Entries.Remove(thing);
        Changed();
        return true;
    }

    public void ShowAll()
    {
        Entries.Clear();
        Changed();
    }

    /// <summary>Who knows what is hidden here and has something else took that from a third computer, perhaps back to what it had before.</summary>
    internal override bool HasNews(IOtherComputer other) => base.HasNews(other) || !IsDirty && other.Knows(Key) && other.Get(Key) is { } theirs && theirs != CloudSaveManager.GetString(Key, true);

    protected override string Text() => new JsonArray([.. Entries.Select(write)]).ToJsonString();

    protected override bool Add(string saved, IOtherComputer? from)
    {
        var before = Entries.Count;
        // Who has known of all that is hidden here has the say now: what he doesn't hide was brought back there.
        if (from is not null && !IsDirty && from.Knows(Key)) Entries.Clear();
        foreach (var entry in CloudSaveManager.Parse<JsonArray>(Key, saved) ?? [])
            if (read(entry) is { } thing && !Entries.Contains(thing)) Show(thing);
        return Entries.Count > before;
    }

    private void Show(T thing)
    {
        Entries.Add(thing);
        hidden.Tell(thing);
    }
}
