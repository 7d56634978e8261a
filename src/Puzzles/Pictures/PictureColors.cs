using SkiaSharp;

namespace Gridwise.Puzzles.Pictures;

/// <summary>How the colors of a picture get on with paper and with what is written on them.</summary>
public static class PictureColors
{
    /// <summary>Words stand out from paper when they are this much darker.</summary>
    private const float Contrast = 3;

    /// <summary>A lighter square looks like one that is still empty.</summary>
    private const float Palest = 0.72f;

    /// <summary>Whether a sign on this color is dark; on darker ones it is white.</summary>
    public static bool ShouldTextBeBlack(Color ground, float threshold = 0.35f) => Shades.Luminance(ground) > threshold;

    /// <summary>Writes a number on a color. A white one gets a dark rim where the color is pale.</summary>
    public static void WriteNumber(Painter painter, int number, SKRect area, float size, Color color, Color ground)
    {
        var rim = Shades.Against(ground, Color.White);
        if (rim == ground || color.Fade(1) != Theme.OnColour) painter.Write(Numbers.Text(number), area, size, color, Face.Figtree700);
        else painter.WriteRimmed(Numbers.Text(number), area, size, color, rim, Face.Figtree700);
    }

    /// <summary>The same color, dark enough to be read on white.</summary>
    public static Color Readable(Color color) => Shades.Against(color, Color.White, Contrast);

    /// <summary>The same color, dark enough to be told from empty paper.</summary>
    public static Color OnPaper(Color color) => Shades.Darken(color, Palest);

    /// <summary>The colors of worked boards in the help.</summary>
    public static Color OfLetter(char letter) => letter switch { 'R' => Theme.Wrong, 'B' => Theme.Action, 'G' => Theme.Collect, 'Y' => Theme.Chosen, _ => Theme.DeepBlue };
}
