namespace Gridwise.Rules.KillerSudoku;

/// <summary>The cages of a Killer Sudoku at one difficulty. Stored as the number of cages, the id and sum of each, and the cage id of every cell.</summary>
public sealed class CageLayout
{
    private CageLayout(IReadOnlyList<Cage> cages, byte[] cageIds)
    {
        Cages = cages;
        CageIds = cageIds;
    }

    /// <summary>The cages in stored order.</summary>
    public IReadOnlyList<Cage> Cages { get; }

    /// <summary>The cage id of every cell, row by row.</summary>
    public IReadOnlyList<byte> CageIds { get; }

    /// <summary>Reads a stored layout. False if its length is wrong, an id occurs twice, or a cell belongs to no cage.</summary>
    public static bool TryRead(ReadOnlySpan<byte> stored, int side, out CageLayout layout)
    {
        layout = new([], []);
        if (stored.IsEmpty || stored.Length != 1 + 2 * stored[0] + side * side)
            return false;

        var ids = stored[(1 + 2 * stored[0])..].ToArray();
        var cages = new Cage[stored[0]];
        var known = new HashSet<byte>();
        for (var i = 0; i < cages.Length; i++)
        {
            var id = stored[1 + 2 * i];
            if (!known.Add(id))
                return false;
            cages[i] = new(id, stored[2 + 2 * i], [.. Enumerable.Range(0, ids.Length).Where(cell => ids[cell] == id)]);
        }
        if (!ids.All(known.Contains))
            return false;
        layout = new(cages, ids);
        return true;
    }

    /// <summary>Converts cages that cover the whole grid to the stored format. They are numbered from 1, in the order of their first cells.</summary>
    /// <param name="cageOf">For each cell, any number that only the cells of its cage have.</param>
    /// <param name="solution">The digits from which the sums are calculated.</param>
    public static byte[] Write(ReadOnlySpan<byte> cageOf, ReadOnlySpan<byte> solution)
    {
        var ids = new Dictionary<byte, byte>();
        foreach (var cage in cageOf)
            ids.TryAdd(cage, (byte)(ids.Count + 1));

        var stored = new byte[1 + 2 * ids.Count + cageOf.Length];
        stored[0] = (byte)ids.Count;
        for (var cell = 0; cell < cageOf.Length; cell++)
        {
            var id = ids[cageOf[cell]];
            stored[2 * id - 1] = id;
            stored[2 * id] += solution[cell];
            stored[1 + 2 * ids.Count + cell] = id;
        }
        return stored;
    }
}
