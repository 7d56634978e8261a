using System.Globalization;
using System.Text.Json;

namespace Gridwise.Platform.Folder;

/// <summary>A folder that several computers share. Each writes a file of its own, so that none ever waits for another.</summary>
public sealed class FolderKeyValueStore : IKeyValueStore
{
    /// <summary>Before the name of another computer's file: up to when its values are in this one's, directly or by way of a third.</summary>
    private const string TakenPrefix = "taken.";

    private readonly string folder, ownFile, ownName;
    private readonly Dictionary<string, Entry> own = [];
    private readonly Dictionary<string, Computer> others = [];
    private readonly Dictionary<string, long> seen, taken = [];
    private readonly bool ownUnread;

    /// <summary>When this computer last wrote something that never reached its file, because the game was killed before; or 0.</summary>
    private readonly long unsent;

    private Task<bool> exchange = Task.FromResult(true);
    private List<Computer> arrived = [];
    private long latest;
    private bool changed;

    /// <param name="seenBefore">How far each computer's file was read before; see <see cref="ConfirmSeen"/>.</param>
    public FolderKeyValueStore(string folder, string computer, IReadOnlyDictionary<string, long> seenBefore)
    {
        Directory.CreateDirectory(folder);
        this.folder = folder;
        ownName = string.Concat(computer.Where(char.IsLetterOrDigit)) + ".save.json";
        ownFile = Path.Combine(folder, ownName);
        seen = new Dictionary<string, long>(seenBefore);
        if (File.Exists(ownFile))
        {
            if (Read(ownFile) is { } entries) own = entries;
            else ownUnread = true;
        }
        latest = own.Count == 0 ? 0 : own.Values.Max(static entry => entry.Time);
        NameIsTaken = seen.TryGetValue(ownName, out var written) && latest > written;
        unsent = written > latest ? written : 0;
        seen[ownName] = latest = Math.Max(latest, written);
        // What was taken before a power cut is in the values, though the file doesn't say so yet.
        foreach (var (key, time) in seenBefore)
            if (key.StartsWith(TakenPrefix, StringComparison.Ordinal) && time > TakenFrom(key[TakenPrefix.Length..])) own[key] = new Entry(time.ToString(CultureInfo.InvariantCulture), latest);
        LookAround();
        TakeArrived();
    }

    /// <summary>Another computer writes under this one's name, as a copy of its data folder does.</summary>
    public bool NameIsTaken { get; }

    public IReadOnlyList<IOtherComputer> News
    {
        get
        {
            if (exchange.IsCompleted) TakeArrived();
            return [.. others.Values.Where(other => other.Latest > seen.GetValueOrDefault(other.Name)).OrderByDescending(static other => other.Latest)];
        }
    }

    public void NoteSeen(IOtherComputer computer, bool taken)
    {
        if (computer is not Computer other) return;
        seen[other.Name] = Math.Max(seen.GetValueOrDefault(other.Name), other.Latest);
        if (!taken) return;
        Take(other.Name, other.LatestValue);
        // And what it has taken from third ones.
        foreach (var (name, time) in other.Taken)
            if (name != ownName) Take(name, time);

        void Take(string name, long time) => this.taken[name] = Math.Max(TakenFrom(name), time);
    }

    public IReadOnlyDictionary<string, long> ConfirmSeen()
    {
        foreach (var (name, time) in taken)
        {
            Write(TakenPrefix + name, time.ToString(CultureInfo.InvariantCulture));
            seen[TakenPrefix + name] = time;
        }
        taken.Clear();
        return seen;
    }

    public void Set(string key, string value) => Write(key, value);

    public void Offer(string key, string value)
    {
        if (!own.TryGetValue(key, out var sent))
        {
            if (!others.Values.Any(other => other.HasNews(key))) Write(key, value);
        }
        else if (sent.Value == value) return;
        else if (unsent > 0)
        {
            // Whoever has written since has the last word all the same.
            own[key] = new Entry(value, unsent);
            changed = true;
        }
        // It was set while the folder was out of reach.
        else Write(key, value);
    }

    public void Remove(string key) => Write(key, null);

    public bool Synchronise()
    {
        exchange.Wait();
        if (changed) changed = !WriteOwn(own);
        return !changed;
    }

    public Task<bool> Exchange()
    {
        if (!exchange.IsCompleted) return exchange;
        TakeArrived();
        var mine = changed ? new Dictionary<string, Entry>(own) : null;
        changed = false;
        return exchange = Task.Run(() =>
        {
            var written = mine is null || WriteOwn(mine);
            if (!written) changed = true;
            LookAround();
            return written;
        });
    }

    private long TakenFrom(string name) => Math.Max(taken.GetValueOrDefault(name), Time(own.GetValueOrDefault(TakenPrefix + name)?.Value));

    private static long Time(string? text) => long.TryParse(text, NumberStyles.None, CultureInfo.InvariantCulture, out var time) ? time : 0;

    private void Write(string key, string? value)
    {
        if (own.TryGetValue(key, out var known) && known.Value == value) return;
        // Whoever writes last is the latest, also where another computer's clock is ahead.
        latest = seen[ownName] = Math.Max(DateTime.UtcNow.Ticks, latest + 1);
        own[key] = new Entry(value, latest);
        changed = true;
    }

    private bool WriteOwn(Dictionary<string, Entry> entries)
    {
        // What it holds would be lost with the file.
        if (ownUnread) return false;
        try
        {
            var next = ownFile + ".next";
            File.WriteAllBytes(next, JsonSerializer.SerializeToUtf8Bytes(entries));
            File.Move(next, ownFile, true);
            return true;
        }
        catch (Exception exception) when (exception is IOException or UnauthorizedAccessException)
        {
            return false;
        }
    }

    /// <summary>Reads the files that have changed. Nothing of it counts before <see cref="TakeArrived"/>.</summary>
    private void LookAround()
    {
        try
        {
            foreach (var file in new DirectoryInfo(folder).EnumerateFiles("*.save.json"))
            {
                if (file.Name == ownName) continue;
                var state = (file.Length, file.LastWriteTimeUtc);
                // A file that another program holds now is read next time.
                if ((!others.TryGetValue(file.Name, out var known) || known.State != state) && Read(file.FullName) is { } entries) arrived.Add(new Computer(this, file.Name, state, entries));
            }
        }
        catch (Exception exception) when (exception is IOException or UnauthorizedAccessException)
        {
            // The folder is out of reach for now.
        }
    }

    private void TakeArrived()
    {
        foreach (var computer in arrived)
        {
            others[computer.Name] = computer;
            latest = Math.Max(latest, computer.Latest);
        }
        arrived = [];
    }

    /// <summary>Null for a file that can't be read now; none for one that is damaged.</summary>
    private static Dictionary<string, Entry>? Read(string file)
    {
        try
        {
            var entries = JsonSerializer.Deserialize<Dictionary<string, Entry?>>(File.ReadAllBytes(file)) ?? [];
            return entries.Where(static entry => entry.Value is not null).ToDictionary(static entry => entry.Key, static entry => entry.Value!);
        }
        catch (JsonException)
        {
            return [];
        }
        catch (Exception exception) when (exception is IOException or UnauthorizedAccessException)
        {
            return null;
        }
    }

    private sealed record Entry(string? Value, long Time);

    private sealed class Computer(FolderKeyValueStore store, string name, (long, DateTime) state, Dictionary<string, Entry> entries) : IOtherComputer
    {
        public string Name { get; } = name;

        public (long, DateTime) State { get; } = state;

        public long Latest { get; } = entries.Count == 0 ? 0 : entries.Values.Max(static entry => entry.Time);

        /// <summary>When it last wrote something that is more than a note of what it has taken: two computers at rest would answer each other for ever.</summary>
        public long LatestValue { get; } = entries.Where(static entry => !entry.Key.StartsWith(TakenPrefix, StringComparison.Ordinal)).Select(static entry => entry.Value.Time).DefaultIfEmpty().Max();

        /// <summary>Up to when it has taken the values of each computer.</summary>
        public Dictionary<string, long> Taken { get; } = entries.Where(static entry => entry.Key.StartsWith(TakenPrefix, StringComparison.Ordinal)).ToDictionary(static entry => entry.Key[TakenPrefix.Length..], static entry => Time(entry.Value.Value));

        public bool HasMet => store.TakenFrom(Name) > 0 || Taken.ContainsKey(store.ownName);

        public string? Get(string key) => entries.GetValueOrDefault(key)?.Value;

        public bool HasNews(string key) => TimeOf(key) > Math.Max(store.seen.GetValueOrDefault(Name), store.TakenFrom(Name));

        public bool IsLatest(string key) => TimeOf(key) is > 0 and var time && time > (store.own.GetValueOrDefault(key)?.Time ?? 0) && store.others.Values.All(other => other.TimeOf(key) <= time);

        public bool Knows(string key) => store.own.TryGetValue(key, out var written) && Taken.GetValueOrDefault(store.ownName) >= written.Time
            && store.taken.All(other => other.Key == Name || Taken.GetValueOrDefault(other.Key) >= other.Value);

        private long TimeOf(string key) => entries.GetValueOrDefault(key)?.Time ?? 0;
    }
}
