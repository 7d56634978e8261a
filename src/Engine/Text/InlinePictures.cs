using SkiaSharp;

namespace Gridwise.Engine;

/// <summary>The pictures inside texts: icons from the asset folder, and characters that none of the fonts has.</summary>
internal static class InlinePictures
{
    private const string Missing = "missing character";
    private const string Square = "square";

    /// <summary>Whether a character is drawn here, because none of the fonts has it.</summary>
    public static bool Draws(char character) => character == '■';

    public static string NameOf(char character) => Draws(character) ? Square : Missing;

    /// <summary>The ratio of width to height.</summary>
    public static float Shape(string name)
    {
        if (name is Missing or Square)
            return 0.7f;
        var sprite = World.Current.Pictures[name];
        return sprite.Height > 0 ? sprite.Width / sprite.Height : 1;
    }

    public static void Paint(string name, Painter painter, SKRect area, Color color)
    {
        if (name == Missing)
        {
            area.Inflate(-area.Width * 0.15f, -area.Height * 0.15f);
            painter.Canvas.DrawRect(area, painter.Stroke(color, area.Width * 0.08f));
            return;
        }
        if (name == Square)
        {
            area.Inflate(-area.Width * 0.14f, -area.Height * 0.24f);
            painter.Canvas.DrawRect(area, painter.Fill(color));
            return;
        }
        var sprite = World.Current.Pictures[name];
        if (sprite.Drawing is { } drawing)
            drawing.Paint(painter, area, color, null, color.A);
        else if (sprite.Texture is { } texture)
            painter.DrawTexture(texture, sprite.Part, area, Color.White.Fade(color.A));
    }
}
