namespace Gridwise.Press.Tests;

/// <summary>Solves a Sudoku, Killer Sudoku or Futoshiki by trying every digit, starting with the cell that has the fewest candidates. Shares no code with the press, whose work it checks.</summary>
internal sealed class DigitSearch
{
    private readonly int side;
    private readonly int[] digits, cageOf, cageDigits, cageOpen, cageLeft;
    private readonly int[] rows, columns, blocks;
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
            foreach (var cell in cages[cage].Cells) cageOf[cell] = cage;
        }
        for (var cell = 0; cell < given.Length; cell++)
        {
            if (given[cell] != '.') Put(cell, given[cell] - '0');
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
        int tightest = -1, choices = 0, fewest = int.MaxValue;
        var places = new int[3 * side];
        for (var cell = 0; cell < digits.Length; cell++)
        {
            var free = digits[cell] == 0 ? Free(cell) : 1 << digits[cell];
            places[cell / side] |= free;
            places[side + cell % side] |= free;
            places[2 * side + Block(cell)] |= free;
            var count = int.PopCount(free);
            if (digits[cell] == 0 && count < fewest) (tightest, choices, fewest) = (cell, free, count);
        }
        if (places.Any(place => int.PopCount(place) < side)) return;
        if (tightest < 0)
        {
            found.Add(string.Concat(digits));
            return;
        }
        for (var digit = 1; digit <= side && found.Count < 2; digit++)
        {
            if ((choices >> digit & 1) == 0) continue;
            Put(tightest, digit);
            Search();
            Take(tightest);
        }
    }

    private int Free(int cell)
    {
        var cage = cageOf[cell];
        var used = rows[cell / side] | columns[cell % side] | blocks[Block(cell)] | (cage < 0 ? 0 : cageDigits[cage]);
        var free = 0;
        for (var digit = 1; digit <= side; digit++)
        {
            if ((used >> digit & 1) == 0 && Obeys(cell, digit) && (cage < 0 || CanReach(cageLeft[cage] - digit, cageOpen[cage] - 1, cageDigits[cage] | 1 << digit, 1))) free |= 1 << digit;
        }
        return free;
    }

    private bool Obeys(int cell, int digit)
    {
        foreach (var (less, more) in signs ?? [])
        {
            if (less == cell && digit >= (digits[more] == 0 ? side : digits[more])) return false;
            if (more == cell && digit <= (digits[less] == 0 ? 1 : digits[less])) return false;
        }
        return true;
    }

    private bool CanReach(int sum, int cells, int used, int from)
    {
        if (cells == 0) return sum == 0;
        for (var digit = from; digit <= side && digit <= sum; digit++)
        {
            if ((used >> digit & 1) == 0 && CanReach(sum - digit, cells - 1, used, digit + 1)) return true;
        }
        return false;
    }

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
        if (cageOf[cell] is not (>= 0 and var cage)) return;
        cageDigits[cage] ^= 1 << digit;
        cageOpen[cage] -= way;
        cageLeft[cage] -= way * digit;
    }

    private int Block(int cell)
    {
        if (signs is not null) return cell / side;
        var (width, height) = side switch { 4 => (2, 2), 6 => (3, 2), _ => (3, 3) };
        return cell / side / height * height + cell % side / width;
    }
}
