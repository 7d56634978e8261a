using System.Numerics;
using Gridwise.Events.Scenes;

namespace Gridwise.Events.PhotoAlbum;

/// <summary>What is seen of an album.</summary>
public static class PhotoAlbumScene
{
    private const int PhotosAPage = 6;
    private const float PaperWidth = 616, PaperHeight = 432;

    private static readonly float[] Tilts = [-1.1f, 0.9f, 0.7f, 0, -0.8f, 1];
    private static readonly Color Tab = Color.Bytes(250, 230, 194);

    public static EventKind Kind { get; } = new(static () => new PhotoAlbumEvent(), Tile,
        static parent => EventCardScene.Build<PhotoAlbumSuggestion>(parent, StringTable.Get("event_find.photos"), Art));

    public static PhotoAlbumViewer Build(Node parent)
    {
        const float sheetLeft = 48, sheetTop = 232, sheetWidth = 1440, rowStep = 432, miniTop = 1714;
        var viewer = EventScreenScene.Build<PhotoAlbumViewer>(parent, "Album", StringTable.Get("event_photos.how"));
        var sheet = Lay.Area(viewer.gameView, "Page", sheetLeft, sheetTop, sheetWidth, 1452, Theme.Action, 36);
        (sheet.Edge, sheet.EdgeColor) = (10, Color.Black.Fade(0.35f));
        viewer.Sheet = sheet;
        var number = Lay.Area(sheet.Node, "Number", 40, 28, 92, 92, Theme.Veil, 46);
        viewer.largePageNumber = Lay.Words(number.Node, "", 0, 0, 92, 92, 50, Theme.OnColour, Face.Figtree700, TextAlign.Centre);
        viewer.largePageTitle = Lay.Words(sheet.Node, "", 150, 20, sheetWidth - 300, 108, 76, Theme.OnColour, Face.Fraunces700, TextAlign.Centre);
        viewer.largePageTitle.ShrinkTo = 44;
        viewer.largePagePhotos = [.. Enumerable.Range(0, PhotosAPage).Select(slot => Place(sheet.Node, slot, 78 + slot % 2 * 668, 142 + slot / 2 * rowStep))];

        var strip = Node.At("Pages", viewer.gameView, 0, miniTop, World.Width, 324);
        var row = Node.At("Row", strip, 0, 0, World.Width, 324);
        viewer.Strip = strip.Add<ScrollView>(scroll => (scroll.Content, scroll.Horizontal, scroll.Vertical) = (row, true, false));
        viewer.MakeMiniPage = MiniPage;
        return viewer;
    }

    /// <summary>The camera, over everything.</summary>
    public static TakePhoto BuildCamera(Node parent)
    {
        const float width = 960, height = 600, view = 560;
        var cover = Node.Filling("Camera", parent);
        cover.Add<Panel>().Color = Color.Bytes(22, 16, 40);
        cover.Active = false;
        var press = cover.Add<Button>(button => (button.Tints, button.AnswersEnter) = (Tints.None, true));
        var scene = Node.At("Scene", cover, (World.Width - 1440) / 2, 500, 1440, 900).Add<RawImage>(image => image.TakesHits = false);
        var shade = Lay.Area(cover, "Shade", (World.Width - 1440) / 2, 500, 1440, 900, Color.Black.Fade(0.35f));
        shade.TakesHits = false;

        var camera = Lay.Area(cover, "Body", (World.Width - 1120) / 2, 600, 1120, 800, Color.Bytes(44, 52, 74), 60);
        (camera.Edge, camera.EdgeColor, camera.TakesHits) = (16, Color.Bytes(24, 30, 46), false);
        var window = Node.At("Window", camera.Node, (1120 - width) / 2, 60, width, view);
        window.Add<Mask>().Radius = 24;
        var seen = Node.Filling("Seen", window).Add<RawImage>(image => image.TakesHits = false);
        var blur = Node.Filling("Blur", window).Add<RawImage>(image => image.TakesHits = false);
        var top = Blade("Upper blade", 1);
        var bottom = Blade("Lower blade", 0);
        Lay.Words(camera.Node, StringTable.Get("event_photos.aim"), 60, view + 76, 700, 100, 44, Theme.OnColour, Face.Figtree600);
        var shutter = Lay.Area(camera.Node, "Shutter", 920, view + 72, 120, 120, Theme.Wrong, 60);
        (shutter.Edge, shutter.EdgeColor) = (10, Theme.ButtonEdge);

        var snap = new Node("Print", cover);
        snap.Rect.Hang(new Vector2(0.5f), new Vector2(0.5f), default, new Vector2(width + 80, height + 200));
        snap.Add<Panel>(panel => (panel.Color, panel.Radius, panel.Shadow, panel.ShadowBlur, panel.TakesHits) = (Theme.Paper, 12, Theme.PopupShadow, 70, false));
        var words = Lay.Words(snap, "", 40, height + 50, width, 130, 76, Theme.Ink, Face.PatrickHand, TextAlign.Centre);
        words.ShrinkTo = 48;

        var flash = Node.Filling("Flash", cover);
        flash.Add<Panel>(panel => (panel.Color, panel.TakesHits) = (Color.White, false));
        var taking = cover.Add<TakePhoto>(taking =>
        {
            (taking.sceneRI, taking.campicRI, taking.campicLRRI, taking.Camera) = (scene, seen, blur, camera.Node);
            (taking.shutterTop, taking.shutterBottom, taking.handWobble) = (top, bottom, camera.Node.Add<cwAutoHandWobble>(wobble => wobble.Enabled = false));
            (taking.photoSnap, taking.photoSnapCG, taking.whiteOut) = (snap, snap.Add<CanvasGroup>(), flash.Add<CanvasGroup>(group => group.BlocksHits = false));
            taking.Print = Node.At("Picture", snap, 40, 40, width, height).Add<RawImage>(image => image.TakesHits = false);
            (taking.descriptionText, taking.teletypeText) = (words, words.Node.Add<cwAutoTeletype>());
            taking.shutterButton = shutter.Node.Add<Button>(button => button.Target = shutter);
        });
        taking.shutterButton.Clicked += taking.TakeSnapshot;
        press.Clicked += taking.Clicked;
        return taking;

        RectTransform Blade(string name, float side)
        {
            var blade = new Node(name, window);
            blade.Add<Panel>(panel => (panel.Color, panel.TakesHits) = (Color.Bytes(14, 16, 24), false));
            // An open blade lies behind the edge of the window.
            blade.Rect.Hang(new Vector2(0.5f, side), new Vector2(0.5f, side), new Vector2(0, 20 * side - 10), new Vector2(width, 10));
            return blade.Rect;
        }
    }

    private static Photograph Place(Node sheet, int slot, float left, float top)
    {
        var place = Node.At($"Place {slot + 1}", sheet, left, top, PaperWidth, PaperHeight - 16);
        var empty = Lay.Area(place, "Empty", 8, 8, PaperWidth - 16, PaperHeight - 40, Color.Black.Fade(0.16f), 12);
        (empty.Border, empty.BorderWidth) = (Color.White.Fade(0.4f), 4);
        Lay.Glyph(empty.Node, "camera", (PaperWidth - 16 - 120) / 2, (PaperHeight - 40 - 120) / 2, 120, Color.White.Fade(0.6f));
        var paper = Lay.Card(place, "Paper", 0, 0, PaperWidth, PaperHeight - 16, 6);
        paper.Rect.Rotation = Tilts[slot];
        return place.Add<Photograph>(photo =>
        {
            (photo.paper, photo.Placeholder) = (paper.Node, empty.Node);
            photo.photograph = Node.At("Picture", paper.Node, 20, 20, 576, 326).Add<RawImage>(image => image.Uv = new(0, 0.05f, 1, 0.9f));
            photo.description = Lay.Words(paper.Node, "", 20, 346, 576, 66, 50, Theme.Ink, Face.PatrickHand, TextAlign.Centre);
            photo.description.ShrinkTo = 36;
            // Squares on their corners, of which the edge leaves a quarter.
            const float outside = 9, side = 90;
            var (right, bottom) = (PaperWidth + 2 * outside, PaperHeight - 16 + 2 * outside);
            var corners = Node.At("Corners", paper.Node, -outside, -outside, right, bottom);
            corners.Add<Mask>();
            foreach (var (x, y) in new[] { (0f, 0f), (right, 0), (0, bottom), (right, bottom) })
            {
                var tab = Lay.Area(corners, "Tab", x - side / 2, y - side / 2, side, side, Tab);
                (tab.Rect.Rotation, tab.TakesHits) = (45, false);
            }
        });
    }

    private static PhotoAlbumMiniPage MiniPage(Node row)
    {
        const float width = 344, height = 312, step = 365.3f;
        var index = row.Children.Count;
        var sheet = Lay.Area(row, $"Page {index + 1}", 48 + index * step, 0, width, height, Theme.Action, 28);
        sheet.Border = Theme.Chosen;
        row.Rect.Place(0, 0, Math.Max(World.Width, 96 + (index + 1) * step), height);
        return sheet.Node.Add<PhotoAlbumMiniPage>(page =>
        {
            (page.Sheet, page.Button) = (sheet, sheet.Node.Add<Button>(button => button.Target = sheet));
            page.pageNumber = Lay.Words(sheet.Node, "", 18, 12, 40, 44, 36, Theme.OnColour, Face.Figtree700);
            page.photographs = [.. Enumerable.Range(0, PhotosAPage).Select(slot => Node.At("Photograph", sheet.Node, 66 + slot % 2 * 134, 20 + slot / 2 * 94, 124, 80).Add<RawImage>(image => image.TakesHits = false))];
        });
    }

    private static EventTileBase Tile(Node parent)
    {
        var paper = Lay.Card(parent, "Photograph", 0, 0, 120, 96, 8);
        paper.TakesHits = false;
        return paper.Node.Add<PhotoTile>(tile => tile.image = Node.At("Picture", paper.Node, 8, 8, 104, 72).Add<RawImage>(image => image.TakesHits = false));
    }

    private static void Art(Node parent, float width, float height)
    {
        Print(0.36f, 0.36f, -8, "snow-capped-mountain");
        Print(0.6f, 0.62f, 6, "sailboat");

        void Print(float x, float y, float tilt, string picture)
        {
            var side = Math.Min(width, height) * 0.52f;
            var paper = Lay.Card(parent, picture, width * x - side / 2, height * y - side / 2, side, side, 6);
            (paper.Rect.Rotation, paper.TakesHits) = (tilt, false);
            Lay.Area(paper.Node, "Picture", side * 0.08f, side * 0.08f, side * 0.84f, side * 0.66f, picture == "sailboat" ? Color.Bytes(150, 214, 236) : Color.Bytes(250, 206, 140)).TakesHits = false;
            Lay.Glyph(paper.Node, "star", side * 0.3f, side * 0.2f, side * 0.4f, Theme.OnColour);
        }
    }
}
