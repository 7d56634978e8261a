using Gridwise.Rules.PictureBlock;

namespace Gridwise.Press.Kinds.PictureBlock;

/// <summary>Finds the blocks from their numbers alone, as a player does: a square that only one number can reach belongs to it, and where all places of a block meet, no other can lie.</summary>
public sealed class BlockProof
{
    private readonly int side;
    private readonly BlockArea[] places;
    private readonly int[] first, count;

    /// <summary>The block that is sure to cover a square, or -1.</summary>
    private readonly int[] owner;

    // For every square, how many blocks can reach it, and one of them.
    private readonly int[] reach, reachedBy;

    public BlockProof(int side, IReadOnlyList<NumberedBlock> blocks)
    {
        this.side = side;
        (first, count) = (new int[blocks.Count], new int[blocks.Count]);
        (owner, reach, reachedBy) = (new int[side * side], new int[side * side], new int[side * side]);
        Array.Fill(owner, -1);
        for (var block = 0; block < blocks.Count; block++) owner[blocks[block].NumberY * side + blocks[block].NumberX] = block;
        places = Places(blocks);
        while (Sweep()) Rounds++;
    }

    /// <summary>How often a player has to go over the whole board.</summary>
    public int Rounds { get; private set; } = 1;

    /// <summary>In how many places a block can lie at the start, on average.</summary>
    public double Choice { get; private set; }

    /// <summary>Blocks with more than one place left. None means that the solution is the only one.</summary>
    public IEnumerable<int> Open => Enumerable.Range(0, count.Length).Where(block => count[block] > 1);

    private BlockArea[] Places(IReadOnlyList<NumberedBlock> blocks)
    {
        var all = new List<BlockArea>(blocks.Count * 32);
        for (var block = 0; block < blocks.Count; block++)
        {
            first[block] = all.Count;
            BlockArea.AddPlaces(all, blocks[block].NumberX, blocks[block].NumberY, blocks[block].Area.Size, side);
            var free = first[block];
            for (var i = free; i < all.Count; i++)
                if (IsFree(block, all[i])) all[free++] = all[i];
            all.RemoveRange(free, all.Count - free);
            count[block] = free - first[block];
        }
        Choice = (double)all.Count / blocks.Count;
        return [.. all];
    }

    private bool IsFree(int block, BlockArea place)
    {
        for (var y = place.Top; y <= place.Bottom; y++)
        {
            for (var cell = y * side + place.Left; cell <= y * side + place.Right; cell++)
                if (owner[cell] >= 0 && owner[cell] != block) return false;
        }
        return true;
    }

    /// <summary>Goes over the whole board once; true when it found something.</summary>
    private bool Sweep()
    {
        Array.Clear(reach);
        for (var block = 0; block < count.Length; block++)
        {
            // Where all places of a block meet, it lies for sure.
            var common = places[first[block]];
            for (var i = first[block]; i < first[block] + count[block]; i++)
            {
                var place = places[i];
                common = new(Math.Max(common.Left, place.Left), Math.Max(common.Top, place.Top), Math.Min(common.Right, place.Right), Math.Min(common.Bottom, place.Bottom));
                for (var y = place.Top; y <= place.Bottom; y++)
                {
                    for (var cell = y * side + place.Left; cell <= y * side + place.Right; cell++)
                    {
                        if (reach[cell] > 0 && reachedBy[cell] == block) continue;
                        reach[cell]++;
                        reachedBy[cell] = block;
                    }
                }
            }
            for (var y = common.Top; y <= common.Bottom; y++)
                for (var cell = y * side + common.Left; cell <= y * side + common.Right; cell++) owner[cell] = block;
        }

        var found = false;
        for (var cell = 0; cell < reach.Length; cell++)
        {
            if (reach[cell] != 1 || owner[cell] == reachedBy[cell]) continue;
            // Nobody else can cover it.
            var block = owner[cell] = reachedBy[cell];
            found |= Keep(block, place => place.Contains(cell % side, cell / side));
        }
        for (var block = 0; block < count.Length; block++)
            if (count[block] > 1) found |= Keep(block, place => IsFree(block, place));
        return found;
    }

    private bool Keep(int block, Func<BlockArea, bool> fits)
    {
        var kept = first[block];
        for (var i = first[block]; i < first[block] + count[block]; i++)
            if (fits(places[i])) places[kept++] = places[i];
        var gone = first[block] + count[block] - kept;
        count[block] -= gone;
        return gone > 0;
    }
}
