namespace Gridwise.Rules.KillerSudoku;

/// <summary>Finds the digits that can't be in a cage because of its sum.</summary>
public static class CageSums
{
    private static readonly int[]?[,] four = Compute(4),
        six = Compute(6),
        nine = Compute(9);

    /// <summary>The digits that are in no set of this many different digits with this sum, in ascending order.
    /// Null if there is no such set, or if no digit is ruled out. Cages of one cell are only supported with six digits.</summary>
    public static IReadOnlyList<int>? Impossible(int largestDigit, int cells, int sum)
    {
        var table = largestDigit switch
        {
            4 => four,
            6 => six,
            9 => nine,
            _ => null,
        };
        return table is null || cells < 1 || cells > largestDigit || sum < 1 || sum >= table.GetLength(1) ? null : table[cells, sum];
    }

    private static int[]?[,] Compute(int largestDigit)
    {
        var table = new int[]?[largestDigit + 1, largestDigit * (largestDigit + 1) / 2 + 1];
        for (var cells = largestDigit == 6 ? 1 : 2; cells <= largestDigit; cells++)
        {
            for (var sum = 1; sum < table.GetLength(1); sum++)
            {
                var possible = 0;
                foreach (var set in DigitSets.Of(cells, sum))
                    possible |= set >> largestDigit == 0 ? set : 0;
                int[] impossible = [.. Enumerable.Range(1, largestDigit).Where(digit => (possible >> (digit - 1) & 1) == 0)];
                if (possible != 0 && impossible.Length > 0)
                    table[cells, sum] = impossible;
            }
        }
        return table;
    }
}
