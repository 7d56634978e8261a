namespace Gridwise.Platform;

/// <summary>Ensures that each change counts once. Every change belongs to one run of the game, which is the only one to write it.
/// Each save has a version vector whose actors are the runs, not the computers.
/// A data folder that is copied or restored begins a new run, so neither computer names nor clocks matter.</summary>
public sealed partial class SharedValues
{
    /// <summary>The key for this computer's own runs. A copy of the data folder has the first of them in common with it, followed by its own.</summary>
    public const string RunsKey = "runs";

    /// <summary>Prefix for another computer's name: the runs of that computer that are included in these values.</summary>
    private const string HeardPrefix = "runs.";

    /// <summary>The end of the current run.</summary>
    private const long Always = long.MaxValue;

    /// <summary>All runs that are included in these values, by computer name, including this computer's own.</summary>
    private readonly Dictionary<string, Runs> runsByComputer = [];

    private IEnumerable<KeyValuePair<string, Runs>> RunsOfOthers => runsByComputer.Where(runs => runs.Key != Name);

    private void AddRuns(string name, Runs told)
    {
        if (!runsByComputer.TryGetValue(name, out var runs))
            runsByComputer[name] = runs = [];
        foreach (var (run, end) in told)
            runs[run] = Math.Max(runs.GetValueOrDefault(run), end);
        runs.Shorten(Runs.MostHeard);
    }

    /// <summary>All runs that are included in a computer's values, by computer name.</summary>
    private static Dictionary<string, Runs> RunsIn(string computer, IReadOnlyDictionary<string, TimedValue> values)
    {
        var told = new Dictionary<string, Runs>();
        foreach (var (key, value) in values)
            if (Cut(key, HeardPrefix) is { } name && Runs.Read(value.Value, Time(values.GetValueOrDefault(TakenPrefix + name)?.Value)) is { Count: > 0 } runs)
                told[name] = runs;
        if (RunsOf(values) is { Count: > 0 } own)
            told[computer] = own;
        return told;
    }

    /// <summary>A computer's own runs.</summary>
    private static Runs RunsOf(IReadOnlyDictionary<string, TimedValue> values) => Runs.Read(values.GetValueOrDefault(RunsKey)?.Value, LatestOf(values));

    /// <summary>Whether one side knows what a computer wrote at this time.</summary>
    /// <param name="told">The runs as listed by the side that reports the change.</param>
    /// <param name="taken">The time up to which the first side has merged that computer's values. Used if the run isn't recorded.</param>
    private static bool Has(Dictionary<string, Runs> known, Dictionary<string, Runs> told, string computer, long moment, long taken) =>
        moment <= (told.GetValueOrDefault(computer)?.At(moment) is { } run ? KnownUntil(known, computer, run) ?? taken : taken);

    /// <summary>The time up to which one side has everything that the other lists for a computer; <see cref="Always"/> if nothing is missing.</summary>
    private static long HasUntil(Dictionary<string, Runs> known, Dictionary<string, Runs> told, string computer)
    {
        foreach (var (run, end) in told.GetValueOrDefault(computer) ?? [])
            if (KnownUntil(known, computer, run) is { } until && until < Math.Max(run, end))
                return Math.Max(run, until);
        return Always;
    }

    /// <summary>The time up to which one side knows a run, under any name, as a computer changes its name when it meets a copy of itself.
    /// Null if the run isn't recorded.</summary>
    private static long? KnownUntil(Dictionary<string, Runs> known, string computer, long run)
    {
        var ends = known.Values.Where(runs => runs.ContainsKey(run)).Select(runs => runs.Until(run)).ToList();
        return ends.Count > 0 ? ends.Max() : known.GetValueOrDefault(computer)?.Until(run);
    }

    /// <summary>The runs under one name: when each began, and the time up to which it is known.
    /// Earlier versions only record the beginning; then the end is 0.</summary>
    private sealed class Runs : SortedList<long, long>
    {
        /// <summary>How many runs are kept of this computer, and of others.
        /// A backup of this computer's data from before its oldest run can't be told from a copy that was used offline. For others, times are enough.</summary>
        public const int Most = 400;
        public const int MostHeard = 50;

        /// <summary>All times of a run are a multiple of this many ticks after its beginning.
        /// Two copies of a data folder can run at the same time under one name, and this tells to which run a time belongs.</summary>
        private const int Step = 1024;

        public Runs() { }

        public Runs(IEnumerable<KeyValuePair<long, long>> runs)
            : base(runs.ToDictionary()) { }

        /// <param name="until">The time up to which the last run is known, if the text doesn't say.</param>
        public static Runs Read(string? text, long until)
        {
            var (runs, last) = (new Runs(), 0L);
            foreach (var word in (text ?? "").Split(' '))
                if (word.StartsWith('+'))
                    runs[last] = Time(word[1..]);
                else if (Time(word) is > 0 and var run)
                    runs[last = run] = 0;
            if (last > 0 && runs[last] == 0)
                runs[last] = until;
            return runs;
        }

        /// <summary>The first time that belongs to a run and isn't earlier than this one.</summary>
        public static long FirstOf(long run, long moment) => run + (moment - run + Step - 1) / Step * Step;

        /// <summary>The run to which this time belongs, or null if it isn't recorded.
        /// Earlier versions record no end and don't count in steps; then it is the latest possible one.</summary>
        public long? At(long moment)
        {
            long? latest = null;
            for (var i = Count - 1; i >= 0; i--)
            {
                if (Keys[i] > moment || moment > Values[i] && Values[i] != 0)
                    continue;
                if (Values[i] != 0 && FirstOf(Keys[i], moment) == moment)
                    return Keys[i];
                latest ??= Keys[i];
            }
            return latest;
        }

        /// <summary>The time up to which a run is known; 0 if it isn't known at all.
        /// Null if that isn't recorded: an earlier version didn't store the end, or the run is older than those kept.</summary>
        public long? Until(long run) =>
            TryGetValue(run, out var end)
                ? end > 0
                    ? end
                    : null
                : run > Keys.ElementAtOrDefault(1)
                    ? 0
                    : null;

        /// <summary>Whether this run is known further elsewhere.</summary>
        public bool Lacks(KeyValuePair<long, long> run) => Until(run.Key) is { } until && until < Math.Max(run.Key, run.Value);

        /// <summary>Removes runs from the middle if there are too many.
        /// The first one identifies where a save comes from, and the last ones where two copies have diverged.</summary>
        public void Shorten(int most)
        {
            while (Count > most)
                RemoveAt(1);
        }

        public override string ToString() => string.Join(' ', this.Select(static run => Format(run, " +")));

        /// <summary>Formats a run so that earlier versions ignore its end.</summary>
        public static string Format(KeyValuePair<long, long> run, string before) =>
            run.Value is 0 or Always ? Text(run.Key) : $"{Text(run.Key)}{before}{Text(run.Value)}";
    }
}
