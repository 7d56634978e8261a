using SkiaSharp;

namespace Gridwise.Engine;

/// <summary>The pictures that can stand in a text, by the name in their tag. Those nobody has added come from the asset folder's icons.</summary>
public sealed class InlinePictures
{
    private const string Missing = "missing character", Square = "square";

    private static readonly WorldLocal<InlinePictures> Local = new(() => new InlinePictures());

    private readonly Dictionary<string, (Action<Painter, SKRect, Color> Paint, float Shape)> own = new()
    {
        [Missing] = (static (painter, area, color) =>
        {
            area.Inflate(-area.Width * 0.15f, -area.Height * 0.15f);
            painter.Canvas.DrawRect(area, painter.Stroke(color, area.Width * 0.08f));
        }, 0.7f),
        [Square] = (static (painter, area, color) =>
        {
            area.Inflate(-area.Width * 0.14f, -area.Height * 0.24f);
            painter.Canvas.DrawRect(area, painter.Fill(color));
        }, 0.7f),
    };

    /// <summary>This world's pictures.</summary>
    public static InlinePictures Current => Local.Value;

    /// <summary>Adds a picture of the game's own.</summary>
    /// <param name="name">What its tag calls it; a number serves too.</param>
    /// <param name="paint">Paints it into a rectangle, given the text's colour.</param>
    /// <param name="shape">Its width by its height.</param>
    public void Add(string name, Action<Painter, SKRect, Color> paint, float shape = 1) => own[name] = (paint, shape);

    /// <summary>Whether a character is drawn here because no font of ours holds it.</summary>
    internal static bool Draws(char character) => character == '■';

    internal static string NameOf(char character) => Draws(character) ? Square : Missing;

    internal float Shape(string name)
    {
        if (own.TryGetValue(name, out var picture)) return picture.Shape;
        var sprite = World.Current.Pictures[name];
        return sprite.Height > 0 ? sprite.Width / sprite.Height : 1;
    }

    internal void Paint(string name, Painter painter, SKRect area, Color color)
    {
        if (own.TryGetValue(name, out var picture))
        {
            picture.Paint(painter, area, color);
            return;
        }
        var sprite = World.Current.Pictures[name];
        if (sprite.Drawing is { } drawing) drawing.Paint(painter, area, color, null, color.A);
        else if (sprite.Texture is { } texture) painter.DrawTexture(texture, sprite.Part, area, Color.White.Fade(color.A));
    }
}
