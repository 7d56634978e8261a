namespace Gridwise.Games.Pictures;

/// <summary>How the colors of a picture get on with paper and with what is written on them.</summary>
public static class PictureColors
{
    /// <summary>Words stand out from paper when they are this much darker.</summary>
    private const float Contrast = 3;

    /// <summary>A lighter square looks like one that is still empty.</summary>
    private const float Palest = 0.72f;

    /// <summary>Whether a sign on this color is dark; on darker ones it is white.</summary>
    public static bool ShouldTextBeBlack(Color ground, float threshold = 0.35f) => Luminance(ground) > threshold;

    /// <summary>The same color, dark enough to be read on white.</summary>
    public static Color Readable(Color color) => Darken(color, 1.05f / Contrast - 0.05f);

    /// <summary>The same color, dark enough to be told from empty paper.</summary>
    public static Color OnPaper(Color color) => Darken(color, Palest);

    /// <summary>The colors of worked boards in the help.</summary>
    public static Color OfLetter(char letter) => letter switch { 'R' => Theme.Wrong, 'B' => Theme.Action, 'G' => Theme.Collect, 'Y' => Theme.Chosen, _ => Theme.DeepBlue };

    private static Color Darken(Color color, float most)
    {
        var luminance = Luminance(color);
        if (luminance <= most) return color;
        // What the eye sees grows by about this power of the stored value.
        var share = MathF.Pow(most / luminance, 1 / 2.3f);
        return new(color.R * share, color.G * share, color.B * share);
    }

    private static float Luminance(Color color)
    {
        return 0.2126f * Linear(color.R) + 0.7152f * Linear(color.G) + 0.0722f * Linear(color.B);

        static float Linear(float part) => part <= 0.03928f ? part / 12.92f : MathF.Pow((part + 0.055f) / 1.055f, 2.4f);
    }
}
