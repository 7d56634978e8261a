using Gridwise.Rules;
using Gridwise.Rules.PictureBlock;

namespace Gridwise.Press.Kinds.PictureBlock;

/// <summary>Cuts a picture into rectangles of one color each, and mends them until their numbers have one solution.</summary>
public sealed class BlockCutter(byte[,] picture, int largest, SeededRandom random)
{
    /// <summary>Numbers are set anew so often before a block is cut in two.</summary>
    private const int Patience = 3;

    private readonly int side = picture.GetLength(0);

    public (List<NumberedBlock> Blocks, BlockProof Proof) Cut()
    {
        var blocks = Areas().ConvertAll(area => Number(area));
        for (var tries = 1; ; tries++)
        {
            var proof = new BlockProof(side, blocks);
            var open = proof.Open.ToArray();
            if (open.Length == 0) return (blocks, proof);
            if (tries % Patience == 0) Halve(blocks, open[random.Next(open.Length)]);
            else
                foreach (var block in open) blocks[block] = Number(blocks[block].Area);
        }
    }

    private NumberedBlock Number(BlockArea area) => new(area, area.Left + random.Next(area.Width), area.Top + random.Next(area.Height), picture[area.Top, area.Left]);

    /// <summary>From the top left on, each square that is left over begins a block: mostly a large one, and none that leaves single squares beside it where that can be helped.</summary>
    private List<BlockArea> Areas()
    {
        var taken = new bool[side, side];
        var areas = new List<BlockArea>();
        for (var y = 0; y < side; y++)
        {
            for (var x = 0; x < side; x++)
            {
                if (taken[y, x]) continue;
                var area = Choose(taken, x, y);
                for (var row = area.Top; row <= area.Bottom; row++)
                    for (var column = area.Left; column <= area.Right; column++) taken[row, column] = true;
                areas.Add(area);
            }
        }
        return areas;
    }

    private BlockArea Choose(bool[,] taken, int x, int y)
    {
        var best = (Area: BlockArea.Of(x, y), Score: double.MinValue);
        var width = side - x;
        for (var bottom = y; bottom < side && bottom - y < largest; bottom++)
        {
            // Each further row can only be as wide as those above it.
            var free = 0;
            while (free < width && free < largest && IsAlike(taken, x, y, x + free, bottom)) free++;
            if (free == 0) break;
            width = free;
            for (var right = x; right < x + width; right++)
            {
                var area = new BlockArea(x, y, right, bottom);
                if (area.Size > largest) break;
                var score = Math.Min(area.Size, largest * 0.75) + random.NextDouble() * largest * 0.5 - largest * 0.4 * Leftovers(taken, area);
                if (score > best.Score) best = (area, score);
            }
        }
        return best.Area;
    }

    /// <summary>How many squares to the right of an area, and below it, it would leave alone.</summary>
    private int Leftovers(bool[,] taken, BlockArea area)
    {
        var alone = 0;
        for (var y = area.Top; y <= area.Bottom; y++) alone += IsAlone(area.Right + 1, y);
        for (var x = area.Left; x <= area.Right; x++) alone += IsAlone(x, area.Bottom + 1);
        if (area.Size == 1) alone++;
        return alone;

        int IsAlone(int x, int y)
        {
            if (x >= side || y >= side || !IsAlike(taken, area.Left, area.Top, x, y)) return 0;
            return Open(x - 1, y) || Open(x + 1, y) || Open(x, y - 1) || Open(x, y + 1) ? 0 : 1;
        }

        bool Open(int x, int y) => x >= 0 && y >= 0 && x < side && y < side && !area.Contains(x, y) && IsAlike(taken, area.Left, area.Top, x, y);
    }

    private bool IsAlike(bool[,] taken, int x, int y, int otherX, int otherY) => !taken[otherY, otherX] && picture[otherY, otherX] == picture[y, x];

    /// <summary>Cuts a block across its longer side.</summary>
    private void Halve(List<NumberedBlock> blocks, int block)
    {
        var area = blocks[block].Area;
        var (one, other) = area.Width >= area.Height
            ? (area with { Right = area.Left + area.Width / 2 - 1 }, area with { Left = area.Left + area.Width / 2 })
            : (area with { Bottom = area.Top + area.Height / 2 - 1 }, area with { Top = area.Top + area.Height / 2 });
        blocks[block] = Number(one);
        blocks.Add(Number(other));
    }
}
