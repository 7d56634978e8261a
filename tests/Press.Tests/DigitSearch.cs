namespace Gridwise.Press.Tests;

/// <summary>Solves a Sudoku, Killer Sudoku or Futoshiki by trying every digit, starting with the cell that has the fewest candidates.
/// Shares no code with the press, whose work it checks.</summary>
internal sealed class DigitSearch
{
    private const int Digits = 9;
    private const int MostInCage = 45;

    private static readonly bool[,,] Sums = FindSums();

    private readonly int side;
    private readonly int[] digits;
    private readonly int[] cageOf;
    private readonly int[] cageDigits;
    private readonly int[] cageOpen;
    private readonly int[] cageLeft;
    private readonly int[] rows;
    private readonly int[] columns;
    private readonly int[] blocks;
    private readonly (int Less, int More)[]? signs;
    private readonly List<string> found = [];

    /// <param name="signs">The signs of a Futoshiki, which has no blocks.</param>
    public DigitSearch(int side, string given, IReadOnlyList<(int[] Cells, int Sum)> cages, (int Less, int More)[]? signs = null)
    {
        this.side = side;
        this.signs = signs;
        digits = new int[side * side];
        (rows, columns, blocks) = (new int[side], new int[side], new int[side]);
        cageOf = [.. Enumerable.Repeat(-1, side * side)];
        cageDigits = new int[cages.Count];
        cageOpen = [.. cages.Select(cage => cage.Cells.Length)];
        cageLeft = [.. cages.Select(cage => cage.Sum)];
        for (var cage = 0; cage < cages.Count; cage++)
        {
            foreach (var cell in cages[cage].Cells)
                cageOf[cell] = cage;
        }
        for (var cell = 0; cell < given.Length; cell++)
        {
            if (given[cell] != '.')
                Put(cell, given[cell] - '0');
        }
    }

    /// <summary>Returns at most two solutions.</summary>
    public List<string> Solutions()
    {
        Search();
        return found;
    }

    private void Search()
    {
        int tightest = -1;
        int choices = 0;
        int fewest = int.MaxValue;
        // The digits that have a place in each row, column and block, and those that have several.
        int[] places = new int[3 * side];
        int[] several = new int[3 * side];
        int[] free = new int[digits.Length];
        for (var cell = 0; cell < digits.Length; cell++)
        {
            free[cell] = digits[cell] == 0 ? Free(cell) : 1 << digits[cell];
            foreach (var house in Houses(cell))
            {
                several[house] |= places[house] & free[cell];
                places[house] |= free[cell];
            }
        }
        if (places.Any(place => int.PopCount(place) < side))
            return;
        for (var cell = 0; cell < digits.Length; cell++)
        {
            if (digits[cell] != 0)
                continue;
            foreach (var house in Houses(cell))
                if ((free[cell] & ~several[house]) is > 0 and var only)
                    free[cell] = only;
            var count = int.PopCount(free[cell]);
            if (count < fewest)
                (tightest, choices, fewest) = (cell, free[cell], count);
        }
        if (tightest < 0)
        {
            found.Add(string.Concat(digits));
            return;
        }
        for (var digit = 1; digit <= side && found.Count < 2; digit++)
        {
            if ((choices >> digit & 1) == 0)
                continue;
            Put(tightest, digit);
            Search();
            Take(tightest);
        }
    }

    private int[] Houses(int cell) => [cell / side, side + cell % side, 2 * side + Block(cell)];

    private int Free(int cell)
    {
        var cage = cageOf[cell];
        var used = rows[cell / side] | columns[cell % side] | blocks[Block(cell)] | (cage < 0 ? 0 : cageDigits[cage]);
        var free = 0;
        for (var digit = 1; digit <= side; digit++)
        {
            if (
                (used >> digit & 1) == 0
                && Obeys(cell, digit)
                && (cage < 0 || CanReach(cageLeft[cage] - digit, cageOpen[cage] - 1, cageDigits[cage] | 1 << digit))
            )
                free |= 1 << digit;
        }
        return free;
    }

    private bool Obeys(int cell, int digit)
    {
        foreach (var (less, more) in signs ?? [])
        {
            if (less == cell && digit >= (digits[more] == 0 ? side : digits[more]))
                return false;
            if (more == cell && digit <= (digits[less] == 0 ? 1 : digits[less]))
                return false;
        }
        return true;
    }

    /// <summary>Finds out for each sum, number of cells and set of used digits whether different unused digits make up the sum.</summary>
    private static bool[,,] FindSums()
    {
        var sums = new bool[Digits + 1, MostInCage + 1, 1 << Digits];
        for (var chosen = 0; chosen < 1 << Digits; chosen++)
        {
            var sum = Enumerable.Range(1, Digits).Where(digit => (chosen >> digit - 1 & 1) != 0).Sum();
            for (var used = 0; used < 1 << Digits; used++)
                if ((used & chosen) == 0)
                    sums[int.PopCount(chosen), sum, used] = true;
        }
        return sums;
    }

    private bool CanReach(int sum, int cells, int used) => sum is >= 0 and <= MostInCage && Sums[cells, sum, (used >> 1 | -1 << side) & (1 << Digits) - 1];

    private void Put(int cell, int digit)
    {
        digits[cell] = digit;
        Count(cell, digit, 1);
    }

    private void Take(int cell)
    {
        Count(cell, digits[cell], -1);
        digits[cell] = 0;
    }

    private void Count(int cell, int digit, int way)
    {
        rows[cell / side] ^= 1 << digit;
        columns[cell % side] ^= 1 << digit;
        blocks[Block(cell)] ^= 1 << digit;
        if (cageOf[cell] is not (>= 0 and var cage))
            return;
        cageDigits[cage] ^= 1 << digit;
        cageOpen[cage] -= way;
        cageLeft[cage] -= way * digit;
    }

    private int Block(int cell)
    {
        if (signs is not null)
            return cell / side;
        var (width, height) = side switch
        {
            4 => (2, 2),
            6 => (3, 2),
            _ => (3, 3),
        };
        return cell / side / height * height + cell % side / width;
    }
}
