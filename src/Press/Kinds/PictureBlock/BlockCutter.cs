using System.Runtime.InteropServices;
using Gridwise.Rules;
using Gridwise.Rules.PictureBlock;

namespace Gridwise.Press.Kinds.PictureBlock;

/// <summary>Divides a picture into rectangles of one color, and changes them until their numbers have a unique solution.</summary>
public sealed class BlockCutter(byte[,] picture, int largest, SeededRandom random)
{
    /// <summary>How often a block's number is moved before the block is split.</summary>
    private const int Patience = 3;

    /// <summary>Blocks up to this size are almost obvious.</summary>
    private const int Small = 2;

    /// <summary>How often small areas are combined with their neighbours and divided again, per cell along a side.</summary>
    private const int JoinsPerSide = 3;

    private readonly int side = picture.GetLength(0);
    private readonly List<BlockArea> areas = [];

    /// <summary>The share of small blocks when the picture is divided.</summary>
    public double SmallShare()
    {
        Join();
        Join();
        return (double)areas.Count(static area => area.Size <= Small) / areas.Count;
    }

    /// <summary>Divides the picture. Each further call gives no more small blocks than the one before.</summary>
    public (List<NumberedBlock> Blocks, BlockProof Proof) Cut()
    {
        Join();
        var blocks = areas.ConvertAll(area => Number(area));
        for (var tries = 1; ; tries++)
        {
            var proof = new BlockProof(side, blocks);
            var open = proof.Open.ToArray();
            if (open.Length == 0)
                return (blocks, proof);
            if (tries % Patience == 0)
                Halve(blocks, open[random.Next(open.Length)]);
            else
                foreach (var block in open)
                    blocks[block] = Number(blocks[block].Area);
        }
    }

    private NumberedBlock Number(BlockArea area) =>
        new(area, area.Left + random.Next(area.Width), area.Top + random.Next(area.Height), picture[area.Top, area.Left]);

    /// <summary>Combines small areas with their neighbours and divides them again, if that leaves fewer small ones.</summary>
    private void Join()
    {
        if (areas.Count == 0)
            Fill(areas, new bool[side, side], new(0, 0, side - 1, side - 1));
        var taken = new bool[side, side];
        MemoryMarshal.CreateSpan(ref taken[0, 0], taken.Length).Fill(true);
        var (around, cut) = (new List<BlockArea>(), new List<BlockArea>());
        for (var tries = JoinsPerSide * side; tries > 0; tries--)
        {
            var small = areas[random.Next(areas.Count)];
            if (small.Size > Small)
                continue;
            var box = FindAround(small, around);
            if (around.Count == 1)
                continue;
            foreach (var area in around)
                Take(taken, area, false);
            cut.Clear();
            Fill(cut, taken, box);
            if (Cost(cut) > Cost(around) || cut.Count == around.Count && cut.TrueForAll(around.Contains))
                continue;
            areas.RemoveAll(around.Contains);
            areas.AddRange(cut);
        }

        // Small blocks are the most obvious ones, so they cost the most.
        static int Cost(List<BlockArea> areas)
        {
            var cost = 0;
            foreach (var area in areas)
                cost += area.Size switch
                {
                    1 => 5,
                    2 => 3,
                    3 => 1,
                    _ => 0,
                };
            return cost;
        }
    }

    /// <summary>Finds an area and its neighbours of the same colour. Returns the smallest box around them.</summary>
    private BlockArea FindAround(BlockArea small, List<BlockArea> around)
    {
        around.Clear();
        var box = small;
        foreach (var area in areas)
        {
            if (area != small && (picture[area.Top, area.Left] != picture[small.Top, small.Left] || !Touch(area, small)))
                continue;
            around.Add(area);
            box = new(Math.Min(box.Left, area.Left), Math.Min(box.Top, area.Top), Math.Max(box.Right, area.Right), Math.Max(box.Bottom, area.Bottom));
        }
        return box;

        static bool Touch(BlockArea one, BlockArea other) =>
            one.Left <= other.Right + 1
            && other.Left <= one.Right + 1
            && one.Top <= other.Bottom + 1
            && other.Top <= one.Bottom + 1
            && (one.Left <= other.Right && other.Left <= one.Right || one.Top <= other.Bottom && other.Top <= one.Bottom);
    }

    /// <summary>Covers the remaining cells with blocks, starting at the top left.
    /// It prefers large ones, and avoids leaving single cells next to them.</summary>
    private void Fill(List<BlockArea> into, bool[,] taken, BlockArea box)
    {
        for (var y = box.Top; y <= box.Bottom; y++)
        {
            for (var x = box.Left; x <= box.Right; x++)
            {
                if (taken[y, x])
                    continue;
                var area = Choose(taken, x, y);
                Take(taken, area, true);
                into.Add(area);
            }
        }
    }

    private static void Take(bool[,] taken, BlockArea area, bool isTaken)
    {
        for (var row = area.Top; row <= area.Bottom; row++)
        for (var column = area.Left; column <= area.Right; column++)
            taken[row, column] = isTaken;
    }

    private BlockArea Choose(bool[,] taken, int x, int y)
    {
        var best = (Area: BlockArea.Of(x, y), Score: double.MinValue);
        var width = side - x;
        for (var bottom = y; bottom < side && bottom - y < largest; bottom++)
        {
            // A lower row can't be wider than the rows above it.
            var free = 0;
            while (free < width && free < largest && IsAlike(taken, x, y, x + free, bottom))
                free++;
            if (free == 0)
                break;
            width = free;
            for (var right = x; right < x + width; right++)
            {
                var area = new BlockArea(x, y, right, bottom);
                if (area.Size > largest)
                    break;
                var score = Math.Min(area.Size, largest * 0.75) + random.NextDouble() * largest * 0.5 - largest * 0.4 * Leftovers(taken, area);
                if (score > best.Score)
                    best = (area, score);
            }
        }
        return best.Area;
    }

    /// <summary>How many cells to the right of an area and below it would be left on their own.</summary>
    private int Leftovers(bool[,] taken, BlockArea area)
    {
        var alone = 0;
        for (var y = area.Top; y <= area.Bottom; y++)
            alone += CountIfAlone(area.Right + 1, y);
        for (var x = area.Left; x <= area.Right; x++)
            alone += CountIfAlone(x, area.Bottom + 1);
        if (area.Size == 1)
            alone++;
        return alone;

        int CountIfAlone(int x, int y)
        {
            if (x >= side || y >= side || !IsAlike(taken, area.Left, area.Top, x, y))
                return 0;
            return Open(x - 1, y) || Open(x + 1, y) || Open(x, y - 1) || Open(x, y + 1) ? 0 : 1;
        }

        bool Open(int x, int y) => x >= 0 && y >= 0 && x < side && y < side && !area.Contains(x, y) && IsAlike(taken, area.Left, area.Top, x, y);
    }

    private bool IsAlike(bool[,] taken, int x, int y, int otherX, int otherY) => !taken[otherY, otherX] && picture[otherY, otherX] == picture[y, x];

    /// <summary>Splits a block across its longer side.</summary>
    private void Halve(List<NumberedBlock> blocks, int block)
    {
        var area = blocks[block].Area;
        var (one, other) =
            area.Width >= area.Height
                ? (area with { Right = area.Left + area.Width / 2 - 1 }, area with { Left = area.Left + area.Width / 2 })
                : (area with { Bottom = area.Top + area.Height / 2 - 1 }, area with { Top = area.Top + area.Height / 2 });
        blocks[block] = Number(one);
        blocks.Add(Number(other));
    }
}
