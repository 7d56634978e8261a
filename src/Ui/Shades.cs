namespace Gridwise.Ui;

/// <summary>Calculates the brightness of colours, to keep text readable.</summary>
public static class Shades
{
    /// <summary>The minimum contrast ratio between text and its background.</summary>
    public const float ReadableContrast = 4.5f;

    /// <summary>The relative luminance, from 0 for black to 1 for white.</summary>
    public static float Luminance(Color color)
    {
        return 0.2126f * Linear(color.R) + 0.7152f * Linear(color.G) + 0.0722f * Linear(color.B);

        static float Linear(float part) => part <= 0.03928f ? part / 12.92f : MathF.Pow((part + 0.055f) / 1.055f, 2.4f);
    }

    /// <summary>Darkens a colour to this luminance, if it is brighter.</summary>
    public static Color Darken(Color color, float most)
    {
        var luminance = Luminance(color);
        if (luminance <= most)
            return color;
        // The luminance grows by roughly this power of the colour components.
        return color.Shade(MathF.Pow(Math.Max(most, 0) / luminance, 1 / 2.3f));
    }

    /// <summary>Darkens a colour until it has enough contrast with a lighter one, whichever of them is the text.</summary>
    public static Color Against(Color color, Color lighter, float contrast = ReadableContrast) =>
        Luminance(color) > Luminance(lighter) ? color : Darken(color, (Luminance(lighter) + 0.05f) / contrast - 0.05f);
}
