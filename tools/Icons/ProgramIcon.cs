using System.Buffers.Binary;
using System.Text;
using System.Xml.Linq;
using Gridwise.Engine;
using SkiaSharp;

namespace Gridwise.Icons;

/// <summary>Converts a drawing to the icon files of the different systems. These contain PNG pictures in several sizes.</summary>
public sealed class ProgramIcon(string file)
{
    private static readonly int[] WindowsSizes = [16, 24, 32, 48, 64, 128, 256];

    /// <summary>The types and sizes of the pictures in a Mac icon file. Some are for smaller icons on high-resolution screens.</summary>
    private static readonly (string Name, int Size)[] MacSizes =
    [
        ("icp4", 16),
        ("icp5", 32),
        ("ic11", 32),
        ("ic12", 64),
        ("ic07", 128),
        ("ic08", 256),
        ("ic13", 256),
        ("ic09", 512),
        ("ic14", 512),
        ("ic10", 1024),
    ];

    private readonly VectorDrawing drawing = new(XElement.Load(file));

    public byte[] Draw(int size)
    {
        using var surface = SKSurface.Create(new SKImageInfo(size, size, SKColorType.Bgra8888, SKAlphaType.Premul));
        using var painter = new Painter { Canvas = surface.Canvas };
        drawing.Paint(painter, SKRect.Create(size, size), Color.White);
        using var picture = surface.Snapshot();
        using var png = picture.Encode(SKEncodedImageFormat.Png, 100);
        return png.ToArray();
    }

    public byte[] ForWindows()
    {
        var pictures = WindowsSizes.Select(Draw).ToArray();
        using var all = new MemoryStream();
        using var writer = new BinaryWriter(all);
        writer.Write([0, 0, 1, 0]);
        writer.Write((short)pictures.Length);
        var place = 6 + 16 * pictures.Length;
        foreach (var (size, picture) in WindowsSizes.Zip(pictures))
        {
            // A size of 256 is written as 0. The icon has no palette, one plane and 32 bits per pixel.
            writer.Write([(byte)size, (byte)size, 0, 0, 1, 0, 32, 0]);
            writer.Write(picture.Length);
            writer.Write(place);
            place += picture.Length;
        }
        foreach (var picture in pictures)
            writer.Write(picture);
        return all.ToArray();
    }

    public byte[] ForMac()
    {
        var parts = MacSizes.SelectMany(kind => Part(kind.Name, Draw(kind.Size))).ToArray();
        return Part("icns", parts);
    }

    /// <summary>Writes a chunk: a name of four letters, the total length, and the content.</summary>
    private static byte[] Part(string name, byte[] content)
    {
        var length = new byte[4];
        BinaryPrimitives.WriteInt32BigEndian(length, 8 + content.Length);
        return [.. Encoding.ASCII.GetBytes(name), .. length, .. content];
    }
}
