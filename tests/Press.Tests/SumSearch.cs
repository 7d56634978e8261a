/*
 * Searches for digit sums by backtracking. Search picks the open cell with the fewest fitting
 * digits, and Put places each digit and takes it back after the recursive call. The fields are
 * shared by all levels of the search, so each Put must be undone before the next digit is tried.
 */
namespace Gridwise.Press.Tests;

/// <summary>Solves a Kakuro by trying every digit, starting with the cell that has the fewest candidates.
/// Shares no code with the press, whose work it checks.</summary>
internal sealed class SumSearch(int places, int[][] runs, int[] sums)
{
    private readonly int[] digits = new int[places];
    /// <summary>
    /// Bit d is set while digit d stands in the run.
    /// </summary>
    private readonly int[] used = new int[runs.Length];
    /// <summary>
    /// A copy, because Put changes the remaining sums.
    /// </summary>
    private readonly int[] left = [.. sums];
    private readonly int[] open = [.. runs.Select(run => run.Length)];
    private readonly int[][] runsOf =
    [
        .. Enumerable.Range(0, places).Select(cell => Enumerable.Range(0, runs.Length).Where(run => runs[run].Contains(cell)).ToArray()),
    ];
    private readonly List<string> found = [];

    /// <summary>Returns at most two solutions.</summary>
    public List<string> Solutions()
    {
        Search();
        return found;
    }

    private void Search()
    {
        int tightest = -1;
        int fewest = int.MaxValue;
        for (var cell = 0; cell < places; cell++)
        {
            if (runsOf[cell].Length == 0 || digits[cell] > 0)
                continue;
            var choices = Enumerable.Range(1, 9).Count(digit => Fits(cell, digit));
            if (choices < fewest)
                (tightest, fewest) = (cell, choices);
        }
        // No check of the sums is needed here, because Fits lets the last cell of a run take only
        // the digit that completes it.
        if (tightest < 0)
        {
            found.Add(string.Concat(digits.Select(digit => digit == 0 ? "." : $"{digit}")));
            return;
        }
        for (var digit = 1; digit <= 9 && found.Count < 2; digit++)
        {
            if (!Fits(tightest, digit))
                continue;
            Put(tightest, digit, 1);
            Search();
            Put(tightest, digit, -1);
        }
    }

    /// <summary>
    /// The exclusive or sets the bit on the way in and clears it on the way out, so the digit must
    /// not be in the run before it is placed.
    /// </summary>
    private void Put(int cell, int digit, int way)
    {
        digits[cell] = way > 0 ? digit : 0;
        foreach (var run in runsOf[cell])
        {
            used[run] ^= 1 << digit;
            left[run] -= way * digit;
            open[run] -= way;
        }
    }

    private bool Fits(int cell, int digit) =>
        Array.TrueForAll(runsOf[cell], run => (used[run] >> digit & 1) == 0 && CanReach(left[run] - digit, open[run] - 1, used[run] | 1 << digit, 1));

    /// <summary>
    /// Digits are tried in ascending order, so each set is tried once. For a sum of 2 in one cell
    /// with 2 already used, nothing fits.
    /// </summary>
    private static bool CanReach(int sum, int cells, int used, int from)
    {
        if (cells == 0)
            return sum == 0;
        for (var digit = from; digit <= 9 && digit <= sum; digit++)
            if ((used >> digit & 1) == 0 && CanReach(sum - digit, cells - 1, used, digit + 1))
                return true;
        return false;
    }
}
