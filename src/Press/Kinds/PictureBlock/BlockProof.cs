using System.Runtime.InteropServices;
using Gridwise.Rules.PictureBlock;

namespace Gridwise.Press.Kinds.PictureBlock;

/// <summary>Finds the blocks from their numbers alone, as a player does: a square that only one number can reach belongs to it, and where all places of a block meet, no other can lie.</summary>
public sealed class BlockProof
{
    private readonly int side;

    // Each block has its part of these.
    private readonly List<BlockArea> places;
    private readonly int[] first, count;

    // The squares a block can reach and those it is sure to cover, as bits of a number for each row of the board.
    private readonly int[] reach, sure;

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
        while (Sweep()) Rounds++;
    }

    /// <summary>How often a player has to go over the whole board.</summary>
    public int Rounds { get; private set; } = 1;

    /// <summary>In how many places a block can lie at the start, on average.</summary>
    public double Choice { get; }

    /// <summary>Blocks with more than one place left. None means that the solution is the only one.</summary>
    public IEnumerable<int> Open => Enumerable.Range(0, count.Length).Where(block => count[block] > 1);

    /// <summary>Goes over the whole board once; true when it found something.</summary>
    private bool Sweep()
    {
        Span<int> reached = stackalloc int[side], shared = stackalloc int[side], taken = stackalloc int[side];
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
            Span<int> own = Rows(reach, block), covered = Rows(sure, block);
            for (var y = 0; y < own.Length; y++) taken[y] |= covered[y] |= own[y] & ~shared[y];
        }
        var found = false;
        for (var block = 0; block < count.Length; block++)
        {
            if (count[block] == 1 || !Keep(block, taken)) continue;
            Look(block);
            found = true;
        }
        return found;
    }

    /// <summary>Notes what a block reaches from its places. Where they all meet, it lies for sure.</summary>
    private void Look(int block)
    {
        Span<int> own = Rows(reach, block), covered = Rows(sure, block);
        own.Clear();
        var common = new BlockArea(0, 0, side - 1, side - 1);
        foreach (var place in Places(block))
        {
            common = new(Math.Max(common.Left, place.Left), Math.Max(common.Top, place.Top), Math.Min(common.Right, place.Right), Math.Min(common.Bottom, place.Bottom));
            for (var y = place.Top; y <= place.Bottom; y++) own[y] |= Columns(place);
        }
        for (var y = common.Top; y <= common.Bottom; y++) covered[y] |= Columns(common);
    }

    /// <summary>Keeps the places that hold all squares a block is sure to cover, and none of the others that are taken; true when any had to go.</summary>
    private bool Keep(int block, ReadOnlySpan<int> taken)
    {
        var before = Places(block);
        var covered = Rows(sure, block);
        var (top, bottom, kept) = (covered.IndexOfAnyExcept(0), covered.LastIndexOfAnyExcept(0), 0);
        foreach (var place in before)
            if (place.Top <= top && place.Bottom >= bottom && Fits(place, taken, covered)) before[kept++] = place;
        count[block] = kept;
        return kept < before.Length;
    }

    private static bool Fits(BlockArea place, ReadOnlySpan<int> taken, ReadOnlySpan<int> covered)
    {
        for (var y = place.Top; y <= place.Bottom; y++)
            if ((taken[y] & Columns(place)) != covered[y]) return false;
        return true;
    }

    private Span<BlockArea> Places(int block) => CollectionsMarshal.AsSpan(places).Slice(first[block], count[block]);

    private Span<int> Rows(int[] ofBlocks, int block) => ofBlocks.AsSpan(block * side, side);

    private static int Columns(BlockArea place) => (2 << place.Right) - (1 << place.Left);
}
