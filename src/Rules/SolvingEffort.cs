namespace Gridwise.Rules;

/// <summary>Estimates how long a good solver takes, as the number of places to look at.
/// He looks around until he finds something useful, so the fewer useful places there are, the longer it takes.</summary>
public static class SolvingEffort
{
    private const int Most = 512;

    /// <summary>For each number of useful places, the average share of the useless ones that he looks at before he has found them all.</summary>
    private static readonly double[] between = Between();

    /// <summary>The number of looks until everything useful has been found.</summary>
    /// <param name="open">How many places there are to look at.</param>
    public static double ToFind(int telling, int open) => telling + Math.Max(0, open - telling) * between[Math.Min(telling, Most)];

    private static double[] Between()
    {
        var looks = new double[Most + 1];
        for (var telling = 1; telling <= Most; telling++)
            looks[telling] = looks[telling - 1] + 1.0 / (telling + 1);
        return looks;
    }
}
