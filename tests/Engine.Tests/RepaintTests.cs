using System.Numerics;
using System.Runtime.InteropServices;
using SkiaSharp;

namespace Gridwise.Engine.Tests;

/// <summary>After any changes, the window's picture is the same as if it was painted from scratch.</summary>
public sealed class RepaintTests : IDisposable
{
    private int width = 384;
    private int height = 512;

    private readonly string folder = Directory.CreateTempSubdirectory("gridwise").FullName;
    private readonly World world;

    public RepaintTests() => world = new World(new WorldOptions { DataFolder = folder, Headless = true });

    [Theory]
    [InlineData(1)]
    [InlineData(2)]
    [InlineData(3)]
    [InlineData(4)]
    [InlineData(7, 896, 512)]
    public void Hundreds_of_random_changes_leave_the_window_as_a_fresh_painting(int seed, int windowWidth = 384, int windowHeight = 512)
    {
        (width, height) = (windowWidth, windowHeight);
        world.FitInto(width, height);
        var random = new Random(seed);
        var nodes = new List<Node>();
        for (var i = 0; i < 60; i++)
            nodes.Add(Grow(random, nodes));
        var pixels = new byte[width * height * 4];
        var handle = GCHandle.Alloc(pixels, GCHandleType.Pinned);
        try
        {
            using var painter = new FramePainter(world);
            for (var step = 0; step < 300; step++)
            {
                var done = new List<string>();
                for (var i = random.Next(1, 5); i > 0; i--)
                    done.Add(Change(random, nodes));
                // Moving parts are drawn from a cached picture, and repainted when they stop.
                var frames = random.Next(3) == 0 ? 1 : 10;
                for (var i = 0; i < frames; i++)
                {
                    world.Frame(1 / 60.0);
                    painter.Paint(handle.AddrOfPinnedObject(), width, height, width * 4);
                }
                if (frames == 1)
                    continue;
                Assert.Empty(painter.Paint(handle.AddrOfPinnedObject(), width, height, width * 4));
                Compare(pixels, $"seed {seed}, step {step}: {string.Join(", ", done)}");
            }
            Assert.Empty(world.Log.Errors);
        }
        finally
        {
            handle.Free();
        }
    }

    /// <summary>The large window is painted on several threads. The last case has an enlarged sheet, as in a wide window.</summary>
    [Theory]
    [InlineData(384, 512, 1)]
    [InlineData(1152, 1536, 1)]
    [InlineData(384, 512, 2)]
    public void A_page_that_slides_and_fades_while_it_changes_looks_as_if_painted_anew(int windowWidth, int windowHeight, int enlarged)
    {
        (width, height) = (windowWidth, windowHeight);
        var sheet = Node.Filling("Sheet");
        sheet.Rect.Scale = new Vector2(enlarged);
        var page = new Node("Page", sheet);
        page.Rect.SizeOffset = new Vector2(World.Width, World.Height) / enlarged;
        page.Add<Canvas>();
        var group = page.Add<CanvasGroup>();
        page.Add<Panel>(panel => panel.Gradient = Gradient.Down(Color.White, Color.Bytes(0, 100, 200)));
        var cards = Enumerable
            .Range(0, 12)
            .Select(i => Node.At($"Card {i}", page, (80 + i % 3 * 480) / enlarged, (100 + i / 3 * 480) / enlarged, 400 / enlarged, 400 / enlarged))
            .ToArray();
        foreach (var card in cards)
        {
            card.Add<Panel>(panel =>
            {
                panel.Radius = 40;
                panel.Shadow = Color.Black;
                panel.ShadowBlur = 40;
            });
            Node.At("Icon", card, 50 / enlarged, 50 / enlarged, 300 / enlarged, 300 / enlarged).Add<Icon>(icon => icon.Picture = "coin");
        }
        world.Show(sheet);
        var pixels = new byte[width * height * 4];
        var handle = GCHandle.Alloc(pixels, GCHandleType.Pinned);
        using var painter = new FramePainter(world);
        for (var frame = 0; frame < 40; frame++)
        {
            // Steps of four units are whole pixels in this size.
            page.Rect.AnchoredPosition = new Vector2(frame * 24 - 480, frame % 7 * 40) / enlarged;
            group.Alpha = frame < 20 ? 1 : 1 - (frame - 20) / 25f;
            cards[frame % 10].Get<Panel>()!.Color = Color.Bytes(frame * 6, 120, 80);
            if (frame % 3 == 0)
                cards[11].Active = !cards[11].Active;
            if (frame == 25)
                cards[10].Destroy();
            if (frame == 30)
                cards[5].Rect.AnchoredPosition += new Vector2(200, 0);
            world.Frame(1 / 60.0);
            painter.Paint(handle.AddrOfPinnedObject(), width, height, width * 4);
            Compare(pixels, $"frame {frame}");
        }
        handle.Free();
    }

    [Theory]
    [InlineData(384, 512)]
    [InlineData(1152, 1536)]
    public void A_page_that_turns_and_grows_looks_as_if_painted_anew(int windowWidth, int windowHeight)
    {
        (width, height) = (windowWidth, windowHeight);
        var page = Node.At("Page", null, 300, 400, 900, 1200);
        page.Add<Canvas>();
        page.Add<Panel>(panel => panel.Gradient = Gradient.Down(Color.White, Color.Bytes(0, 100, 200)));
        Node.At("Icon", page, 200, 300, 500, 500).Add<Icon>(icon => icon.Picture = "coin");
        world.Show(page);
        var pixels = new byte[width * height * 4];
        var handle = GCHandle.Alloc(pixels, GCHandleType.Pinned);
        using var painter = new FramePainter(world);
        for (var frame = 0; frame < 30; frame++)
        {
            (page.Rect.Rotation, page.Rect.Scale) = (frame * 13, new Vector2(0.4f + frame * 0.03f));
            world.Frame(1 / 60.0);
            painter.Paint(handle.AddrOfPinnedObject(), width, height, width * 4);
            if (frame > 0)
                Compare(pixels, $"frame {frame}");
        }
        handle.Free();
    }

    [Fact]
    public void What_rests_behind_a_fading_shade_is_painted_once()
    {
        var painted = 0;
        var page = Node.Filling("Page");
        page.Add<Canvas>();
        page.Add<Shape>(shape =>
            shape.Paint = (painter, size) =>
            {
                painted++;
                painter.Canvas.DrawRect(0, 0, size.Width, size.Height, painter.Fill(Color.White));
            }
        );
        var panel = ShowBehindShade(page);
        var pixels = new byte[width * height * 4];
        var handle = GCHandle.Alloc(pixels, GCHandleType.Pinned);
        using var painter = new FramePainter(world);
        for (var frame = 0; frame < 30; frame++)
        {
            if (frame == 5)
                painted = 0;
            if (frame >= 5)
                panel.Color = Color.Black.Fade(frame / 60f);
            world.Frame(1 / 60.0);
            painter.Paint(handle.AddrOfPinnedObject(), width, height, width * 4);
            Compare(pixels, $"frame {frame}");
            // The comparison paints the part once more.
            painted--;
        }
        handle.Free();
        Assert.Equal(1, painted);
    }

    /// <summary>The drawing is first painted directly, and then into the cached picture of the page behind the shade.</summary>
    [Fact]
    public void A_drawing_at_half_a_pixel_keeps_its_place_behind_a_fading_shade()
    {
        using var drawing = new CachedDrawing(new SKRect(0, 0, 80, 80), static painter => painter.Canvas.Clear(SKColors.Black));
        var page = Node.Filling("Page");
        page.Add<Canvas>();
        page.Add<Shape>(shape =>
            shape.Paint = (painter, size) =>
            {
                painter.Canvas.DrawRect(0, 0, size.Width, size.Height, painter.Fill(Color.White));
                drawing.Draw(painter, 10, 10);
            }
        );
        var panel = ShowBehindShade(page);
        var pixels = new byte[width * height * 4];
        var handle = GCHandle.Alloc(pixels, GCHandleType.Pinned);
        using var painter = new FramePainter(world);
        var places = new List<int>();
        for (var frame = 0; frame < 30; frame++)
        {
            if (frame >= 5)
                panel.Color = Color.Black.Fade(frame / 60f);
            world.Frame(1 / 60.0);
            painter.Paint(handle.AddrOfPinnedObject(), width, height, width * 4);
            places.Add(Array.FindIndex(pixels, static value => value < 60) / 4);
        }
        handle.Free();
        Assert.Single(places.Distinct());
    }

    private Panel ShowBehindShade(Node page)
    {
        world.Show(page);
        var shade = Node.Filling("Shade");
        var panel = shade.Add<Panel>(panel => panel.Color = Color.Clear);
        world.Show(shade);
        return panel;
    }

    public void Dispose()
    {
        world.Dispose();
        Directory.Delete(folder, true);
    }

    private void Compare(byte[] pixels, string when)
    {
        using var fresh = Snapshot.Take(world, width, height);
        using var map = fresh.PeekPixels();
        var expected = map.GetPixelSpan();
        var wrong = 0;
        var most = 0;
        var where = "";
        for (var i = 0; i < pixels.Length; i++)
        {
            if (Math.Abs(pixels[i] - expected[i]) <= 3 || IsEdge(pixels[i], expected, i))
                continue;
            most = Math.Max(most, Math.Abs(pixels[i] - expected[i]));
            if (wrong++ < 12)
                where += $" {i / 4 % width},{i / 4 / width}:{pixels[i]}/{expected[i]}";
        }
        // A few pixels may differ where several smoothed edges cross. Larger windows have more or longer edges.
        var few = 12 * (width + height) / (384 + 512);
        if (wrong >= few && Environment.GetEnvironmentVariable("GRIDWISE_SHOTS") is { } shots)
        {
            using var seen = SKImage.FromPixelCopy(new SKImageInfo(width, height, SKColorType.Bgra8888, SKAlphaType.Premul), pixels);
            foreach (var (name, image) in new[] { ("seen", seen), ("fresh", fresh) })
                File.WriteAllBytes(Path.Combine(shots, $"repaint-{name}.png"), image.Encode().ToArray());
        }
        Assert.True(wrong < few, $"{wrong} bytes differ by up to {most} ({where}) after {when}");
    }

    /// <summary>Smoothed edges that are clipped may be rounded differently, but their values stay between those of the neighbouring pixels.</summary>
    private bool IsEdge(byte seen, ReadOnlySpan<byte> expected, int at)
    {
        int least = 255;
        int most = 0;
        for (var y = -1; y <= 1; y++)
        {
            for (var x = -1; x <= 1; x++)
            {
                var beside = at + (y * width + x) * 4;
                if (beside < 0 || beside >= expected.Length)
                    continue;
                least = Math.Min(least, expected[beside]);
                most = Math.Max(most, expected[beside]);
            }
        }
        return seen >= least - 3 && seen <= most + 3;
    }

    private Node Grow(Random random, List<Node> nodes)
    {
        var parent = nodes.Count < 4 || random.Next(3) == 0 ? world.Root : nodes[random.Next(nodes.Count)];
        var node = new Node($"{nodes.Count}");
        node.Rect.SizeOffset = new Vector2(random.Next(40, 700), random.Next(40, 700));
        var reach = (int)(600 + world.View.Right - World.Width);
        node.Rect.AnchoredPosition = new Vector2(random.Next(-reach, reach), random.Next(-800, 800));
        if (random.Next(4) == 0)
            node.Rect.Fill(30, 40, 50, 20);
        switch (random.Next(8))
        {
            case 0:
                node.Add<Panel>(panel =>
                {
                    panel.Radius = 30;
                    panel.Shadow = Color.Black;
                    panel.ShadowBlur = 30;
                    panel.Edge = 12;
                });
                break;
            case 1:
                node.Add<Panel>(panel => panel.Gradient = Gradient.Down(Color.White, Color.Bytes(0, 100, 200)));
                break;
            case 2:
                node.Add<Icon>(icon => icon.Picture = "sudoku");
                break;
            case 3:
                node.Add<Ring>(ring =>
                {
                    ring.Thickness = 60;
                    ring.SetSegments(new(Color.White), new(Color.Bytes(200, 0, 0)), new(Color.Black, 2, 1.5f));
                });
                break;
            case 4:
                node.Add<Polyline>(line =>
                {
                    line.Thickness = 24;
                    line.SetPoints(new(-200, 0), new(100, 300), new(250, -50));
                });
                break;
            case 5:
                node.Add<Image>();
                break;
            case 6:
                node.Add<Icon>(icon => icon.Picture = "star");
                node.Add<OutlineEffect>(outline => outline.Thickness = 15);
                break;
        }
        if (random.Next(6) == 0)
            node.Add<Mask>(mask => mask.Radius = random.Next(2) * 40);
        if (random.Next(5) == 0)
            node.Add<CanvasGroup>();
        if (random.Next(6) == 0)
            node.Add<Canvas>(canvas => canvas.Kept = random.Next(2) == 0);
        world.Show(node, parent);
        return node;
    }

    private string Change(Random random, List<Node> nodes)
    {
        var node = nodes[random.Next(nodes.Count)];
        var kind = random.Next(16);
        switch (kind)
        {
            case 0:
                node.Active = !node.Active;
                break;
            case 1:
                node.Rect.AnchoredPosition += new Vector2(random.Next(-100, 100), random.Next(-100, 100));
                break;
            case 2:
                node.Rect.Scale = new Vector2(random.Next(5, 15) / 10f);
                break;
            case 3:
                node.Rect.Rotation = random.Next(4) == 0 ? random.Next(360) : 0;
                break;
            case 4:
                node.Rect.SizeOffset += new Vector2(random.Next(-30, 40), random.Next(-30, 40));
                break;
            case 5:
                node.Rect.Pivot = new Vector2(random.NextSingle(), random.NextSingle());
                break;
            case 6:
                node.Index = random.Next(5);
                break;
            case 7 or 8 or 9 when node.Get<Graphic>() is { } graphic:
                graphic.Color = new Color(random.NextSingle(), random.NextSingle(), random.NextSingle());
                break;
            case 10 when node.Get<CanvasGroup>() is { } group:
                group.Alpha = random.Next(5) / 4f;
                break;
            case 11 when node.Get<Canvas>() is { } canvas:
                canvas.Enabled = !canvas.Enabled;
                break;
            case 12 when node.Get<Mask>() is { } mask:
                mask.Enabled = !mask.Enabled;
                break;
            case 13:
                var parent = nodes[random.Next(nodes.Count)];
                for (var above = parent; above is not null; above = above.Parent)
                    if (above == node)
                        return "nothing";
                node.SetParent(parent, random.Next(2) == 0);
                break;
            case 14:
                node.Destroy();
                nodes.RemoveAll(gone => gone.Destroyed);
                while (nodes.Count < 60)
                    nodes.Add(Grow(random, nodes));
                break;
            case 15:
                var texture = new Texture(50, 50);
                texture.Draw(node, 0.1f);
                texture.Dispose();
                break;
        }
        return $"{kind} on {node.Name}";
    }
}
