using SkiaSharp;

namespace Gridwise.Puzzles.Pictures;

/// <summary>Adjusts the colours of pictures, so that they are visible on paper, and text on them is readable.</summary>
public static class PictureColors
{
    /// <summary>The minimum contrast between text and paper.</summary>
    private const float Contrast = 3;

    /// <summary>The maximum luminance of a filled cell. Lighter ones would look empty.</summary>
    private const float Palest = 0.72f;

    /// <summary>Whether text on this colour should be black. Otherwise it is white.</summary>
    public static bool ShouldTextBeBlack(Color ground, float threshold = 0.35f) => Shades.Luminance(ground) > threshold;

    /// <summary>Writes a number on a coloured background. White numbers on pale colours get a dark outline.</summary>
    public static void WriteNumber(Painter painter, int number, SKRect area, float size, Color color, Color ground)
    {
        var rim = Shades.Against(ground, Color.White);
        if (rim == ground || color.Fade(1) != Theme.OnColour)
            painter.Write(Numbers.Text(number), area, size, color, Face.Figtree700);
        else
            painter.WriteRimmed(Numbers.Text(number), area, size, color, rim, Face.Figtree700);
    }

    /// <summary>Darkens a colour to make it readable on white.</summary>
    public static Color Readable(Color color) => Shades.Against(color, Color.White, Contrast);

    /// <summary>Darkens a colour to distinguish it from empty paper.</summary>
    public static Color OnPaper(Color color) => Shades.Darken(color, Palest);

    /// <summary>The colours of example boards in the help.</summary>
    public static Color OfLetter(char letter) =>
        letter switch
        {
            'R' => Theme.Wrong,
            'B' => Theme.Action,
            'G' => Theme.Collect,
            'Y' => Theme.Chosen,
            _ => Theme.DeepBlue,
        };
}
