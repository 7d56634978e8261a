using System.Globalization;

namespace Gridwise.Platform;

/// <summary>This computer's values by key, and what is known about the state of the player's other computers.
/// It is kept up to date even while nothing is shared. Background threads exchange the values; nobody waits for them.</summary>
/// <remarks>
/// The data structures behind it. See docs/saves.md for an example.
/// <c>ownValues</c>: last-write-wins registers; a deleted value is a tombstone.
/// <c>runsByComputer</c>: a version vector by run of the game, which decides what is new.
/// <c>unsavedMerges</c> and the values under "taken.": a version vector by computer. It is coarser, and all that earlier versions have.
/// <c>mergedElsewhere</c>: a matrix clock with what each computer has merged of each other one. What all have merged may be dropped.
/// <c>rejectedAt</c>: rejected branches, which aren't merged.
/// <c>replaced</c>: retired replicas, as tombstones.
/// </remarks>
public sealed partial class SharedValues
{
    /// <summary>Prefix for another computer's name: the time up to which its values were merged, directly or through a third computer.</summary>
    private const string TakenPrefix = "taken.";

    /// <summary>The key for the computers whose saves were replaced by this one. Their remaining values are ignored.</summary>
    public const string ReplacedKey = "replaced";

    private const string WrittenPrefix = "written.";
    private const string RunPrefix = "run.";
    private const string WasPrefix = "was.";
    private const string GivenPrefix = "given.";
    private const string ApartPrefix = "apart.";

    /// <summary>The times of a new save's first values, and of values older than these records. Any choice that the player makes is later.</summary>
    private const long Given = 1;
    private const long Old = 2;

    private readonly Lock gate = new();
    private readonly IKeyValueStore? store;
    private readonly Dictionary<string, TimedValue> ownValues = [];
    private readonly Dictionary<string, Computer> others = [];

    /// <summary>After a backup was restored: the other computers as they were at the time. What the backup lacks of their values is merged once.</summary>
    private readonly Dictionary<string, Computer> toMergeOnce = [];

    /// <summary>For each computer, the time up to which its values were read, and up to which they were merged since the last save.
    /// Earlier merges are recorded in the values under "taken.".</summary>
    private readonly Dictionary<string, long> readUntil = [];
    private readonly Dictionary<string, long> unsavedMerges = [];

    /// <summary>For each computer, the time up to which it has written values that this version can't read.
    /// Not saved, as a later version will be able to.</summary>
    private readonly Dictionary<string, long> unreadableUntil = [];

    /// <summary>Former names of this computer, and the time up to which it had them. A copy of it continues under each.</summary>
    private readonly Dictionary<string, long> formerNames = [];

    /// <summary>By "READER.WRITER": the time up to which the first computer has merged the second one's values, as far as it has told.</summary>
    private readonly Dictionary<string, long> mergedElsewhere = [];

    /// <summary>Computers whose saves the player has rejected here, and when.
    /// They are read again once they have merged what this computer has written since.</summary>
    private readonly Dictionary<string, long> rejectedAt = [];

    /// <summary>All computers whose saves were replaced, as listed by any computer.</summary>
    private readonly HashSet<string> replaced;

    /// <summary>When the latest of the saved values was written.</summary>
    private readonly long savedUntil;

    /// <summary>The beginning of the current run.</summary>
    private readonly long run;

    private Task exchange = Task.CompletedTask;

    /// <summary>The values as they were last saved. Only these are sent to other computers.</summary>
    private Dictionary<string, TimedValue>? savedValues;

    /// <summary>Incremented when reading the shared store has changed values that were already saved.</summary>
    private int changes;

    private bool isNew;
    private bool answered;
    private bool isStored;
    private long latest;
    private long storedUntil;

    /// <param name="name">This computer's name, or empty if it doesn't have one yet.</param>
    /// <param name="saved">All values from the save.</param>
    /// <param name="books">The result of <see cref="Keep"/> when they were saved.</param>
    /// <param name="store">The place where the computers exchange values, or null.</param>
    public SharedValues(string name, IEnumerable<KeyValuePair<string, string>> saved, IReadOnlyDictionary<string, long> books, IKeyValueStore? store)
    {
        (Name, this.store) = (name.Length > 0 ? name : NewName(), store);
        foreach (var (key, value) in saved)
            ownValues[key] = new TimedValue(value, Old);
        isNew = ownValues.Count == 0;
        var runs = runsByComputer[Name] = [];
        foreach (var (entry, time) in books)
        {
            if (Cut(entry, WrittenPrefix) is { } key)
                ownValues[key] = new TimedValue(ownValues.GetValueOrDefault(key)?.Value, time);
            else if (Cut(entry, RunPrefix) is { } run)
                runs[time] = EndOf(run);
            else if (Cut(entry, WasPrefix) is { } former)
                formerNames[former] = time;
            else if (Cut(entry, GivenPrefix) is { } taker)
                mergedElsewhere[taker] = time;
            else if (Cut(entry, ApartPrefix) is { } other)
                rejectedAt[other] = time;
            else if (Cut(entry, HeardPrefix)?.Split('.') is [var writer, var told])
                AddRuns(writer, new Runs { [time] = EndOf(told) });
            else if (!entry.StartsWith(TakenPrefix, StringComparison.Ordinal))
                readUntil[entry] = time;
        }
        foreach (var (entry, time) in books)
            if (entry.StartsWith(TakenPrefix, StringComparison.Ordinal))
                ownValues[entry] = new TimedValue(Text(time), ownValues.GetValueOrDefault(entry)?.Time ?? Old);
        foreach (var (computer, told) in RunsOfOthers)
            ownValues[HeardPrefix + computer] = new TimedValue(told.ToString(), ownValues.GetValueOrDefault(HeardPrefix + computer)?.Time ?? Old);
        savedUntil = latest = Math.Max(Math.Max(readUntil.GetValueOrDefault(Name), LatestOf(ownValues)), runs.Keys.LastOrDefault());
        replaced = [.. ReplacedBy(ownValues)];
        if (runs.Count == 0)
            runs[latest = Next()] = latest;
        else
            runs[runs.Keys.Last()] = savedUntil;
        // Record the run even if nothing is shared. If the data folder is copied, the two copies later have to find out where they diverged.
        runs[run = latest = Next()] = Always;
        runs.Shorten(Runs.Most);
        ownValues[RunsKey] = new TimedValue(runs.ToString(), latest);

        static long EndOf(string run) => Time(run.Split('+').ElementAtOrDefault(1));
    }

    /// <summary>This computer's permanent name. It only changes if a copy of the data folder has used it, too.</summary>
    public string Name { get; private set; }

    /// <summary>The other computers that have written since they were last read. The latest writer comes first, as it knows the most.</summary>
    public IReadOnlyList<IOtherComputer> News
    {
        get
        {
            // An older save may know a copy of this computer under the same name. Only reading the shared store shows which of the two keeps the name.
            lock (gate)
                return replaced.Contains(Name)
                    ? []
                    :
                    [
                        .. toMergeOnce
                            .Values.Where(other => store is null || answered || !other.MergedUntil.ContainsKey(Name))
                            .Concat(others.Values)
                            .Where(static other => other.IsNews)
                            .OrderByDescending(static other => other.Latest),
                    ];
        }
    }

    /// <summary>The computer whose save this one has to continue from, because its own was replaced on another computer. Null if it wasn't.</summary>
    public IOtherComputer? Successor
    {
        get
        {
            lock (gate)
                return replaced.Contains(Name)
                    ? others.Values.Where(other => ReplacedBy(other.Values).Contains(Name)).MaxBy(static other => other.Latest)
                    : null;
        }
    }

    /// <summary>All other computers that this one knows of.</summary>
    public IReadOnlyCollection<string> Others
    {
        get
        {
            lock (gate)
                return [.. replaced.Union(readUntil.Keys).Union(others.Keys)];
        }
    }

    /// <summary>Whether another computer has written anything since this time, as far as it was read.</summary>
    public bool OthersWroteSince(DateTime time)
    {
        lock (gate)
            return readUntil.Any(other => other.Key != Name && other.Value > time.Ticks);
    }

    /// <summary>Whether everything that a restored backup lacked has been merged.</summary>
    public bool IsComplete
    {
        get
        {
            lock (gate)
                return toMergeOnce.Count == 0;
        }
    }

    /// <summary>The values as they were last saved; null before the first save.</summary>
    public ComputerValues? Kept
    {
        get
        {
            lock (gate)
                return savedValues is null ? null : new ComputerValues(Name, savedValues);
        }
    }

    /// <summary>The values as another computer would read them, without the run that is only looking at them.</summary>
    public ComputerValues AtRest() =>
        new(Name, new Dictionary<string, TimedValue>(ownValues) { [RunsKey] = new(new Runs(runsByComputer[Name].SkipLast(1)).ToString(), savedUntil) });

    /// <summary>The computers whose saves were replaced by this one.</summary>
    public static IEnumerable<string> ReplacedBy(IReadOnlyDictionary<string, TimedValue> values) =>
        values.GetValueOrDefault(ReplacedKey)?.Value?.Split(' ') ?? [];

    /// <summary>Whether a save includes everything that another computer has written, so that the other one isn't needed any more.</summary>
    public static bool Includes(ComputerValues save, ComputerValues other) =>
        Has(
            RunsIn(save.Computer, save.Values),
            RunsIn(other.Computer, other.Values),
            other.Computer,
            LatestValueOf(other.Values),
            Time(save.Values.GetValueOrDefault(TakenPrefix + other.Computer)?.Value)
        ) && !ReplacedBy(other.Values).Except(ReplacedBy(save.Values)).Any();

    /// <summary>Whether this save has all changes of another one.</summary>
    public bool Includes(ComputerValues save)
    {
        var other = new Computer(this, save.Computer, save.Values);
        return other.IsHere(other.Name, other.LatestValue);
    }

    /// <summary>Whether the player has kept this save instead of the other one.</summary>
    public bool Rejects(ComputerValues save)
    {
        lock (gate)
            return new Computer(this, save.Computer, save.Values).IsRejected;
    }

    /// <summary>Whether another save has all changes of this one.</summary>
    public bool IsIncludedIn(ComputerValues save)
    {
        lock (gate)
            return new Computer(this, save.Computer, save.Values).Has(Name, LatestValueOf(ownValues));
    }

    /// <summary>Copies another computer's save, to continue from it under a new name. This works like copying the data folder.</summary>
    /// <param name="replaced">The computers whose saves are replaced by it.</param>
    public static SharedValues ContinueFrom(IOtherComputer other, IEnumerable<string> replaced)
    {
        var save = (Computer)other;
        var books = save
            .Values.Where(static value => value.Key != RunsKey)
            .ToDictionary(static value => WrittenPrefix + value.Key, static value => value.Value.Time);
        foreach (var (name, time) in save.MergedUntil)
            books[TakenPrefix + name] = time;
        foreach (var (name, told) in save.RunsByComputer)
        foreach (var run in told)
            books[$"{HeardPrefix}{name}.{Runs.Format(run, "+")}"] = run.Key;
        books[TakenPrefix + save.Name] = books[WasPrefix + save.Name] = save.Latest;
        var copy = new SharedValues(
            "",
            save.Values.Where(static value => value.Value.Value is not null && !IsBook(value.Key))
                .Select(static value => KeyValuePair.Create(value.Key, value.Value.Value!)),
            books,
            null
        );
        if (replaced.Union(copy.replaced).Order(StringComparer.Ordinal).ToList() is { Count: > 0 } all)
            copy.Set(ReplacedKey, string.Join(' ', all));
        return copy;
    }

    /// <summary>Of the other computers in the same backup, those that have written something that the save lacks.</summary>
    public static IReadOnlyList<ComputerValues> Beside(IOtherComputer save, IEnumerable<IOtherComputer> others) =>
        [
            .. others
                .OfType<Computer>()
                .Where(other => !save.Has(other.Name, other.LatestValue))
                .Select(static other => new ComputerValues(other.Name, other.Values)),
        ];

    /// <summary>Provides the values that a restored backup lacks, to be merged once. The computers that they come from have been replaced.</summary>
    public void Complete(IEnumerable<ComputerValues> beside)
    {
        lock (gate)
            foreach (var (computer, values) in beside)
            {
                // Rejected saves don't come back, so this is another one with the same name.
                rejectedAt.Remove(computer);
                toMergeOnce[computer] = new Computer(this, computer, values);
            }
    }

    /// <summary>Also replaces the save of a computer that has joined the replaced ones since, and has merged their values.</summary>
    /// <returns>The names of all replaced computers, to be saved; null if nothing has changed.</returns>
    public string? GiveUp(IOtherComputer computer)
    {
        lock (gate)
        {
            var known = ReplacedBy(ownValues).ToHashSet();
            // Only a save that was restored for all computers has replaced the others.
            if (
                !formerNames.Keys.Any(known.Contains)
                || !others.TryGetValue(computer.Name, out var other)
                || ReplacedBy(other.Values).Any(known.Contains)
                || !other.MergedUntil.Any(taken => known.Contains(taken.Key) && taken.Value > MergedUntil(taken.Key))
            )
                return null;
            replaced.Add(other.Name);
            others.Remove(other.Name);
            return string.Join(' ', known.Append(other.Name).Order(StringComparer.Ordinal));
        }
    }

    /// <summary>Whether this is one of the values that record the state of the computers. These are saved separately.</summary>
    public static bool IsBook(string key) =>
        key == RunsKey || key.StartsWith(HeardPrefix, StringComparison.Ordinal) || key.StartsWith(TakenPrefix, StringComparison.Ordinal);

    /// <summary>Called when the latest save was damaged and the one before is used.
    /// Other computers may know more under this computer's name, so it takes a new one, like a copy.</summary>
    public void ContinueAsCopy()
    {
        lock (gate)
            BecomeCopy(savedUntil);
    }

    /// <summary>Called for a store that only has a backup. If a copy of this data folder has written there under the same name,
    /// this computer takes a new name. True if it has.</summary>
    public bool RenameIfCopied(ComputerValues found)
    {
        lock (gate)
        {
            if (found.Computer != Name || RunsOf(found.Values) is var told && !HasUnknownRuns(told))
                return false;
            BecomeCopy(ForkTime(told));
            return true;
        }
    }

    /// <summary>The current time by the hybrid clock: later than everything that any computer is known to have written,
    /// and earlier than whatever is written next.</summary>
    public long Now()
    {
        lock (gate)
        {
            isNew = false;
            return latest = Next();
        }
    }

    /// <summary>Whether these values include everything that a computer has written up to this time.</summary>
    public bool Has(string computer, long moment)
    {
        lock (gate)
            return computer == Name || moment <= MergedUntil(computer);
    }

    /// <summary>The start time of the run in which a computer wrote something; null if that isn't recorded.</summary>
    public long? RunAt(string computer, long moment)
    {
        lock (gate)
            return runsByComputer.GetValueOrDefault(computer)?.At(moment);
    }

    /// <summary>Whether all known computers have merged what another one has written up to this time.</summary>
    public bool AllHave(string computer, long moment)
    {
        lock (gate)
            return readUntil.Keys.All(other =>
                other == Name || other == computer || rejectedAt.ContainsKey(other) || moment <= mergedElsewhere.GetValueOrDefault($"{other}.{computer}")
            );
    }

    public void Set(string key, string value) => Write(key, value);

    public void Remove(string key) => Write(key, null);

    /// <summary>Takes over an option from another computer with its original time, as that is when the player chose it.</summary>
    /// <param name="value">The value in this computer's format.</param>
    public void CopyValue(IOtherComputer other, string key, string value)
    {
        if (other is not Computer computer || !computer.Values.TryGetValue(key, out var theirs))
            return;
        lock (gate)
            ownValues[key] = new TimedValue(value, theirs.Time);
    }

    /// <summary>Ignores what a computer has written, because this version can't read it, until it writes again or the game restarts.</summary>
    public void Ignore(IOtherComputer computer)
    {
        if (computer is not Computer other)
            return;
        lock (gate)
            unreadableUntil[other.Name] = other.Latest;
    }

    /// <summary>Called when the player keeps this computer's save and rejects the other one.</summary>
    public void Reject(IOtherComputer other)
    {
        lock (gate)
            rejectedAt[other.Name] = latest = Next();
        NoteSeen(other, false);
    }

    /// <summary>Records that all values of a computer were read.</summary>
    /// <param name="taken">Whether they were also merged, and will be saved with the next <see cref="Keep"/>.</param>
    public void NoteSeen(IOtherComputer computer, bool taken)
    {
        if (computer is not Computer other)
            return;
        lock (gate)
        {
            // Don't record anything about a replaced computer, as it will never read anything.
            if (!toMergeOnce.Remove(other.Name))
            {
                readUntil[other.Name] = Math.Max(readUntil.GetValueOrDefault(other.Name), other.Latest);
                foreach (
                    var (name, time) in other
                        .MergedUntil.Keys.Select(name => KeyValuePair.Create(name, other.MergedFrom(name)))
                        .Append(new(Name, other.MergedFromHere))
                )
                    mergedElsewhere[$"{other.Name}.{name}"] = Math.Max(mergedElsewhere.GetValueOrDefault($"{other.Name}.{name}"), time);
            }
            if (!taken)
                return;
            rejectedAt.Remove(other.Name);
            Take(other.Name, other.LatestValue);
            // Include what it has merged from others.
            foreach (var (name, time) in other.MergedUntil)
                if (name != Name)
                    Take(name, time);
            foreach (var (name, runs) in other.RunsByComputer)
                if (name != Name)
                    AddRuns(name, runs);
        }

        void Take(string name, long time) => unsavedMerges[name] = Math.Max(MergedUntil(name), time);
    }

    /// <summary>Call this when the values are saved. From now on they can be sent to other computers. Returns the records to save with them.</summary>
    public IReadOnlyDictionary<string, long> Keep()
    {
        lock (gate)
        {
            foreach (var (name, time) in unsavedMerges)
                Write(TakenPrefix + name, Text(time));
            foreach (var (name, told) in RunsOfOthers)
                Write(HeardPrefix + name, told.ToString());
            unsavedMerges.Clear();
            isNew = false;
            savedValues = new Dictionary<string, TimedValue>(ownValues);
            var books = new Dictionary<string, long>(readUntil);
            foreach (var (name, runs) in runsByComputer)
            foreach (var run in runs)
                books[(name == Name ? RunPrefix : $"{HeardPrefix}{name}.") + Runs.Format(run, "+")] = run.Key;
            foreach (var (former, time) in formerNames)
                books[WasPrefix + former] = time;
            foreach (var (taker, time) in mergedElsewhere)
                books[GivenPrefix + taker] = time;
            foreach (var (other, time) in rejectedAt)
                books[ApartPrefix + other] = time;
            foreach (var (key, value) in ownValues)
            {
                if (key == RunsKey)
                    continue;
                books[WrittenPrefix + key] = value.Time;
                if (key.StartsWith(TakenPrefix, StringComparison.Ordinal))
                    books[key] = Time(value.Value);
            }
            return books;
        }
    }

    private void Write(string key, string? value)
    {
        lock (gate)
        {
            if (ownValues.TryGetValue(key, out var known) ? known.Value == value : value is null)
                return;
            ownValues[key] = new TimedValue(value, isNew ? Given : latest = Next());
        }
    }

    /// <summary>The next time of the hybrid clock: later than everything known, even if another computer's clock is ahead.
    /// The random step keeps two copies of a save from writing at the same time.</summary>
    private long Next()
    {
        var next = Math.Max(DateTime.UtcNow.Ticks, latest + Random.Shared.Next(1, (int)TimeSpan.TicksPerMillisecond));
        return run == 0 ? next : Runs.FirstOf(run, next);
    }

    private long MergedUntil(string name) =>
        name == Name ? Always : Math.Max(unsavedMerges.GetValueOrDefault(name), Time(ownValues.GetValueOrDefault(TakenPrefix + name)?.Value));

    private static long LatestOf(IReadOnlyDictionary<string, TimedValue> values) => values.Values.Select(static value => value.Time).DefaultIfEmpty().Max();

    /// <summary>When anything besides the records of other computers was written last.</summary>
    private static long LatestValueOf(IReadOnlyDictionary<string, TimedValue> values) =>
        values.Where(static value => value.Key == RunsKey || !IsBook(value.Key)).Select(static value => value.Value.Time).DefaultIfEmpty().Max();

    private static long Time(string? text) => long.TryParse(text, NumberStyles.None, CultureInfo.InvariantCulture, out var time) ? time : 0;

    private static string Text(long time) => time.ToString(CultureInfo.InvariantCulture);

    private static string? Cut(string text, string prefix) => text.StartsWith(prefix, StringComparison.Ordinal) ? text[prefix.Length..] : null;

    /// <summary>Creates a name from the computer's host name and a random part, as two computers can have the same host name.</summary>
    private static string NewName() => string.Concat(Environment.MachineName.Where(char.IsAsciiLetterOrDigit).Take(32)) + Guid.NewGuid().ToString("N")[..8];
}
