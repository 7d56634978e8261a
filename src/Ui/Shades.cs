namespace Gridwise.Ui;

/// <summary>How light colours are to the eye, and how to keep words readable on them.</summary>
public static class Shades
{
    /// <summary>How much lighter words must be than their ground, or the other way round.</summary>
    public const float ReadableContrast = 4.5f;

    /// <summary>0 for black, 1 for white.</summary>
    public static float Luminance(Color color)
    {
        return 0.2126f * Linear(color.R) + 0.7152f * Linear(color.G) + 0.0722f * Linear(color.B);

        static float Linear(float part) => part <= 0.03928f ? part / 12.92f : MathF.Pow((part + 0.055f) / 1.055f, 2.4f);
    }

    /// <summary>The same colour, no lighter than this.</summary>
    public static Color Darken(Color color, float most)
    {
        var luminance = Luminance(color);
        if (luminance <= most) return color;
        // What the eye sees grows by about this power of the stored value.
        return color.Shade(MathF.Pow(Math.Max(most, 0) / luminance, 1 / 2.3f));
    }

    /// <summary>A colour dark enough to stand beside a lighter one, be it words or their ground.</summary>
    public static Color Against(Color color, Color lighter, float contrast = ReadableContrast) =>
        Luminance(color) > Luminance(lighter) ? color : Darken(color, (Luminance(lighter) + 0.05f) / contrast - 0.05f);
}
