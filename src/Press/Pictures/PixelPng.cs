using System.Buffers.Binary;
using Gridwise.Rules;

namespace Gridwise.Press.Pictures;

/// <summary>Writes a PNG picture with one pixel per cell. It isn't compressed, as the puzzle's id is calculated from these bytes,
/// which have to be the same on every computer.</summary>
public static class PixelPng
{
    private static readonly uint[] table =
    [
        .. Enumerable
            .Range(0, 256)
            .Select(value =>
            {
                var remainder = (uint)value;
                for (var bit = 0; bit < 8; bit++)
                    remainder = (remainder & 1) != 0 ? remainder >> 1 ^ 0xEDB88320 : remainder >> 1;
                return remainder;
            }),
    ];

    /// <param name="pixels">The indexes into the palette, by row and column.</param>
    public static byte[] Write(byte[,] pixels, IReadOnlyList<PaletteColor> palette)
    {
        int height = pixels.GetLength(0);
        int width = pixels.GetLength(1);
        var rows = new byte[height * (width + 1)];
        for (var row = 0; row < height; row++)
        {
            for (var column = 0; column < width; column++)
                rows[row * (width + 1) + 1 + column] = pixels[row, column];
        }

        using var png = new MemoryStream();
        png.Write([0x89, (byte)'P', (byte)'N', (byte)'G', 0x0D, 0x0A, 0x1A, 0x0A]);
        Chunk(png, "IHDR"u8, [.. BigEndian((uint)width), .. BigEndian((uint)height), 8, 3, 0, 0, 0]);
        Chunk(png, "PLTE"u8, [.. palette.SelectMany(color => new[] { color.Red, color.Green, color.Blue })]);
        Chunk(
            png,
            "IDAT"u8,
            [0x78, 0x01, 0x01, (byte)rows.Length, (byte)(rows.Length >> 8), (byte)~rows.Length, (byte)(~rows.Length >> 8), .. rows, .. BigEndian(Adler(rows))]
        );
        Chunk(png, "IEND"u8, []);
        return png.ToArray();
    }

    private static void Chunk(Stream png, ReadOnlySpan<byte> name, ReadOnlySpan<byte> content)
    {
        byte[] checkedPart = [.. name, .. content];
        png.Write(BigEndian((uint)content.Length));
        png.Write(checkedPart);
        var remainder = uint.MaxValue;
        foreach (var value in checkedPart)
            remainder = table[(byte)(remainder ^ value)] ^ remainder >> 8;
        png.Write(BigEndian(~remainder));
    }

    private static uint Adler(ReadOnlySpan<byte> content)
    {
        uint sum = 1;
        uint sums = 0;
        foreach (var value in content)
        {
            sum = (sum + value) % 65521;
            sums = (sums + sum) % 65521;
        }
        return sums << 16 | sum;
    }

    private static byte[] BigEndian(uint value)
    {
        var bytes = new byte[4];
        BinaryPrimitives.WriteUInt32BigEndian(bytes, value);
        return bytes;
    }
}
