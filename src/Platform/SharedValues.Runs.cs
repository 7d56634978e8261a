namespace Gridwise.Platform;

/// <summary>Which runs of the game the values come from. Two copies of a data folder write under one name until they meet, and then a time alone doesn't tell what of them is known.</summary>
public sealed partial class SharedValues
{
    /// <summary>Among the values: when the save began, and the last runs of the game that shared it. A copy of the data folder has the first of them in common with it, and then its own.</summary>
    private const string RunsKey = "runs";

    /// <summary>Before the name of another computer, among the values: the runs of it whose values are in this one's.</summary>
    private const string HeardPrefix = "runs.";

    private const int KeptRuns = 50;

    private readonly SortedSet<long> runs = [];

    /// <summary>The runs of each other computer that have gone into these values.</summary>
    private readonly Dictionary<string, SortedSet<long>> heard = [];

    private void Hear(string name, IEnumerable<long> told)
    {
        var all = heard.TryGetValue(name, out var known) ? known : heard[name] = [];
        all.UnionWith(told);
        Shorten(all);
    }

    /// <summary>The runs of a computer that are known here, its own name's too; null where nobody has told of them.</summary>
    private SortedSet<long>? RunsOf(string computer) => computer == Name ? runs : heard.GetValueOrDefault(computer);

    /// <summary>When the first run began that is told of, and isn't known. What was written later under the same name may be somebody else's.</summary>
    private static long FirstUnknown(SortedSet<long>? told, SortedSet<long>? known)
    {
        if (told is null || known is null) return long.MaxValue;
        var oldest = known.ElementAtOrDefault(1);
        return told.Where(run => run > oldest && !known.Contains(run)).FirstOrDefault(long.MaxValue);
    }

    /// <summary>The first one tells where a save comes from, and the last ones where two have parted.</summary>
    private static void Shorten(SortedSet<long> runs)
    {
        while (runs.Count > KeptRuns) runs.Remove(runs.ElementAt(1));
    }

    private static string BookOf(string computer, long run) => $"{HeardPrefix}{computer}.{Text(run)}";

    private static string Text(IEnumerable<long> runs) => string.Join(' ', runs.Select(Text));

    private static SortedSet<long> Runs(string? text) => [.. (text ?? "").Split(' ').Select(Time).Where(static run => run > 0)];
}
