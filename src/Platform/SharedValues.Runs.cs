namespace Gridwise.Platform;

/// <summary>Which runs of the game the values come from. Two copies of a data folder write under one name until they meet, and then a time alone doesn't tell what of them is known.</summary>
public sealed partial class SharedValues
{
    /// <summary>Among the values: when the save began, and the last runs of the game that shared it. A copy of the data folder has the first of them in common with it, and then its own.</summary>
    private const string RunsKey = "runs";

    /// <summary>Before the name of another computer, among the values: the runs of it whose values are in this one's.</summary>
    private const string HeardPrefix = "runs.";

    private const int KeptRuns = 50;

    /// <summary>When each run under this computer's name began, and up to when it had saved.</summary>
    private readonly SortedDictionary<long, long> runs = [];

    /// <summary>The same of each other computer, as far as it has gone into these values.</summary>
    private readonly Dictionary<string, SortedDictionary<long, long>> heard = [];

    private void Hear(string name, IEnumerable<KeyValuePair<long, long>> told)
    {
        var all = heard.TryGetValue(name, out var known) ? known : heard[name] = [];
        foreach (var (run, end) in told) all[run] = Math.Max(all.GetValueOrDefault(run), end);
        Shorten(all);
    }

    /// <summary>The runs of a computer that are known here, its own name's too; null where nobody has told of them.</summary>
    private SortedDictionary<long, long>? RunsOf(string computer) => computer == Name ? runs : heard.GetValueOrDefault(computer);

    /// <summary>Whether a moment lies in a run that one side tells of, and the other doesn't know, or not so far. What was written then under the same name is somebody else's.</summary>
    private static bool Lacks(SortedDictionary<long, long>? known, SortedDictionary<long, long>? told, long moment) =>
        known is not null && told is not null && told.LastOrDefault(run => run.Key <= moment && (moment <= run.Value || run.Value == 0)) is { Key: > 0 } run && KnownUntil(known, run.Key) < moment;

    /// <summary>Up to when one side knows all that the other tells of.</summary>
    private static long HasUntil(SortedDictionary<long, long>? known, SortedDictionary<long, long>? told) =>
        known is null || told is null ? long.MaxValue : told.Where(run => KnownUntil(known, run.Key) < Math.Max(run.Key, run.Value)).Select(run => Math.Max(run.Key, KnownUntil(known, run.Key))).FirstOrDefault(long.MaxValue);

    /// <summary>Of what is older than the runs that are remembered, and where an earlier version didn't tell, the times alone decide.</summary>
    private static long KnownUntil(SortedDictionary<long, long> known, long run) =>
        known.TryGetValue(run, out var end) ? end == 0 ? long.MaxValue : end : run <= known.Keys.ElementAtOrDefault(1) ? long.MaxValue : 0;

    /// <summary>The first one tells where a save comes from, and the last ones where two have parted.</summary>
    private static void Shorten(SortedDictionary<long, long> runs)
    {
        while (runs.Count > KeptRuns) runs.Remove(runs.ElementAt(1).Key);
    }

    private static string BookOf(string computer, KeyValuePair<long, long> run) => $"{HeardPrefix}{computer}.{Text(run, "+")}";

    private static string Text(IEnumerable<KeyValuePair<long, long>> runs) => string.Join(' ', runs.Select(static run => Text(run, " +")));

    /// <summary>Earlier versions only read when a run began.</summary>
    private static string Text(KeyValuePair<long, long> run, string until) => run.Value is 0 or long.MaxValue ? Text(run.Key) : $"{Text(run.Key)}{until}{Text(run.Value)}";

    /// <param name="end">Up to when the last one had saved.</param>
    private static SortedDictionary<long, long> Runs(string? text, long end = 0)
    {
        var (runs, last) = (new SortedDictionary<long, long>(), 0L);
        foreach (var word in (text ?? "").Split(' '))
            if (word.StartsWith('+')) runs[last] = Time(word[1..]);
            else if (Time(word) is > 0 and var run) runs[last = run] = 0;
        if (last > 0 && runs[last] == 0) runs[last] = end;
        return runs;
    }
}
