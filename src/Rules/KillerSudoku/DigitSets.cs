/*
 * Sorts all 512 subsets of the digits 1 to 9 into a flat table once, so that a lookup is a single
 * index calculation.
 */
namespace Gridwise.Rules.KillerSudoku;

/// <summary>All sets of different digits by their size and sum. Each set is stored as bits.</summary>
internal static class DigitSets
{
    private const int MostDigits = 9;
    private const int LargestSum = 45;

    private static readonly ushort[][] sets = Compute();

    /// <summary>
    /// Returns the table's own array, so callers must not change it.
    /// </summary>
    public static ushort[] Of(int count, int sum) => sum is >= 0 and <= LargestSum ? sets[count * (LargestSum + 1) + sum] : [];

    private static ushort[][] Compute()
    {
        var lists = new List<ushort>[(MostDigits + 1) * (LargestSum + 1)];
        for (var i = 0; i < lists.Length; i++)
            lists[i] = [];
        for (var set = 0; set < 1 << MostDigits; set++)
        {
            var sum = 0;
            for (var digits = set; digits != 0; digits &= digits - 1)
                sum += int.TrailingZeroCount(digits) + 1;
            // The set {1,2,6} has three digits and sum 9, so it goes to 3 * 46 + 9 = 147.
            lists[int.PopCount(set) * (LargestSum + 1) + sum].Add((ushort)set);
        }
        return Array.ConvertAll(lists, list => list.ToArray());
    }
}
