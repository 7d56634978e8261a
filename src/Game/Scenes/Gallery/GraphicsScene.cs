/*
 * Builds one scene that lays out samples of the drawing components on a grid of six columns. Build
 * gives each section its top in multiples of Step, and Place turns a column number into a node of
 * the right position and size. Most samples are set up once and stay still. The two nested
 * components work after the start: one draws the scene into a texture, the other throws confetti
 * on a timer.
 */
using System.Numerics;

namespace Gridwise.Scenes.Gallery;

/// <summary>Shows everything that can be drawn: panels, icons, pictures, rings, lines, effects and a view of another part.</summary>
public static class GraphicsScene
{
    /// <summary>
    /// A cell's side of 200 plus a gap of 40, used both across and down.
    /// </summary>
    private const float Step = 240;
    private const float Side = 200;

    /// <summary>
    /// Shared by the pixels, the rings and the confetti. The first two pick a colour with % 4, so
    /// there must be at least four.
    /// </summary>
    private static readonly Color[] Inks = [Theme.Done, Theme.Going, Theme.Wrong, Theme.Action];

    public static Node Build()
    {
        var scene = Node.Filling("Graphics");
        PageGround.Build(scene, Theme.Page);
        ShowPanels(scene, 60);
        // Panels and icons take two rows each, so the sections start at steps 0, 2, 4, 5 and 6.
        ShowIcons(scene, 60 + Step * 2);
        ShowPictures(scene, 60 + Step * 4);
        ShowLines(scene, 60 + Step * 5);
        ShowEffects(scene, 60 + Step * 6);
        return scene;
    }

    private static void ShowPanels(Node scene, float top)
    {
        Place(scene, 0, top).Add<Panel>(panel => (panel.Color, panel.Radius, panel.Edge) = (Theme.Action, Theme.RadiusMedium, 8));
        Place(scene, 1, top)
            .Add<Panel>(panel =>
            {
                (panel.Radius, panel.Edge, panel.EdgeColor) = (Theme.RadiusMedium, 6, Theme.Ink.Fade(0.1f));
                (panel.Shadow, panel.ShadowBlur, panel.ShadowOffset) = (Theme.Ink.Fade(0.16f), 28, new Vector2(0, -10));
            });
        Place(scene, 2, top).Add<Panel>(panel => (panel.Gradient, panel.Radius) = (Gradient.Down(Theme.Blue, Theme.DeepBlue), Theme.RadiusLarge));
        Place(scene, 3, top).Add<Panel>(panel => panel.Gradient = Gradient.Round((0, Theme.Paper), (1, Theme.Action)));
        // A radius of half the side makes the square a circle.
        Place(scene, 4, top).Add<Panel>(panel => (panel.Radius, panel.BorderWidth, panel.Border) = (Side / 2, 12, Theme.Chosen));
        var off = Place(scene, 5, top);
        off.Add<Panel>(panel => (panel.Color, panel.Radius) = (Theme.Action, Theme.RadiusMedium));
        Node.At("Front", off, 40, 40, 120, 120).Add<Panel>(panel => panel.Radius = Theme.RadiusMedium);
        // The group is on the parent, so it fades the panel and the one in front of it together.
        off.Add<CanvasGroup>().Alpha = 0.45f;
        for (var i = 0; i < 6; i++)
        {
            // Dividing by 5f gives 0 to 1 in steps of 0.2, and the kinds go round 1, 2, 3. The
            // first image is filled from 0 to 0.3 and the last from 0.25 to 1.
            var (part, kind) = (i / 5f, (ImageFill)(i % 3 + 1));
            Place(scene, i, top + Step)
                .Add<Image>(image => (image.Color, image.Fill, image.FillFrom, image.FillTo) = (Theme.Collect, kind, part / 4, 0.3f + part * 0.7f));
        }
    }

    private static void ShowIcons(Node scene, float top)
    {
        var names = new[] { "home", "settings", "star", "coin", "token", "easy", "medium", "hard", "sudoku", "kakuro", "picturecross", "codeword" };
        for (var i = 0; i < names.Length; i++)
        {
            Place(scene, i % 6, top + i / 6 * Step)
                .Add<Icon>(icon =>
                {
                    (icon.Picture, icon.Color) = (names[i], Theme.Ink);
                    // Gives an accent to the last two names, "picturecross" and "codeword".
                    if (i > 9)
                        icon.Accent = Theme.Chosen;
                });
        }
    }

    private static void ShowPictures(Node scene, float top)
    {
        // Adding i / 4 shifts the colours by one in each row: the first is 0, 1, 2, 3 and the
        // second 1, 2, 3, 0, which makes diagonals.
        var pixels = Texture.FromPixels(4, 4, [.. Enumerable.Range(0, 16).Select(i => Inks[(i + i / 4) % 4])]);
        Place(scene, 0, top).Add<RawImage>(view => view.Texture = pixels);
        // Shows half the width and half the height of the texture, so 2 by 2 of its 16 pixels.
        Place(scene, 1, top).Add<RawImage>(view => (view.Texture, view.Uv) = (pixels, new Vector4(0, 0.5f, 0.5f, 0.5f)));
        // A border of one pixel on each side leaves the middle 2 by 2 to stretch.
        Place(scene, 2, top).Add<Image>(image => (image.Sprite, image.Sliced) = (new Sprite(pixels, null, Vector4.One), true));
        // 440 wide, so it covers columns 3 and 4, and the next sample goes in column 5. The coin
        // keeps its shape in the wide box.
        Place(scene, 3, top, Step + Side).Add<Image>(image => (image.Picture, image.PreserveAspect) = ("coin", true));
        // The width follows the world's proportions, so the small copy isn't squeezed.
        Place(scene, 5, top, Side * World.Width / World.Height).Add<ViewOfAll>();
    }

    private static void ShowLines(Node scene, float top)
    {
        Place(scene, 0, top).Add<Ring>(ring => Divide(ring, 18, 0.1f, 11));
        // A thickness of half the side reaches the centre, so the ring becomes a full disc of
        // slices.
        Place(scene, 1, top).Add<Ring>(ring => Divide(ring, Side / 2, 0, 5));
        Place(scene, 2, top).Add<Ring>(ring => ring.SetProgress(0.64f, Theme.Done, Theme.Ink.Fade(0.2f)));
        Place(scene, 3, top, Step * 2 + Side)
            .Add<Polyline>(line =>
            {
                line.Color = Theme.Done;
                line.Thickness = 24;
                line.Outline = 6;
                line.OutlineColor = Theme.Ink;
                // The points are measured from the node's centre. It is 680 wide, so 300 to either
                // side leaves 40 for thickness and outline.
                line.SetPoints(new(-300, -60), new(-100, 60), new(100, -60), new(300, 60));
            });
    }

    private static void ShowEffects(Node scene, float top)
    {
        var star = Place(scene, 0, top);
        star.Add<Icon>(icon => (icon.Picture, icon.Color) = ("star", Theme.Done));
        star.Add<ShadowEffect>(shadow => shadow.Distance = new Vector2(10, -10));
        star.Add<OutlineEffect>(outline => (outline.Thickness, outline.Color) = (6, Theme.Ink));
        var window = Place(scene, 1, top);
        window.Add<Mask>(mask => mask.Radius = Side / 2);
        // Larger than the window and partly outside it, so the round mask has something to cut
        // off.
        Node.At("Behind", window, -40, 60, 300, 300).Add<Icon>(icon => icon.Picture = "coin");
        Place(scene, 3, top).Add<Confetti>();
    }

    private static void Divide(Ring ring, float thickness, float gap, int parts)
    {
        (ring.Thickness, ring.Gap) = (thickness, gap);
        // All parts have the same share. The part with index 7 gets 1.4 instead of 1, which
        // happens in the ring of 11 but not in that of 5.
        ring.SetSegments([.. Enumerable.Range(0, parts).Select(i => new RingSegment(Inks[i % 4], 1, i == 7 ? 1.4f : 1))]);
    }

    private static Node Place(Node scene, int column, float top, float width = Side) => Node.At($"{column}", scene, 60 + Step * column, top, width, Side);

    /// <summary>Shows a small copy of the whole scene.</summary>
    private sealed class ViewOfAll : Component
    {
        /// <summary>
        /// Owned by this component, which disposes of it when destroyed.
        /// </summary>
        private readonly Texture texture = new(300, 400);

        protected override void OnStarted()
        {
            // The parent is the scene itself, since Place adds nodes directly to it. The scale
            // makes the world's height fit the texture's 400. It is drawn once, before this node
            // gets its image, so the copy doesn't contain itself and doesn't follow later changes.
            texture.Draw(Node.Parent!, texture.Height / World.Height);
            GetOrAdd<RawImage>().Texture = texture;
        }

        protected override void OnDestroyed() => texture.Dispose();
    }

    /// <summary>Throws confetti every two seconds.</summary>
    private sealed class Confetti : Component
    {
        protected override void OnStarted()
        {
            var burst = GetOrAdd<ParticleBurst>();
            burst.Colors = Inks;
            // The first burst of 60 comes after 1.6 seconds, and the next ones follow 2 seconds
            // apart.
            StartTimer(() => burst.Burst(60), 1.6f, 2);
        }
    }
}
