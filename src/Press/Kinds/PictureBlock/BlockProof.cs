using System.Runtime.InteropServices;
using Gridwise.Rules.PictureBlock;

namespace Gridwise.Press.Kinds.PictureBlock;

/// <summary>Solves a board from its numbers as a player would: a cell that only one number can reach belongs to that block,
/// and the cells that all possible places of a block share can't belong to another.</summary>
public sealed class BlockProof
{
    private readonly int side;

    // The possible places of all blocks. Each block has its own section of the list.
    private readonly List<BlockArea> places;
    private readonly int[] first;
    private readonly int[] count;

    // The cells that each block can reach, and those that it certainly covers: one bit mask for each row.
    private readonly int[] reach;
    private readonly int[] sure;

    public BlockProof(int side, IReadOnlyList<NumberedBlock> blocks)
    {
        this.side = side;
        places = new(blocks.Count * 32);
        (first, count) = (new int[blocks.Count], new int[blocks.Count]);
        (reach, sure) = (new int[blocks.Count * side], new int[blocks.Count * side]);
        Span<int> taken = stackalloc int[side];
        for (var block = 0; block < count.Length; block++)
        {
            var number = blocks[block];
            taken[number.NumberY] |= Rows(sure, block)[number.NumberY] = 1 << number.NumberX;
        }
        for (var block = 0; block < count.Length; block++)
        {
            first[block] = places.Count;
            BlockArea.AddPlaces(places, blocks[block].NumberX, blocks[block].NumberY, blocks[block].Area.Size, side);
            count[block] = places.Count - first[block];
            Keep(block, taken);
            CollectionsMarshal.SetCount(places, first[block] + count[block]);
            Look(block);
        }
        Choice = (double)places.Count / blocks.Count;
        while (Sweep())
            Rounds++;
    }

    /// <summary>How often a player has to go over the whole board.</summary>
    public int Rounds { get; private set; } = 1;

    /// <summary>The average number of possible places of a block at the start.</summary>
    public double Choice { get; }

    /// <summary>Blocks with more than one possible place left. If there are none, the solution is unique.</summary>
    public IEnumerable<int> Open => Enumerable.Range(0, count.Length).Where(block => count[block] > 1);

    /// <summary>Goes over the whole board once; true if it has found something.</summary>
    private bool Sweep()
    {
        Span<int> reached = stackalloc int[side];
        Span<int> shared = stackalloc int[side];
        Span<int> taken = stackalloc int[side];
        for (var block = 0; block < count.Length; block++)
        {
            var own = Rows(reach, block);
            for (var y = 0; y < own.Length; y++)
            {
                shared[y] |= reached[y] & own[y];
                reached[y] |= own[y];
            }
        }
        for (var block = 0; block < count.Length; block++)
        {
            Span<int> own = Rows(reach, block);
            Span<int> covered = Rows(sure, block);
            for (var y = 0; y < own.Length; y++)
                taken[y] |= covered[y] |= own[y] & ~shared[y];
        }
        var found = false;
        for (var block = 0; block < count.Length; block++)
        {
            if (count[block] == 1 || !Keep(block, taken))
                continue;
            Look(block);
            found = true;
        }
        return found;
    }

    /// <summary>Updates the cells that a block can reach. Those that all of its places share are certain.</summary>
    private void Look(int block)
    {
        Span<int> own = Rows(reach, block);
        Span<int> covered = Rows(sure, block);
        own.Clear();
        var common = new BlockArea(0, 0, side - 1, side - 1);
        foreach (var place in Places(block))
        {
            common = new(
                Math.Max(common.Left, place.Left),
                Math.Max(common.Top, place.Top),
                Math.Min(common.Right, place.Right),
                Math.Min(common.Bottom, place.Bottom)
            );
            for (var y = place.Top; y <= place.Bottom; y++)
                own[y] |= Columns(place);
        }
        for (var y = common.Top; y <= common.Bottom; y++)
            covered[y] |= Columns(common);
    }

    /// <summary>Keeps the places that contain all cells certain for this block, and none taken by others; true if any were removed.</summary>
    private bool Keep(int block, ReadOnlySpan<int> taken)
    {
        var before = Places(block);
        var covered = Rows(sure, block);
        var (top, bottom, kept) = (covered.IndexOfAnyExcept(0), covered.LastIndexOfAnyExcept(0), 0);
        foreach (var place in before)
            if (place.Top <= top && place.Bottom >= bottom && Fits(place, taken, covered))
                before[kept++] = place;
        count[block] = kept;
        return kept < before.Length;
    }

    private static bool Fits(BlockArea place, ReadOnlySpan<int> taken, ReadOnlySpan<int> covered)
    {
        for (var y = place.Top; y <= place.Bottom; y++)
            if ((taken[y] & Columns(place)) != covered[y])
                return false;
        return true;
    }

    private Span<BlockArea> Places(int block) => CollectionsMarshal.AsSpan(places).Slice(first[block], count[block]);

    private Span<int> Rows(int[] ofBlocks, int block) => ofBlocks.AsSpan(block * side, side);

    private static int Columns(BlockArea place) => (2 << place.Right) - (1 << place.Left);
}
