using System.Numerics;
using SkiaSharp;

namespace Gridwise.Engine.Tests;

/// <summary>Checks what the graphics paint, at a few points of a square of 100 units.</summary>
public sealed class GraphicsTests : IDisposable
{
    private const string Red = "#ff0000";
    private const string Green = "#00ff00";
    private const string Blue = "#0000ff";
    private const string Ground = "#ffffff";

    private static readonly Color RedInk = Color.Hex(Red);
    private static readonly Color GreenInk = Color.Hex(Green);
    private static readonly Color BlueInk = Color.Hex(Blue);

    private static readonly Dictionary<string, Func<Graphic>> Graphics = new()
    {
        ["across"] = () =>
            new Image
            {
                Color = RedInk,
                Fill = ImageFill.Across,
                FillFrom = 0.25f,
                FillTo = 0.5f,
            },
        ["up"] = () =>
            new Image
            {
                Color = RedInk,
                Fill = ImageFill.Up,
                FillTo = 0.25f,
            },
        ["round"] = () =>
            new Image
            {
                Color = RedInk,
                Fill = ImageFill.Round,
                FillFrom = 0.25f,
                FillTo = 0.75f,
            },
        ["sliced"] = () =>
            new Image
            {
                Sprite = new Sprite(
                    Texture.FromPixels(3, 3, [RedInk, GreenInk, RedInk, GreenInk, BlueInk, GreenInk, RedInk, GreenInk, RedInk]),
                    null,
                    Vector4.One
                ),
                Sliced = true,
            },
        ["uv"] = () => new RawImage { Texture = Texture.FromPixels(2, 2, [RedInk, GreenInk, BlueInk, RedInk]), Uv = new Vector4(0, 0, 1, 0.5f) },
        ["panel"] = () =>
            new Panel
            {
                Color = RedInk,
                Radius = 30,
                Edge = 8,
                EdgeColor = GreenInk,
                BorderWidth = 10,
                Border = BlueInk,
            },
        ["sunk"] = () =>
            new Panel
            {
                Color = RedInk,
                Edge = 8,
                EdgeColor = GreenInk,
                Sunk = 8,
            },
        ["gradient"] = () => new Panel { Gradient = Gradient.Down((0.5f, RedInk), (0.5f, BlueInk)) },
        ["tinted gradient"] = () =>
            new Panel { Gradient = Gradient.Down((0.5f, Color.Bytes(100, 100, 100)), (0.5f, Color.White)), Tint = new Color(2, 1, 0.5f) },
        ["darkened picture"] = () => new RawImage { Texture = Texture.FromPixels(1, 1, [Color.White]), Tint = new Color(1, 0.5f, 0) },
        ["brightened picture"] = () => new RawImage { Texture = Texture.FromPixels(1, 1, [Color.Bytes(100, 100, 100)]), Tint = new Color(2, 1, 0) },
        ["ring"] = () => MakeRing(20, new(RedInk), new(BlueInk), new(Color.Clear), new(GreenInk, 1, 1.5f)),
        ["pie"] = () => MakeRing(50, new(RedInk, 3), new(BlueInk)),
        ["line"] = () => MakeLine(new(-50, 0), new(0, 0), new(0, 50)),
    };

    private readonly string folder = Directory.CreateTempSubdirectory("gridwise").FullName;
    private readonly World world;

    public GraphicsTests()
    {
        world = new World(new WorldOptions { DataFolder = folder, Headless = true });
        world.Show(Node.Filling("Ground")).Add<Image>();
    }

    [Theory]
    [InlineData("across", 20, 50, Ground, 30, 50, Red, 60, 50, Ground)]
    [InlineData("up", 50, 70, Ground, 50, 80, Red, 50, 98, Red)]
    [InlineData("round", 90, 20, Ground, 90, 80, Red, 20, 80, Red, 20, 20, Ground)]
    [InlineData("sliced", 0, 0, Red, 50, 0, Green, 50, 50, Blue, 99, 99, Red, 2, 50, Blue)]
    [InlineData("uv", 20, 10, Blue, 20, 90, Blue, 80, 90, Red)]
    [InlineData("panel", 50, 50, Red, 3, 50, Blue, 3, 3, Ground, 50, 104, Green, 50, 112, Ground)]
    [InlineData("sunk", 50, 98, Red, 50, 104, Ground)]
    [InlineData("gradient", 50, 40, Red, 50, 60, Blue)]
    [InlineData("tinted gradient", 50, 40, "#c86432", 50, 60, "#ffff80")]
    [InlineData("darkened picture", 50, 50, "#ff8000")]
    [InlineData("brightened picture", 50, 50, "#c86400")]
    [InlineData("ring", 82, 18, Red, 82, 82, Blue, 18, 82, Ground, 18, 18, Green, 13, 13, Green, 50, 50, Ground)]
    [InlineData("pie", 60, 40, Red, 40, 60, Red, 40, 40, Blue)]
    [InlineData("line", 10, 50, Red, 50, 10, Red, 50, 90, Ground, 10, 57, Blue)]
    public void Graphics_paint_what_they_are_asked_for(string name, params object[] places)
    {
        var node = Node.At(name, null, 100, 100, 100, 100);
        node.Add(Graphics[name]());
        world.Show(node);
        using var picture = Snapshot.Take(world, 1536, 2048);
        for (var i = 0; i < places.Length; i += 3)
            Assert.Equal(
                ((int)places[i], (int)places[i + 1], (string)places[i + 2]),
                ((int)places[i], (int)places[i + 1], At(picture, 100 + (int)places[i], 100 + (int)places[i + 1]))
            );
        Assert.Empty(world.Log.Errors);
    }

    [Fact]
    public void A_hidden_part_is_drawn_into_a_texture_and_whatever_shows_it_is_painted_again()
    {
        var hidden = Node.At("Hidden", null, 900, 900, 200, 100);
        hidden.Active = false;
        var ink = Node.Filling("Ink", hidden).Add<Image>();
        var texture = new Texture(20, 10);
        Node.At("View", world.Root, 400, 200, 200, 100).Add<RawImage>(view => view.Texture = texture);
        world.Show(hidden);
        using var painter = new FramePainter(world);
        using var surface = SKSurface.Create(new SKImageInfo(768, 1024));
        world.Frame(0);
        painter.Paint(surface, 768, 1024);
        foreach (var (color, expected) in new[] { (RedInk, Red), (BlueInk, Blue) })
        {
            ink.Color = color;
            texture.Draw(hidden, 0.1f);
            world.Frame(0);
            var changed = Assert.Single(painter.Paint(surface, 768, 1024));
            Assert.True(changed.Contains(250, 125) && changed.Width < 110, $"{changed}");
            using var picture = surface.Snapshot();
            Assert.Equal(expected, At(picture, 210, 148));
        }
    }

    [Fact]
    public void A_missing_picture_is_logged_once_and_seen()
    {
        for (var i = 0; i < 2; i++)
            Node.At("Missing", world.Root, 100, 100, 96, 96).Add<Icon>(icon => icon.Picture = "no such thing");
        using (var picture = Snapshot.Take(world, 1536, 2048))
            Assert.NotEqual(Ground, At(picture, 148, 110));
        world.Log.Dispose();
        Assert.Single(File.ReadLines(Path.Combine(folder, "gridwise.log")), line => line.Contains("no such thing"));
    }

    [Fact]
    public void A_group_fades_as_one()
    {
        var group = Node.At("Group", world.Root, 100, 100, 100, 100);
        group.Add<Image>().Color = Color.Black;
        Node.Filling("Front", group).Add<Image>().Color = RedInk;
        group.Add<CanvasGroup>().Alpha = 0.2f;
        using var picture = Snapshot.Take(world, 1536, 2048);
        // The colour contains no black. Its last bit depends on rounding.
        Assert.Contains(At(picture, 150, 150), new[] { "#ffcbcb", "#ffcccc" });
    }

    public void Dispose()
    {
        world.Dispose();
        Directory.Delete(folder, true);
    }

    private static Ring MakeRing(float thickness, params RingSegment[] segments)
    {
        var ring = new Ring { Thickness = thickness, Gap = 0 };
        ring.SetSegments(segments);
        return ring;
    }

    private static Polyline MakeLine(params Vector2[] points)
    {
        var line = new Polyline
        {
            Color = RedInk,
            Thickness = 10,
            Outline = 5,
            OutlineColor = BlueInk,
        };
        line.SetPoints(points);
        return line;
    }

    private static string At(SKImage picture, int x, int y)
    {
        using var pixels = picture.PeekPixels();
        var color = pixels.GetPixelColor(x, y);
        return $"#{color.Red:x2}{color.Green:x2}{color.Blue:x2}";
    }

    [Theory, InlineData(4096, true), InlineData(24_000, false)]
    public void A_picture_that_would_fill_the_memory_is_none(int width, bool shown)
    {
        using var bitmap = new SKBitmap(width, 1);
        using var file = bitmap.Encode(SKEncodedImageFormat.Png, 100);
        using var texture = Texture.FromBytes(file.ToArray());
        Assert.Equal(shown, texture is not null);
    }
}
