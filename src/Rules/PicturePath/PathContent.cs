using System.Buffers.Binary;

namespace Gridwise.Rules.PicturePath;

/// <summary>Reads and writes the stored paths: the background colour and the palette, followed by the cells.
/// These have one set of paths for all difficulties, or one for each. A cell without a path is stored as two zero bytes.</summary>
public static class PathContent
{
    public const int LargestSide = 256;

    private const int PlaceShift = 12;
    private const int PathMask = 0x0FFF;
    private const int OneSetBytes = 4;
    private const int ThreeSetsBytes = 10;

    /// <param name="colors">The palette index of each cell.</param>
    /// <param name="sets">The paths at easy, medium and hard, each as a list of cells from one end to the other. Each set covers the whole board.</param>
    public static byte[] Write(PaletteColor ground, IReadOnlyList<PaletteColor> palette, IReadOnlyList<byte> colors, IReadOnlyList<IReadOnlyList<int[]>> sets)
    {
        var start = 4 + 3 * palette.Count;
        var stored = new byte[start + 1 + colors.Count * ThreeSetsBytes];
        stored[0] = ground.Red;
        stored[1] = ground.Green;
        stored[2] = ground.Blue;
        stored[3] = (byte)palette.Count;
        for (var i = 0; i < palette.Count; i++)
            (stored[4 + 3 * i], stored[5 + 3 * i], stored[6 + 3 * i]) = (palette[i].Red, palette[i].Green, palette[i].Blue);
        stored[start] = 1;
        for (var cell = 0; cell < colors.Count; cell++)
            stored[start + 1 + cell * ThreeSetsBytes + 2] = colors[cell];
        for (var set = 0; set < sets.Count; set++)
        {
            var (word, number) = Places(set);
            for (var path = 0; path < sets[set].Count; path++)
            {
                var cells = sets[set][path];
                for (var place = 0; place < cells.Length; place++)
                {
                    var bytes = stored.AsSpan(start + 1 + cells[place] * ThreeSetsBytes, ThreeSetsBytes);
                    BinaryPrimitives.WriteUInt16LittleEndian(bytes[word..], (ushort)(path + 1 | place + 1 << PlaceShift));
                    if (place == 0 || place == cells.Length - 1)
                        bytes[number] = (byte)cells.Length;
                }
            }
        }
        return stored;
    }

    /// <summary>Reads the paths of one difficulty. False if there are too few bytes, or the paths are invalid.</summary>
    public static bool TryRead(
        ReadOnlySpan<byte> stored,
        int width,
        int height,
        PuzzleDifficulty difficulty,
        out PaletteColor ground,
        out PaletteColor[] palette,
        out PathCell[] cells
    )
    {
        (ground, palette, cells) = (default, [], []);
        if (width is < 1 or > LargestSide || height is < 1 or > LargestSide || stored.Length < 4)
            return false;
        var start = 4 + 3 * stored[3];
        if (stored.Length <= start)
            return false;
        ground = new(stored[0], stored[1], stored[2]);
        palette = new PaletteColor[stored[3]];
        for (var i = 0; i < palette.Length; i++)
            palette[i] = new(stored[4 + 3 * i], stored[5 + 3 * i], stored[6 + 3 * i]);

        var hasSets = stored[start] != 0;
        var (word, number) = hasSets
            ? Places(
                difficulty switch
                {
                    PuzzleDifficulty.Easy => 0,
                    PuzzleDifficulty.Medium => 1,
                    _ => 2,
                }
            )
            : (0, 3);
        var rest = stored[(start + 1)..];
        cells = new PathCell[width * height];
        for (var cell = 0; cell < cells.Length; cell++)
        {
            if (rest.Length < 2)
                return false;
            if (BinaryPrimitives.ReadUInt16LittleEndian(rest) == 0)
            {
                rest = rest[2..];
                continue;
            }
            var size = hasSets ? ThreeSetsBytes : OneSetBytes;
            if (rest.Length < size)
                return false;
            var way = BinaryPrimitives.ReadUInt16LittleEndian(rest[word..]);
            cells[cell] = new((ushort)(way & PathMask), (byte)(way >> PlaceShift), rest[number], rest[2]);
            if (rest[2] >= palette.Length)
                return false;
            rest = rest[size..];
        }
        return HoldPaths(cells, width);
    }

    /// <summary>Where a cell with three sets of paths stores the data of one set: the offsets of its two-byte value and of its number.</summary>
    private static (int Word, int Number) Places(int set) =>
        set switch
        {
            0 => (0, 3),
            1 => (4, 8),
            _ => (6, 9),
        };

    /// <summary>Whether each path leads from neighbour to neighbour, and has its length at both ends and nowhere else.</summary>
    private static bool HoldPaths(PathCell[] cells, int width)
    {
        foreach (var path in Enumerable.Range(0, cells.Length).Where(cell => cells[cell].Path != 0).GroupBy(cell => cells[cell].Path))
        {
            var way = path.OrderBy(cell => cells[cell].Position).ToArray();
            for (var place = 0; place < way.Length; place++)
            {
                var cell = cells[way[place]];
                if (cell.Position != place + 1 || cell.Number != (place == 0 || place == way.Length - 1 ? way.Length : 0))
                    return false;
                if (place > 0 && Math.Abs(way[place] % width - way[place - 1] % width) + Math.Abs(way[place] / width - way[place - 1] / width) != 1)
                    return false;
            }
        }
        return true;
    }
}
