using System.Globalization;

namespace Gridwise.Platform;

/// <summary>This computer's values by key, and the books on which of the player's computers knows what of them since when. They are kept also while the computers don't meet. Other threads carry the values; nobody waits for them.</summary>
public sealed partial class SharedValues
{
    /// <summary>Before the name of another computer, among the values: up to when its values are in this one's, directly or by way of a third.</summary>
    private const string TakenPrefix = "taken.";

    /// <summary>Among the values: the computers whose saves were given up for this one. Whatever they still hold counts no more.</summary>
    public const string ReplacedKey = "replaced";

    private const string WrittenPrefix = "written.", RunPrefix = "run.", WasPrefix = "was.", GivenPrefix = "given.", ApartPrefix = "apart.";

    /// <summary>The times of values that came with a new save, and of those that are older than these books: whatever somebody has chosen since is later.</summary>
    private const long Given = 1, Old = 2;

    private readonly Lock gate = new();
    private readonly IKeyValueStore? store;
    private readonly Dictionary<string, TimedValue> own = [];
    private readonly Dictionary<string, Computer> others = [];

    /// <summary>Computers as they were on the day of the save that this one goes on with, which lacks something of theirs.</summary>
    private readonly Dictionary<string, Computer> earlier = [];

    /// <summary>Up to when each computer's values were looked at; and those that were taken and are not yet saved.</summary>
    private readonly Dictionary<string, long> seen = [], taken = [];

    /// <summary>Up to when computers have written what this version of the game can't read. A later one will, so the books don't hold it.</summary>
    private readonly Dictionary<string, long> passed = [];

    /// <summary>Computers that go on under a name that this one once had: up to when they were one.</summary>
    private readonly Dictionary<string, long> was = [];

    /// <summary>Up to when one computer, before the point, has taken the values of another, as far as it has told.</summary>
    private readonly Dictionary<string, long> given = [];

    /// <summary>Computers whose saves the player doesn't want here, and when he said so. They are read again once they have taken what this one has written since.</summary>
    private readonly Dictionary<string, long> apart = [];

    /// <summary>What all of them tell of computers whose saves were given up.</summary>
    private readonly HashSet<string> replaced;

    /// <summary>When the newest of the saved values was written.</summary>
    private readonly long savedUntil;

    private Task errand = Task.CompletedTask;

    /// <summary>The values as they were last saved here; the others hear of nothing else.</summary>
    private Dictionary<string, TimedValue>? kept;

    /// <summary>Grows when what this computer finds of its own changes what was kept.</summary>
    private int changes;

    private bool isNew, answered, isThere;
    private long latest, there;

    /// <param name="name">This computer's identity; empty for one that has none yet.</param>
    /// <param name="saved">All values as they were saved.</param>
    /// <param name="books">What <see cref="Keep"/> gave when they were.</param>
    /// <param name="store">Where the computers meet, if they do.</param>
    public SharedValues(string name, IEnumerable<KeyValuePair<string, string>> saved, IReadOnlyDictionary<string, long> books, IKeyValueStore? store)
    {
        (Name, this.store) = (name.Length > 0 ? name : NewName(), store);
        foreach (var (key, value) in saved) own[key] = new TimedValue(value, Old);
        isNew = own.Count == 0;
        var runs = known[Name] = [];
        foreach (var (entry, time) in books)
        {
            if (Cut(entry, WrittenPrefix) is { } key) own[key] = new TimedValue(own.GetValueOrDefault(key)?.Value, time);
            else if (Cut(entry, RunPrefix) is { } run) runs[time] = EndOf(run);
            else if (Cut(entry, WasPrefix) is { } former) was[former] = time;
            else if (Cut(entry, GivenPrefix) is { } taker) given[taker] = time;
            else if (Cut(entry, ApartPrefix) is { } other) apart[other] = time;
            else if (Cut(entry, HeardPrefix)?.Split('.') is [var writer, var told]) Hear(writer, new Runs { [time] = EndOf(told) });
            else if (!entry.StartsWith(TakenPrefix, StringComparison.Ordinal)) seen[entry] = time;
        }
        foreach (var (entry, time) in books)
            if (entry.StartsWith(TakenPrefix, StringComparison.Ordinal)) own[entry] = new TimedValue(Text(time), own.GetValueOrDefault(entry)?.Time ?? Old);
        foreach (var (computer, told) in Heard) own[HeardPrefix + computer] = new TimedValue(told.ToString(), own.GetValueOrDefault(HeardPrefix + computer)?.Time ?? Old);
        savedUntil = latest = Math.Max(Math.Max(seen.GetValueOrDefault(Name), LatestOf(own)), runs.Keys.LastOrDefault());
        replaced = [.. ReplacedBy(own)];
        if (runs.Count == 0) runs[latest = Next()] = latest;
        else runs[runs.Keys.Last()] = savedUntil;
        // Also while nothing is shared: a copy of the data folder may be, one day, and the two then have to know where they parted.
        runs[latest = Next()] = Always;
        runs.Shorten();
        own[RunsKey] = new TimedValue(runs.ToString(), latest);

        static long EndOf(string run) => Time(run.Split('+').ElementAtOrDefault(1));
    }

    /// <summary>The lasting identity of this computer. It changes only when a copy of the data folder has used it too.</summary>
    public string Name { get; private set; }

    /// <summary>The other computers that have written since they were last seen, the latest writer first: it knows most.</summary>
    public IReadOnlyList<IOtherComputer> News
    {
        get
        {
            // What lies beside may know a copy of this computer by the same name. Where they meet shows which of the two keeps it.
            lock (gate) return replaced.Contains(Name) ? [] : [.. earlier.Values.Where(other => store is null || answered || !other.Taken.ContainsKey(Name)).Concat(others.Values).Where(static other => other.IsNews).OrderByDescending(static other => other.Latest)];
        }
    }

    /// <summary>The computer whose save this one has to go on with, since its own was given up elsewhere; null while that holds.</summary>
    public IOtherComputer? Successor
    {
        get
        {
            lock (gate) return replaced.Contains(Name) ? others.Values.Where(other => ReplacedBy(other.Values).Contains(Name)).MaxBy(static other => other.Latest) : null;
        }
    }

    /// <summary>All other computers that this one has heard of.</summary>
    public IReadOnlyCollection<string> Others
    {
        get
        {
            lock (gate) return [.. replaced.Union(seen.Keys).Union(others.Keys)];
        }
    }

    /// <summary>Whether all that an earlier save lacked has been taken in.</summary>
    public bool IsComplete
    {
        get
        {
            lock (gate) return earlier.Count == 0;
        }
    }

    /// <summary>The values as they were last saved; null before that.</summary>
    public ComputerValues? Kept
    {
        get
        {
            lock (gate) return kept is null ? null : new ComputerValues(Name, kept);
        }
    }

    /// <summary>These values as another computer would find them: without the run that only looks at them.</summary>
    public ComputerValues AtRest() => new(Name, new Dictionary<string, TimedValue>(own) { [RunsKey] = new(new Runs(known[Name].SkipLast(1)).ToString(), savedUntil) });

    /// <summary>The computers whose saves were given up for this one.</summary>
    public static IEnumerable<string> ReplacedBy(IReadOnlyDictionary<string, TimedValue> values) => values.GetValueOrDefault(ReplacedKey)?.Value?.Split(' ') ?? [];

    /// <summary>Another computer's save, to be gone on with here under a new name, as if its data folder had been copied.</summary>
    /// <param name="replaced">Computers whose saves are given up for it.</param>
    public static SharedValues GoOnWith(IOtherComputer other, IEnumerable<string> replaced)
    {
        var save = (Computer)other;
        var books = save.Values.Where(static value => value.Key != RunsKey).ToDictionary(static value => WrittenPrefix + value.Key, static value => value.Value.Time);
        foreach (var (name, time) in save.Taken) books[TakenPrefix + name] = time;
        foreach (var (name, told) in save.Known)
            foreach (var run in told) books[$"{HeardPrefix}{name}.{Runs.Tell(run, "+")}"] = run.Key;
        books[TakenPrefix + save.Name] = books[WasPrefix + save.Name] = save.Latest;
        var copy = new SharedValues("", save.Values.Where(static value => value.Value.Value is not null && !IsBook(value.Key)).Select(static value => KeyValuePair.Create(value.Key, value.Value.Value!)), books, null);
        if (replaced.Union(copy.replaced).Order(StringComparer.Ordinal).ToList() is { Count: > 0 } all) copy.Set(ReplacedKey, string.Join(' ', all));
        return copy;
    }

    /// <summary>The computers that had written something which a save of the same day lacks.</summary>
    public static IReadOnlyList<ComputerValues> Beside(IOtherComputer save, IEnumerable<IOtherComputer> others) =>
        [.. others.OfType<Computer>().Where(other => !save.Has(other.Name, other.LatestValue)).Select(static other => new ComputerValues(other.Name, other.Values))];

    /// <summary>Makes news of what an earlier save lacks, once. The computers themselves have been given up.</summary>
    public void Complete(IEnumerable<ComputerValues> beside)
    {
        lock (gate)
            foreach (var (computer, values) in beside) earlier[computer] = new Computer(this, computer, values);
    }

    /// <summary>Gives up one more save: that of a computer which has joined the given-up ones since, and has theirs.</summary>
    /// <returns>All that were given up, to be kept; null when it isn't such a one.</returns>
    public string? GiveUp(IOtherComputer computer)
    {
        lock (gate)
        {
            var known = ReplacedBy(own).ToHashSet();
            // Only a save that came back for all of them has taken the place of the one it was.
            if (!was.Keys.Any(known.Contains) || !others.TryGetValue(computer.Name, out var other) || ReplacedBy(other.Values).Any(known.Contains)
                || !other.Taken.Any(taken => known.Contains(taken.Key) && taken.Value > TakenFrom(taken.Key))) return null;
            replaced.Add(other.Name);
            others.Remove(other.Name);
            return string.Join(' ', known.Append(other.Name).Order(StringComparer.Ordinal));
        }
    }

    /// <summary>Whether a value belongs to the books, which are saved by themselves.</summary>
    public static bool IsBook(string key) => key == RunsKey || key.StartsWith(HeardPrefix, StringComparison.Ordinal) || key.StartsWith(TakenPrefix, StringComparison.Ordinal);

    /// <summary>These are the values of an earlier day, since the later ones were ruined. What the others have under this computer's name is more than it knows, so it goes on as a copy of that one would.</summary>
    public void GoOnAsCopy()
    {
        lock (gate) BecomeCopy(savedUntil);
    }

    /// <summary>What lies under this computer's name, in a place that it only leaves a copy in, may be that of a copy of its data folder. Then the name is theirs from now on.</summary>
    public bool GiveWay(ComputerValues found)
    {
        lock (gate)
        {
            if (found.Computer != Name || RunsOf(found.Values) is var told && !IsStrange(told)) return false;
            BecomeCopy(Parting(told));
            return true;
        }
    }

    /// <summary>A moment that is later than all that any of the computers is known to have written, and earlier than what is written next.</summary>
    public long Moment()
    {
        lock (gate)
        {
            isNew = false;
            return latest = Next();
        }
    }

    /// <summary>Whether what a computer has written up to a moment is among these values.</summary>
    public bool Has(string computer, long moment)
    {
        lock (gate) return computer == Name || moment <= TakenFrom(computer);
    }

    /// <summary>The run of the game in which a computer wrote something, by the moment when it began. Null where that isn't remembered.</summary>
    public long? RunAt(string computer, long moment)
    {
        lock (gate) return known.GetValueOrDefault(computer)?.At(moment);
    }

    /// <summary>Whether all computers that this one knows of have it.</summary>
    public bool AllHave(string computer, long moment)
    {
        lock (gate) return seen.Keys.All(other => other == Name || other == computer || apart.ContainsKey(other) || moment <= given.GetValueOrDefault($"{other}.{computer}"));
    }

    public void Set(string key, string value) => Write(key, value);

    public void Remove(string key) => Write(key, null);

    /// <summary>Takes a choice from another computer with the time at which it was made: taken over is not chosen anew.</summary>
    /// <param name="value">As this computer writes it.</param>
    public void TakeAsItIs(IOtherComputer other, string key, string value)
    {
        if (other is not Computer computer || !computer.Values.TryGetValue(key, out var theirs)) return;
        lock (gate) own[key] = new TimedValue(value, theirs.Time);
    }

    /// <summary>What a computer has written can't be read, and is no news until it writes again or the game starts anew.</summary>
    public void PassOver(IOtherComputer computer)
    {
        if (computer is not Computer other) return;
        lock (gate) passed[other.Name] = other.Latest;
    }

    /// <summary>The player goes on with his save here, and not with that of the other computer.</summary>
    public void KeepApart(IOtherComputer other)
    {
        lock (gate) apart[other.Name] = latest = Next();
        NoteSeen(other, false);
    }

    /// <summary>All that a computer has written up to now is known.</summary>
    /// <param name="taken">It goes into this one's values, with the next <see cref="Keep"/>.</param>
    public void NoteSeen(IOtherComputer computer, bool taken)
    {
        if (computer is not Computer other) return;
        lock (gate)
        {
            // Nobody waits for one that was given up to hear of anything.
            if (!earlier.Remove(other.Name))
            {
                seen[other.Name] = Math.Max(seen.GetValueOrDefault(other.Name), other.Latest);
                foreach (var (name, time) in other.Taken.Keys.Select(name => KeyValuePair.Create(name, other.TakenFrom(name))).Append(new(Name, other.TakenHere))) given[$"{other.Name}.{name}"] = Math.Max(given.GetValueOrDefault($"{other.Name}.{name}"), time);
            }
            if (!taken) return;
            apart.Remove(other.Name);
            Take(other.Name, other.LatestValue);
            // And what it has taken from third ones.
            foreach (var (name, time) in other.Taken)
                if (name != Name) Take(name, time);
            foreach (var (name, runs) in other.Known)
                if (name != Name) Hear(name, runs);
        }

        void Take(string name, long time) => this.taken[name] = Math.Max(TakenFrom(name), time);
    }

    /// <summary>The values are saved now as they are, and the others may know them. Gives the books, to be saved with them.</summary>
    public IReadOnlyDictionary<string, long> Keep()
    {
        lock (gate)
        {
            foreach (var (name, time) in taken) Write(TakenPrefix + name, Text(time));
            foreach (var (name, told) in Heard) Write(HeardPrefix + name, told.ToString());
            taken.Clear();
            isNew = false;
            kept = new Dictionary<string, TimedValue>(own);
            var books = new Dictionary<string, long>(seen);
            foreach (var (name, runs) in known)
                foreach (var run in runs) books[(name == Name ? RunPrefix : $"{HeardPrefix}{name}.") + Runs.Tell(run, "+")] = run.Key;
            foreach (var (former, time) in was) books[WasPrefix + former] = time;
            foreach (var (taker, time) in given) books[GivenPrefix + taker] = time;
            foreach (var (other, time) in apart) books[ApartPrefix + other] = time;
            foreach (var (key, value) in own)
            {
                if (key == RunsKey) continue;
                books[WrittenPrefix + key] = value.Time;
                if (key.StartsWith(TakenPrefix, StringComparison.Ordinal)) books[key] = Time(value.Value);
            }
            return books;
        }
    }

    private void Write(string key, string? value)
    {
        lock (gate)
        {
            if (own.TryGetValue(key, out var known) ? known.Value == value : value is null) return;
            own[key] = new TimedValue(value, isNew ? Given : latest = Next());
        }
    }

    /// <summary>Whoever writes last is the latest, also where another computer's clock is ahead. No two computers write in the same moment, so a moment tells two copies of a save apart.</summary>
    private long Next() => Math.Max(DateTime.UtcNow.Ticks, latest + Random.Shared.Next(1, (int)TimeSpan.TicksPerMillisecond));

    private long TakenFrom(string name) => name == Name ? Always : Math.Max(taken.GetValueOrDefault(name), Time(own.GetValueOrDefault(TakenPrefix + name)?.Value));

    private static long LatestOf(IReadOnlyDictionary<string, TimedValue> values) => values.Values.Select(static value => value.Time).DefaultIfEmpty().Max();

    private static long Time(string? text) => long.TryParse(text, NumberStyles.None, CultureInfo.InvariantCulture, out var time) ? time : 0;

    private static string Text(long time) => time.ToString(CultureInfo.InvariantCulture);

    private static string? Cut(string text, string prefix) => text.StartsWith(prefix, StringComparison.Ordinal) ? text[prefix.Length..] : null;

    /// <summary>Begins with what people call the computer. Two may be called the same, so it is not that alone.</summary>
    private static string NewName() => string.Concat(Environment.MachineName.Where(char.IsAsciiLetterOrDigit).Take(32)) + Guid.NewGuid().ToString("N")[..8];
}
