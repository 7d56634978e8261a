using System.Buffers.Binary;

namespace Gridwise.Rules.PictureBlock;

/// <summary>Reads and writes the stored blocks of a picture: the number of colours and their bytes,
/// followed by the number of blocks and eight bytes for each.</summary>
public static class BlocksContent
{
    public const int LargestSide = 99;

    /// <summary>The colour of white blocks, which the list of colours doesn't contain.</summary>
    public const int White = 255;

    private const int BlockBytes = 8;

    public static byte[] Write(IReadOnlyList<PaletteColor> colors, IReadOnlyList<NumberedBlock> blocks)
    {
        using var stored = new MemoryStream();
        stored.WriteByte((byte)colors.Count);
        foreach (var color in colors)
            stored.Write([color.Red, color.Green, color.Blue]);
        stored.Write([(byte)blocks.Count, (byte)(blocks.Count >> 8)]);
        foreach (var block in blocks)
        {
            var area = block.Area;
            stored.Write([
                (byte)area.Size,
                (byte)block.Color,
                (byte)block.NumberX,
                (byte)block.NumberY,
                (byte)area.Left,
                (byte)area.Top,
                (byte)area.Right,
                (byte)area.Bottom,
            ]);
        }
        return stored.ToArray();
    }

    /// <summary>Reads the blocks. False if there are too few bytes, or if the blocks don't cover the whole board without overlapping.</summary>
    public static bool TryRead(ReadOnlySpan<byte> stored, int side, out PaletteColor[] colors, out NumberedBlock[] blocks)
    {
        (colors, blocks) = ([], []);
        if (side is < 1 or > LargestSide || stored.IsEmpty)
            return false;
        var start = 1 + 3 * stored[0];
        if (stored.Length < start + 2)
            return false;
        var count = BinaryPrimitives.ReadUInt16LittleEndian(stored[start..]);
        if (stored.Length < start + 2 + count * BlockBytes)
            return false;

        colors = new PaletteColor[stored[0]];
        for (var i = 0; i < colors.Length; i++)
            colors[i] = new(stored[1 + 3 * i], stored[2 + 3 * i], stored[3 + 3 * i]);
        blocks = new NumberedBlock[count];
        var covered = new bool[side * side];
        var left = covered.Length;
        for (var i = 0; i < count; i++)
        {
            var bytes = stored.Slice(start + 2 + i * BlockBytes, BlockBytes);
            var area = new BlockArea(bytes[4], bytes[5], bytes[6], bytes[7]);
            blocks[i] = new(area, bytes[2], bytes[3], bytes[1]);
            if (
                area.Right >= side
                || area.Bottom >= side
                || area.Width < 1
                || area.Height < 1
                || area.Size != bytes[0]
                || !area.Contains(bytes[2], bytes[3])
                || bytes[1] >= colors.Length && bytes[1] != White
            )
                return false;
            for (var y = area.Top; y <= area.Bottom; y++)
            {
                for (var x = area.Left; x <= area.Right; x++)
                {
                    if (covered[y * side + x])
                        return false;
                    covered[y * side + x] = true;
                }
            }
            left -= area.Size;
        }
        return left == 0;
    }
}
