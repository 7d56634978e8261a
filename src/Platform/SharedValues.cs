using System.Globalization;

namespace Gridwise.Platform;

/// <summary>This computer's values by key, and the books on what each of the player's computers knows. They are kept also while the computers don't meet. Other threads carry the values; nobody waits for them.</summary>
/// <remarks>
/// In the textbook's words, with docs/saves.md for an example:
/// <c>own</c>: registers in which the last writer wins; a removed value is a tombstone.
/// <c>known</c>: a version vector by run of the game. It holds what was heard of other computers, and decides what is new.
/// <c>taken</c>: a version vector by computer. It is coarser, and all that earlier versions have.
/// <c>seen</c>: a high-water mark for each computer, up to which its values were read, whether they were taken or not.
/// <c>passed</c>: the same for values that a later version has written, and this one can't read.
/// <c>given</c>: a matrix clock, as far as the others have told: what each of them has taken of each. What all have may be dropped.
/// <c>was</c>: former names of this replica, each with the moment of the fork.
/// <c>apart</c>: rejected branches, which aren't merged.
/// <c>replaced</c>: retired replicas, as tombstones.
/// </remarks>
public sealed partial class SharedValues
{
    /// <summary>Before the name of another computer, among the values: up to when its values were taken, directly or by way of a third.</summary>
    private const string TakenPrefix = "taken.";

    /// <summary>Among the values: the computers whose saves were given up for this one. What they still hold is ignored.</summary>
    public const string ReplacedKey = "replaced";

    private const string WrittenPrefix = "written.", RunPrefix = "run.", WasPrefix = "was.", GivenPrefix = "given.", ApartPrefix = "apart.";

    /// <summary>The times of a new save's first values, and of values that are older than these books. Any choice that the player makes is later.</summary>
    private const long Given = 1, Old = 2;

    private readonly Lock gate = new();
    private readonly IKeyValueStore? store;
    private readonly Dictionary<string, TimedValue> own = [];
    private readonly Dictionary<string, Computer> others = [];

    /// <summary>After an earlier save came back: the other computers as they were on that day. What it lacks of theirs is taken once.</summary>
    private readonly Dictionary<string, Computer> earlier = [];

    /// <summary>Up to when each computer's values were read, and up to when they were taken since the last save. What was taken before that is among the values, after "taken.".</summary>
    private readonly Dictionary<string, long> seen = [], taken = [];

    /// <summary>Up to when each computer has written what this version of the game can't read. It isn't saved, as a later version will read it.</summary>
    private readonly Dictionary<string, long> passed = [];

    /// <summary>Names that this computer once had, and up to when it had them. A copy of it goes on under each.</summary>
    private readonly Dictionary<string, long> was = [];

    /// <summary>By "TAKER.WRITER": up to when the first has taken the second's values, as far as it has told.</summary>
    private readonly Dictionary<string, long> given = [];

    /// <summary>Computers whose saves the player refused here, and when. They are read again once they have taken what this one has written since.</summary>
    private readonly Dictionary<string, long> apart = [];

    /// <summary>The computers whose saves were given up, as any of them tells.</summary>
    private readonly HashSet<string> replaced;

    /// <summary>When the newest of the saved values was written.</summary>
    private readonly long savedUntil;

    private Task errand = Task.CompletedTask;

    /// <summary>The values as they were last saved here; the others hear of nothing else.</summary>
    private Dictionary<string, TimedValue>? kept;

    /// <summary>Counts how often a look at the meeting place has changed what was kept.</summary>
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
        // Note the run even while nothing is shared: if the data folder is copied, the two copies have to find out where they parted.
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
            // An earlier save may know a copy of this computer by the same name. Only a look at the meeting place shows which of the two keeps the name.
            lock (gate) return replaced.Contains(Name) ? [] : [.. earlier.Values.Where(other => store is null || answered || !other.Taken.ContainsKey(Name)).Concat(others.Values).Where(static other => other.IsNews).OrderByDescending(static other => other.Latest)];
        }
    }

    /// <summary>The computer whose save this one has to go on with, because its own was given up elsewhere. Null where it wasn't.</summary>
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

    /// <summary>Makes a copy of another computer's save, with which this one goes on under a new name. It is as if the data folder had been copied.</summary>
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

    /// <summary>Of the other computers of the same day, those that had written something which a save lacks.</summary>
    public static IReadOnlyList<ComputerValues> Beside(IOtherComputer save, IEnumerable<IOtherComputer> others) =>
        [.. others.OfType<Computer>().Where(other => !save.Has(other.Name, other.LatestValue)).Select(static other => new ComputerValues(other.Name, other.Values))];

    /// <summary>Has an earlier save take in what it lacks, once. The computers that it comes from have been given up.</summary>
    public void Complete(IEnumerable<ComputerValues> beside)
    {
        lock (gate)
            foreach (var (computer, values) in beside) earlier[computer] = new Computer(this, computer, values);
    }

    /// <summary>Gives up the save of one more computer, if it has joined the given-up ones since and taken theirs.</summary>
    /// <returns>The names of all that were given up, to be saved; null if nothing has changed.</returns>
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

    /// <summary>The newest save was damaged, and these are the values of the one before. The others may know more under this computer's name, so it takes another, as a copy does.</summary>
    public void GoOnAsCopy()
    {
        lock (gate) BecomeCopy(savedUntil);
    }

    /// <summary>For a place that only holds a safety copy. If a copy of this data folder has written there under the same name, this computer takes another.</summary>
    public bool GiveWay(ComputerValues found)
    {
        lock (gate)
        {
            if (found.Computer != Name || RunsOf(found.Values) is var told && !IsStrange(told)) return false;
            BecomeCopy(Parting(told));
            return true;
        }
    }

    /// <summary>The time of now: later than all that any computer is known to have written, and earlier than what is written next.</summary>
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

    /// <summary>Whether all computers that this one knows of have taken what another wrote up to a moment.</summary>
    public bool AllHave(string computer, long moment)
    {
        lock (gate) return seen.Keys.All(other => other == Name || other == computer || apart.ContainsKey(other) || moment <= given.GetValueOrDefault($"{other}.{computer}"));
    }

    public void Set(string key, string value) => Write(key, value);

    public void Remove(string key) => Write(key, null);

    /// <summary>Takes a choice from another computer, and keeps its time: the player made it then, and not now.</summary>
    /// <param name="value">As this computer writes it.</param>
    public void TakeAsItIs(IOtherComputer other, string key, string value)
    {
        if (other is not Computer computer || !computer.Values.TryGetValue(key, out var theirs)) return;
        lock (gate) own[key] = new TimedValue(value, theirs.Time);
    }

    /// <summary>Ignores what a computer has written, as this version can't read it, until it writes again or the game restarts.</summary>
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

    /// <summary>Notes that all values of a computer were read.</summary>
    /// <param name="taken">They were also taken, and are among this computer's with the next <see cref="Keep"/>.</param>
    public void NoteSeen(IOtherComputer computer, bool taken)
    {
        if (computer is not Computer other) return;
        lock (gate)
        {
            // A computer from an earlier save has been given up. It will never read anything, so nothing is noted of it.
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

    /// <summary>Call it when the values are saved: from now on the others may have them. Returns the books, to be saved with them.</summary>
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

    /// <summary>A hybrid clock: later than everything known, also where another computer's clock is ahead. The random step keeps two copies of a save from writing at the same moment.</summary>
    private long Next() => Math.Max(DateTime.UtcNow.Ticks, latest + Random.Shared.Next(1, (int)TimeSpan.TicksPerMillisecond));

    private long TakenFrom(string name) => name == Name ? Always : Math.Max(taken.GetValueOrDefault(name), Time(own.GetValueOrDefault(TakenPrefix + name)?.Value));

    private static long LatestOf(IReadOnlyDictionary<string, TimedValue> values) => values.Values.Select(static value => value.Time).DefaultIfEmpty().Max();

    private static long Time(string? text) => long.TryParse(text, NumberStyles.None, CultureInfo.InvariantCulture, out var time) ? time : 0;

    private static string Text(long time) => time.ToString(CultureInfo.InvariantCulture);

    private static string? Cut(string text, string prefix) => text.StartsWith(prefix, StringComparison.Ordinal) ? text[prefix.Length..] : null;

    /// <summary>Begins with what people call the computer. Two may be called the same, so it is not that alone.</summary>
    private static string NewName() => string.Concat(Environment.MachineName.Where(char.IsAsciiLetterOrDigit).Take(32)) + Guid.NewGuid().ToString("N")[..8];
}
