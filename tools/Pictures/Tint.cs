/*
 * Converts sRGB colours to OKLab and measures their difference as a straight-line distance, which
 * Ink uses to weigh the edges between two colours.
 */
using SkiaSharp;

namespace Gridwise.Pictures;

/// <summary>A colour in the OKLab colour space, in which equal distances look equally different.</summary>
public readonly record struct Tint(double Light, double Green, double Blue)
{
    public static Tint Of(SKColor color)
    {
        double red = Linear(color.Red);
        double green = Linear(color.Green);
        double blue = Linear(color.Blue);
        var l = Math.Cbrt(0.4122214708 * red + 0.5363325363 * green + 0.0514459929 * blue);
        var m = Math.Cbrt(0.2119034982 * red + 0.6806995451 * green + 0.1073969566 * blue);
        var s = Math.Cbrt(0.0883024619 * red + 0.2817188376 * green + 0.6299787005 * blue);
        return new(
            0.2104542553 * l + 0.7936177850 * m - 0.0040720468 * s,
            1.9779984951 * l - 2.4285922050 * m + 0.4505937099 * s,
            0.0259040371 * l + 0.7827717662 * m - 0.8086757660 * s
        );

        // Undoes the sRGB gamma. Bytes up to 10 lie on its straight part, as 10 / 255 is 0.039; 0
        // stays 0 and 255 becomes 1.
        static double Linear(byte value) => value / 255.0 is var share && share <= 0.04045 ? share / 12.92 : Math.Pow((share + 0.055) / 1.055, 2.4);
    }

    /// <summary>
    /// Black and white are about 1 apart, which gives the scale for the fixed outline weight of
    /// 0.55 in Ink.
    /// </summary>
    public double To(Tint other) => Math.Sqrt(Square(Light - other.Light) + Square(Green - other.Green) + Square(Blue - other.Blue));

    private static double Square(double value) => value * value;
}
