using Gridwise.Engine;

namespace Gridwise.Bench;

/// <summary>Builds a typical page: a header and twelve tiles with name, badge and miniature, about 500 objects.</summary>
internal static class Page
{
    private static readonly Color Ink = Color.Bytes(33, 43, 66);

    public static Node Build(string name)
    {
        var page = Node.Filling(name);
        page.Add<Canvas>();
        page.Add<Image>(image => image.Color = Color.Bytes(226, 231, 243));
        var header = Node.At("Header", page, 0, 0, World.Width, 202);
        header.Add<Panel>(panel => panel.Color = Color.Bytes(96, 125, 193));
        Write(header, "Mon, Mar 8, 2027", 180, 50, 700, 90, 64, Face.Fraunces700, Color.White);
        Show(header, "home", 66, 71, 60);
        Show(header, "coin", 1010, 73, 56);
        for (var i = 0; i < 12; i++)
            AddTile(page, i);
        return page;
    }

    private static void AddTile(Node page, int index)
    {
        var tile = Node.At($"Tile {index}", page, 45 + 374 * (index % 4), 300 + 540 * (index / 4), 324, 500);
        tile.Add<Panel>(panel =>
        {
            panel.Radius = 12;
            panel.Edge = 6;
            panel.EdgeColor = Color.Bytes(24, 36, 66, 26);
            panel.Shadow = Color.Bytes(24, 36, 66, 41);
            panel.ShadowBlur = 28;
            panel.ShadowOffset = new(0, -10);
        });
        Write(tile, "Picture cross", 12, 0, 300, 44, 28, Face.Figtree700, Ink);
        Show(tile, "medium", 270, 440, 44);
        Show(tile, "picturecross", 12, 436, 52);
        var miniature = new Texture(256, 256);
        miniature.Draw(canvas =>
        {
            using var paint = new SkiaSharp.SKPaint();
            for (var cell = 0; cell < 225; cell++)
            {
                paint.Color = cell * 7 % 3 == 0 ? SkiaSharp.SKColors.SteelBlue : SkiaSharp.SKColors.WhiteSmoke;
                canvas.DrawRect(cell % 15 * 17, cell / 15 * 17, 16, 16, paint);
            }
        });
        Node.At("Miniature", tile, 32, 52, 260, 260).Add<RawImage>(image => image.Texture = miniature);
        for (var line = 0; line < 18; line++)
        {
            var place = Node.At($"Fact {line}", tile, 12 + 100 * (line % 3), 326 + 18 * (line / 3), 96, 17);
            place.Add<Panel>(panel =>
            {
                panel.Color = Color.Bytes(244, 246, 251);
                panel.Radius = 6;
            });
            Write(place, $"{index * 18 + line}", 0, 0, 96, 17, 15, Face.Figtree600, Ink);
        }
    }

    public static Text Write(Node parent, string words, float left, float top, float width, float height, float size, Face face, Color color)
    {
        var text = new Text
        {
            Value = words,
            Size = size,
            Face = face,
            Color = color,
        };
        Node.At(words, parent, left, top, width, height).Add(text);
        return text;
    }

    public static void Show(Node parent, string icon, float left, float top, float size) =>
        Node.At(icon, parent, left, top, size, size).Add<Icon>(shown => shown.Picture = icon);
}
