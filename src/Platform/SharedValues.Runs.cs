namespace Gridwise.Platform;

/// <summary>The rule by which each deed counts once. A deed belongs to one run of the game, from its start to its end, and only that run writes it. Each save notes for each run up to when it knows it: a version vector whose actors are runs. A data folder that was copied or put back begins a run of its own, so neither its name nor a clock matters.</summary>
public sealed partial class SharedValues
{
    /// <summary>Among the values: the runs of this computer. A copy of the data folder has the first of them in common with it, and then its own.</summary>
    private const string RunsKey = "runs";

    /// <summary>Before the name of another computer, among the values: the runs of it whose values are in this one's.</summary>
    private const string HeardPrefix = "runs.";

    /// <summary>The end of the run that is under way.</summary>
    private const long Always = long.MaxValue;

    /// <summary>The runs that have gone into these values, by the name under which they wrote; those of this computer, too.</summary>
    private readonly Dictionary<string, Runs> known = [];

    private IEnumerable<KeyValuePair<string, Runs>> Heard => known.Where(runs => runs.Key != Name);

    private void Hear(string name, Runs told)
    {
        if (!known.TryGetValue(name, out var runs)) known[name] = runs = [];
        foreach (var (run, end) in told) runs[run] = Math.Max(runs.GetValueOrDefault(run), end);
        runs.Shorten();
    }

    /// <summary>The runs that have gone into a computer's values, by the name under which they wrote.</summary>
    private static Dictionary<string, Runs> RunsIn(string computer, IReadOnlyDictionary<string, TimedValue> values)
    {
        var told = new Dictionary<string, Runs>();
        foreach (var (key, value) in values)
            if (Cut(key, HeardPrefix) is { } name && Runs.Read(value.Value, Time(values.GetValueOrDefault(TakenPrefix + name)?.Value)) is { Count: > 0 } runs) told[name] = runs;
        if (RunsOf(values) is { Count: > 0 } own) told[computer] = own;
        return told;
    }

    /// <summary>A computer's own runs.</summary>
    private static Runs RunsOf(IReadOnlyDictionary<string, TimedValue> values) => Runs.Read(values.GetValueOrDefault(RunsKey)?.Value, LatestOf(values));

    /// <summary>Whether one side knows what a computer wrote at a moment.</summary>
    /// <param name="told">The runs of the side that tells of it.</param>
    /// <param name="taken">Up to when the first side has taken that computer's values. It decides where the run isn't remembered.</param>
    private static bool Has(Dictionary<string, Runs> known, Dictionary<string, Runs> told, string computer, long moment, long taken) =>
        moment <= (told.GetValueOrDefault(computer)?.At(moment) is { } run ? KnownUntil(known, computer, run) ?? taken : taken);

    /// <summary>Up to when one side has all that the other tells of a computer; <see cref="Always"/> where nothing is missing.</summary>
    private static long HasUntil(Dictionary<string, Runs> known, Dictionary<string, Runs> told, string computer)
    {
        foreach (var (run, end) in told.GetValueOrDefault(computer) ?? [])
            if (KnownUntil(known, computer, run) is { } until && until < Math.Max(run, end)) return Math.Max(run, until);
        return Always;
    }

    /// <summary>Up to when one side knows a run, under whatever name it has heard of it: a computer gets another when it meets a copy of itself. Null where only the times tell.</summary>
    private static long? KnownUntil(Dictionary<string, Runs> known, string computer, long run)
    {
        var ends = known.Values.Where(runs => runs.ContainsKey(run)).Select(runs => runs.Until(run)).ToList();
        return ends.Count > 0 ? ends.Max() : known.GetValueOrDefault(computer)?.Until(run);
    }

    /// <summary>When each run under one name began, and up to when it is known. Earlier versions only note the beginning: then the end is 0.</summary>
    private sealed class Runs : SortedDictionary<long, long>
    {
        private const int Most = 50;

        public Runs() { }

        public Runs(IEnumerable<KeyValuePair<long, long>> runs) : base(runs.ToDictionary()) { }

        /// <param name="until">Up to when the last run is known, where the text doesn't say.</param>
        public static Runs Read(string? text, long until)
        {
            var (runs, last) = (new Runs(), 0L);
            foreach (var word in (text ?? "").Split(' '))
                if (word.StartsWith('+')) runs[last] = Time(word[1..]);
                else if (Time(word) is > 0 and var run) runs[last = run] = 0;
            if (last > 0 && runs[last] == 0) runs[last] = until;
            return runs;
        }

        /// <summary>The run that was under way at a moment; null where none is remembered.</summary>
        public long? At(long moment) => this.LastOrDefault(run => run.Key <= moment && (moment <= run.Value || run.Value == 0)) is { Key: > 0 } found ? found.Key : null;

        /// <summary>Up to when a run is known, and 0 for not at all. Null where only the times tell: an earlier version didn't note the end, or it is older than the runs that are remembered.</summary>
        public long? Until(long run) => TryGetValue(run, out var end) ? end > 0 ? end : null : run > Keys.ElementAtOrDefault(1) ? 0 : null;

        /// <summary>Whether somebody knows more of a run than these.</summary>
        public bool Lacks(KeyValuePair<long, long> run) => Until(run.Key) is { } until && until < Math.Max(run.Key, run.Value);

        /// <summary>Drops runs from the middle. The first tells where a save comes from, and the last ones where two copies have parted.</summary>
        public void Shorten()
        {
            while (Count > Most) Remove(Keys.ElementAt(1));
        }

        public override string ToString() => string.Join(' ', this.Select(static run => Tell(run, " +")));

        /// <summary>Earlier versions ignore the end of a run.</summary>
        public static string Tell(KeyValuePair<long, long> run, string before) => run.Value is 0 or Always ? Text(run.Key) : $"{Text(run.Key)}{before}{Text(run.Value)}";
    }
}
