using SkiaSharp;

namespace Gridwise.Engine;

/// <summary>Shows a vector icon, as large as fits into the rectangle. The parts without a colour of their own get the graphic's colour.</summary>
public sealed class Icon : Graphic, IPreferredSize
{
    private string name = "";
    private Color? accent;
    private Sprite? sprite;

    /// <summary>The icon's name in the asset folder, such as "back", "coin" or "sudoku". Empty for none.</summary>
    public string Picture
    {
        get => name;
        set
        {
            if (name == value)
                return;
            name = value;
            sprite = null;
            Repaint();
        }
    }

    /// <summary>Replaces the icon's accent colour, if it has exactly one.</summary>
    public Color? Accent
    {
        get => accent;
        set => Set(ref accent, value);
    }

    public float PreferredWidth => Sprite?.Width ?? 0;

    public float PreferredHeight(float width) => Sprite is { Width: > 0 } shown ? width * shown.Height / shown.Width : 0;

    private Sprite? Sprite => sprite ??= name.Length > 0 ? World.Pictures[name] : null;

    protected internal override void OnPaint(Painter painter, SKSize size)
    {
        var into = new SKRect(0, 0, size.Width, size.Height);
        if (Sprite is not { } shown)
            return;
        if (shown.Drawing is { } drawing)
            drawing.Paint(painter, into, Color, accent, Color.A);
        else if (shown.Texture is { } texture)
            painter.DrawTexture(texture, shown.Part, into.AspectFit(shown.Part.Size), Color.White.Fade(Color.A));
    }
}
