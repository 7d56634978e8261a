namespace Gridwise.Rules;

/// <summary>How much a good solver looks at. At each moment he looks about until he sees something that tells more, so the fewer ways lead on, the longer it takes: that is what makes a board hard.</summary>
public static class Looks
{
    private const int Most = 512;

    /// <summary>How many of those that tell nothing he looks at for each one, until he has found so many others.</summary>
    private static readonly double[] between = Between();

    /// <summary>The looks it takes to find all that tell something now, one after the other.</summary>
    /// <param name="open">How many there are to look at.</param>
    public static double ToFind(int telling, int open) => telling + Math.Max(0, open - telling) * between[Math.Min(telling, Most)];

    private static double[] Between()
    {
        var looks = new double[Most + 1];
        for (var telling = 1; telling <= Most; telling++) looks[telling] = looks[telling - 1] + 1.0 / (telling + 1);
        return looks;
    }
}
