using System.Numerics;
using Gridwise.Events.Scenes;
using SkiaSharp;

namespace Gridwise.Events.PhotoAlbum;

/// <summary>Builds the screen, the camera, the tile and the card of an album.</summary>
public static class PhotoAlbumScene
{
    private const int PhotosAPage = 6;
    private const float PaperWidth = 616;
    private const float PaperHeight = 432;

    /// <summary>The places of a single page, and of the disc with its number.</summary>
    private const float PageLeft = 48;
    private const float PageTop = 40;
    private const float PageWidth = 1440;
    private const float DiscLeft = 56;
    private const float DiscTop = 40;
    private const float DiscSide = 112;

    private static readonly float[] Tilts = [-1.1f, 0.9f, 0.7f, 0, -0.8f, 1];
    private static readonly Color Tab = Color.Bytes(250, 230, 194);

    public static EventKind Kind { get; } =
        new(
            static () => new PhotoAlbumEvent(),
            Tile,
            static parent => EventCardScene.Build<PhotoAlbumSuggestion>(parent, StringTable.Get("event_find.photos"), Art)
        );

    public static PhotoAlbumViewer Build(Node parent)
    {
        const float miniTop = 1684;
        const float miniHeight = 324;
        var viewer = EventScreenScene.Build(parent, "Album", StringTable.Get("event_photos.how"), static parts => new PhotoAlbumViewer(parts));
        var cover = Node.Filling("Cover", viewer.gameView);
        viewer.Pages = [.. Enumerable.Range(0, 2).Select(side => Page(cover, side))];
        var strip = Node.At("Pages", viewer.gameView, 0, miniTop, World.Width, miniHeight);
        var row = Node.At("Row", strip, 0, 0, World.Width, miniHeight);
        viewer.Strip = strip.Add<ScrollView>(scroll => scroll.Content = row);
        viewer.OpenFrame = Node.At("Open", row, 0, 0, 140, 376)
            .Add<Shape>(frame =>
                (frame.TakesHits, frame.Paint) = (false, static (painter, size) =>
                    painter.Canvas.DrawRoundRect(4, 4, size.Width - 8, size.Height - 8, 24, 24, painter.Stroke(Theme.Chosen, 8))
                )
            );
        viewer.MakeMiniPage = MiniPage;
        viewer.LayMiniPages = LayMiniPages;
        const float claimWidth = 620;
        const float claimHeight = 84;
        const float claimGap = 10;
        viewer.Claim = PushButton.Build(
            viewer.gameView,
            StringTable.Get("event_claim"),
            (World.Width - claimWidth) / 2,
            miniTop - claimHeight - claimGap,
            claimWidth,
            Theme.Collect,
            height: claimHeight
        );
        viewer.Claim.Clicked += viewer.Clicked_Close;
        PlaceOnWide(viewer, cover);
        return viewer;
    }

    /// <summary>Lays out the album for the wide sheet: two open pages, tabs for all pages at the right edge,
    /// and the title and the instruction at the bottom.</summary>
    private static void PlaceOnWide(PhotoAlbumViewer viewer, Node cover)
    {
        const float edge = WideDesk.Edge;
        const float width = 1224;
        const float height = 1440;
        const float inside = 60;
        const float foot = 1410;
        const float line = 44;
        const float tabsLeft = 2504;
        var sheet = viewer.BothSheets;
        var (heading, header) = (viewer.titleT.Node.Parent!, viewer.closeButton.Node.Parent!);
        var ground = cover.Add<Panel>(panel =>
        {
            panel.Color = EventCardScene.Bottom;
            panel.Radius = Theme.RadiusLarge;
            panel.TakesHits = false;
            panel.Enabled = false;
        });
        var edges = cover.Add<Mask>(mask => (mask.Radius, mask.Enabled) = (Theme.RadiusLarge, false));
        sheet.Place(ground, edge, edge, 2 * width, height);
        // Show a camera on the inside of the cover, if there is no page to the right of the last one.
        const float signSide = 480;
        var sign = Lay.Glyph(cover, "camera", 0, 0, signSide, Color.White.Fade(0.12f));
        sign.Node.ToBack();
        sign.Node.Active = false;
        sheet.Place(sign, width + (width - signSide) / 2, (height - signSide) / 2, signSide, signSide);
        foreach (var (side, page) in viewer.Pages.Index())
        {
            const float scale = 528 / PaperWidth;
            sheet.Place(page, side * width, 0, width, height);
            sheet.Place(page.Disc, side == 0 ? inside : width - inside - 92, 40, DiscSide, DiscSide, 92 / DiscSide);
            sheet.Place(page.Title, 170, 36, width - 340, 100);
            foreach (var (slot, photo) in page.Photos.Index())
                sheet.Place(photo, 62 + slot % 2 * 572, 150 + slot / 2 * 402, PaperWidth, PaperHeight, scale);
        }
        sheet.Place(header.Get<Panel>()!, 0, 0, WideSheet.Width, WideSheet.Height);
        sheet.Place(heading.Get<VerticalGroup>()!, 0, 0, WideSheet.Width, WideSheet.Height);
        EventScreenScene.PlaceButton(sheet, viewer.closeButton, 2544);
        sheet.Place(viewer.titleT, edge + inside, foot, width - 2 * inside, line);
        sheet.Place(viewer.Hint!.Get<Text>()!, edge + width + inside, foot, width - 2 * inside, line);
        sheet.Place(viewer.Claim, edge + width + (width - 480) / 2, foot - 30, 480, 92);
        sheet.Place(viewer.Strip, tabsLeft, 168, WideSheet.Width - tabsLeft, WideSheet.Height - 168 - edge);
        sheet.LayoutChanged += () =>
        {
            var isWide = WideSheet.IsShown;
            ground.Enabled = edges.Enabled = sign.Node.Active = isWide;
            DressPages(viewer, isWide);
            viewer.SheetTurned();
        };
        viewer.LayHead = () => LayHead(viewer, header, heading);
    }

    private static void DressPages(PhotoAlbumViewer viewer, bool isWide)
    {
        foreach (var page in viewer.Pages)
        {
            page.Sheet.Radius = isWide ? 0 : 36;
            page.Sheet.Edge = isWide ? 0 : 10;
            page.Fold.Node.Active = isWide;
            page.Title.Size = isWide ? 76 : 92;
        }
        foreach (var words in new[] { viewer.titleT, viewer.Hint!.Get<Text>()! })
            words.Align = isWide ? TextAlign.Centre : TextAlign.Left;
        if (isWide)
            (viewer.titleT.Size, viewer.titleT.Face, viewer.Hint!.Get<Text>()!.Size) = (34, Face.Figtree600, 34);
        else
            viewer.titleT.Face = Face.Fraunces700;
    }

    /// <summary>Lays out the top of a single page. It fills the screen, so the close button lies on the page.
    /// The reward has a header with the event's name instead.</summary>
    private static void LayHead(PhotoAlbumViewer viewer, Node header, Node heading)
    {
        var hasBar = !WideSheet.IsShown && viewer.Reward.Node.Active;
        header.Get<Panel>()!.Enabled = hasBar;
        heading.Active = hasBar || WideSheet.IsShown;
        viewer.closeButton.Node.GetBelow<Icon>()!.Picture = hasBar ? "back" : "close";
        if (WideSheet.IsShown)
            return;
        const float side = RoundButton.Side;
        if (hasBar)
            RoundButton.Place(viewer.closeButton, Theme.Margin, (Theme.HeaderHeight - side) / 2, side);
        else
            RoundButton.Place(viewer.closeButton, PageLeft + PageWidth - DiscLeft - side, PageTop + DiscTop + World.Current.Longer / 2, side);
    }

    private static AlbumPage Page(Node cover, int side)
    {
        const float rowStep = 464;
        const float shade = 110;
        const float titleLeft = 200;
        var sheet = Lay.Area(cover, "Page", PageLeft, PageTop, PageWidth, 1604, Theme.Action, 36);
        (sheet.Edge, sheet.EdgeColor) = (10, Color.Black.Fade(0.35f));
        Node.Filling("Line", sheet.Node).Add<Shape>(line => (line.TakesHits, line.Paint) = (false, (painter, size) => PaintLine(painter, size, side)));
        var number = Lay.Area(sheet.Node, "Number", DiscLeft, DiscTop, DiscSide, DiscSide, Theme.Veil, DiscSide / 2);
        var title = Lay.Words(sheet.Node, "", titleLeft, 36, PageWidth - 2 * titleLeft, 120, 92, Theme.OnColour, Face.Fraunces700, TextAlign.Centre);
        title.ShrinkTo = 44;
        var fold = Lay.Area(sheet.Node, "Fold", side == 0 ? 1224 - shade : 0, 0, shade, 1440, Color.White);
        var (dark, faint) = (Color.Bytes(4, 20, 34).Fade(0.42f), Color.Bytes(4, 20, 34).Fade(0.08f));
        fold.Gradient =
            side == 0 ? Gradient.Across((0, faint.Fade(0)), (0.6f, faint), (1, dark)) : Gradient.Across((0, dark), (0.4f, faint), (1, faint.Fade(0)));
        (fold.TakesHits, fold.Node.Active) = (false, false);
        return sheet.Node.Add(
            new AlbumPage
            {
                Sheet = sheet,
                Title = title,
                Disc = number,
                Number = Lay.Words(number.Node, "", 0, 0, DiscSide, DiscSide, 62, Theme.OnColour, Face.Figtree700, TextAlign.Centre),
                Photos = [.. Enumerable.Range(0, PhotosAPage).Select(slot => Place(sheet.Node, slot, 78 + slot % 2 * 668, 184 + slot / 2 * rowStep))],
                Fold = fold,
            }
        );
    }

    /// <summary>Paints a fine line along the edge of a page. With two pages open, it continues across the fold.</summary>
    private static void PaintLine(Painter painter, SKSize size, int side)
    {
        const float inset = 20;
        const float radius = 22;
        var (left, right) = (inset, size.Width - inset);
        if (WideSheet.IsShown && side == 0)
            right = size.Width + 2 * radius;
        if (WideSheet.IsShown && side == 1)
            left = -2 * radius;
        painter.Canvas.Save();
        painter.Canvas.ClipRect(SKRect.Create(size));
        painter.Canvas.DrawRoundRect(new SKRect(left, inset, right, size.Height - inset), radius, radius, painter.Stroke(Color.White.Fade(0.2f), 3));
        painter.Canvas.Restore();
    }

    /// <summary>Paints the dashed frame of a missing photograph.</summary>
    private static void PaintFrame(Painter painter, SKSize size)
    {
        const float width = 5;
        const float radius = 10;
        using var dashes = SKPathEffect.CreateDash([15, 10], 0);
        var line = painter.Stroke(Color.White.Fade(0.4f), width);
        line.PathEffect = dashes;
        painter.Canvas.DrawRoundRect(width / 2, width / 2, size.Width - width, size.Height - width, radius, radius, line);
        line.PathEffect = null;
    }

    /// <summary>Builds the camera, which covers the whole screen.</summary>
    public static TakePhoto BuildCamera(Node parent)
    {
        const float width = 960;
        const float height = 600;
        const float view = 560;
        var cover = Node.Filling("Camera", parent);
        Node.Beyond("Ground", cover).Add<Panel>().Color = Color.Bytes(22, 16, 40);
        cover.Active = false;
        var press = cover.Add<Button>(button => (button.Tints, button.AnswersEnter) = (Tints.None, true));
        var sheet = SheetLayer.Build("Both sheets", cover, staysShort: true);
        var scene = new Node("Scene", sheet.Node).Add<RawImage>(image => image.TakesHits = false);
        var shade = new Node("Shade", sheet.Node).Add<Panel>(panel => (panel.Color, panel.TakesHits) = (Color.Black.Fade(0.35f), false));

        var (snap, words, pen) = Print(sheet.Node, width, height);

        // The area in which the camera shakes. In a narrow window, the hand needs the room to the right of it.
        var hands = Node.At("Hands", sheet.Node, 80, 600, 1120, 800).Add<CanvasGroup>();
        var camera = Node.Filling("Held", hands.Node);
        var shutter = Lay.Area(camera, "Shutter", 858, -38, 150, 64, Theme.Wrong, 18);
        // The hand is drawn in the camera's units. The centre of this drawing is the knuckle, where the finger turns.
        var finger = Lay.Glyph(camera, "camera-finger", 790, -290, 960);
        var body = Lay.Area(camera, "Body", 0, 0, 1120, 800, Color.Bytes(44, 52, 74), 60);
        (body.Edge, body.EdgeColor, body.TakesHits) = (16, Color.Bytes(24, 30, 46), false);
        var window = Node.At("Window", body.Node, (1120 - width) / 2, 60, width, view);
        window.Add<Mask>().Radius = 24;
        var seen = Node.Filling("Seen", window).Add<RawImage>(image => image.TakesHits = false);
        var blur = Node.Filling("Blur", window).Add<RawImage>(image => image.TakesHits = false);
        var top = Blade("Upper blade", 1);
        var bottom = Blade("Lower blade", 0);
        Lay.Words(body.Node, StringTable.Get("event_photos.aim"), 60, view + 76, 700, 100, 44, Theme.OnColour, Face.Figtree600);
        Lay.Glyph(camera, "camera-hand", 800, 100, 2200);

        // Enlarge the camera on the wide sheet, and leave room for the finger above it.
        const float larger = 1.25f;
        sheet.Place(hands, (WideSheet.Width - 1120 * larger) / 2, (WideSheet.Height - 800 * larger) / 2 + 40, 1120, 800, larger);
        sheet.LayoutChanged += Fill;
        Fill();

        var flash = Node.Beyond("Flash", cover);
        flash.Add<Panel>(panel => (panel.Color, panel.TakesHits) = (Color.White, false));
        var handWobble = camera.Add<cwAutoHandWobble>(wobble => wobble.Enabled = false);
        var photoSnapCG = snap.Add<CanvasGroup>();
        var whiteOut = flash.Add<CanvasGroup>(group => group.BlocksHits = false);
        var print = Node.At("Picture", snap, 40, 40, width, height).Add<RawImage>(image => image.TakesHits = false);
        var animateHandwriting = words.Node.Add<cwAnimator>(writing => writing.OpenDuration = 1.4f);
        var teletypeText = words.Node.Add<cwAnimateTeletypeText>(writing =>
            (writing.Flow, writing.AttachedPen, writing.PenOffScreenPosition) = (Curve.Linear, pen, new Vector2(2400, -300))
        );
        // Draw the pen above the picture.
        words.Node.ToFront();
        var taking = cover.Add(
            new TakePhoto
            {
                sceneRI = scene,
                campicRI = seen,
                campicLRRI = blur,
                Camera = camera,
                Finger = finger.Rect,
                shutterTop = top,
                shutterBottom = bottom,
                handWobble = handWobble,
                photoSnap = snap,
                photoSnapCG = photoSnapCG,
                whiteOut = whiteOut,
                Print = print,
                descriptionText = words,
                animateHandwriting = animateHandwriting,
                teletypeText = teletypeText,
                shutterButton = shutter.Node.Add<Button>(button => button.Tints = Tints.Default with { Disabled = Color.White }),
            }
        );
        taking.shutterButton.Clicked += taking.TakeSnapshot;
        press.Clicked += taking.Clicked;
        return taking;

        // Scales the background to fill the window, and keeps its proportions.
        void Fill()
        {
            var size = new Vector2(World.Current.View.Width, World.Current.View.Height) / WideSheet.Scale;
            var height = Math.Max(size.Y, size.X / 1.6f);
            var top = WideSheet.IsShown ? (WideSheet.Height - height) / 2 : -World.Current.Longer / 2;
            foreach (var part in new Graphic[] { scene, shade })
                part.Rect.Place((sheet.Rect.Width - height * 1.6f) / 2, top, height * 1.6f, height);
        }

        RectTransform Blade(string name, float side)
        {
            var blade = new Node(name, window);
            blade.Add<Panel>(panel => (panel.Color, panel.TakesHits) = (Color.Bytes(14, 16, 24), false));
            // An open shutter blade is hidden behind the edge of the viewfinder.
            blade.Rect.Attach(new Vector2(0.5f, side), new Vector2(0.5f, side), new Vector2(0, 20 * side - 10), new Vector2(width, 10));
            return blade.Rect;
        }
    }

    /// <summary>Adds the printed photo, and a pen that writes below it.</summary>
    private static (Node Sheet, Text Words, Node Pen) Print(Node parent, float width, float height)
    {
        var snap = new Node("Print", parent);
        snap.Rect.Attach(new Vector2(0.5f), new Vector2(0.5f), default, new Vector2(width + 80, height + 200));
        snap.Add<Panel>(panel =>
        {
            panel.Color = Theme.Paper;
            panel.Radius = 12;
            panel.Shadow = Theme.PopupShadow;
            panel.ShadowBlur = 70;
            panel.TakesHits = false;
        });
        var words = Lay.Words(snap, "", 40, height + 50, width, 130, 76, Theme.Ink, Face.PatrickHand, TextAlign.Centre);
        words.ShrinkTo = 48;
        // The tip of the pen writes the text. The pen comes in from the side, and leaves there.
        var pen = Lay.Glyph(words.Node, "lying-pencil", 0, 0, 260).Node;
        pen.Rect.Attach(new Vector2(0.5f), new Vector2(0, 0.36f), default, new Vector2(260));
        pen.Rect.Rotation = 24;
        return (snap, words, pen);
    }

    private static Photograph Place(Node sheet, int slot, float left, float top)
    {
        var place = Node.At($"Place {slot + 1}", sheet, left, top, PaperWidth, PaperHeight);
        var empty = Lay.Area(place, "Empty", 0, 0, PaperWidth, PaperHeight, Color.Black.Fade(0.16f), 12);
        Node.Filling("Frame", empty.Node).Add<Shape>(static frame => (frame.TakesHits, frame.Paint) = (false, PaintFrame));
        Lay.Glyph(empty.Node, "camera", (PaperWidth - 132) / 2, (PaperHeight - 132) / 2, 132, Color.White.Fade(0.6f));
        var paper = Lay.Card(place, "Paper", 0, 0, PaperWidth, PaperHeight, 6);
        paper.Rect.Rotation = Tilts[slot];
        var photograph = Node.At("Picture", paper.Node, 20, 20, 576, 340).Add<RawImage>(image => image.Uv = new(0, 0.03f, 1, 0.94f));
        var description = Lay.Words(paper.Node, "", 20, 361, 576, 66, 50, Theme.Ink, Face.PatrickHand, TextAlign.Centre);
        description.ShrinkTo = 36;
        // Draw the photo corners as rotated squares, of which only a quarter is inside the edge.
        const float outside = 9;
        const float side = 90;
        var (right, bottom) = (PaperWidth + 2 * outside, PaperHeight + 2 * outside);
        var corners = Node.At("Corners", paper.Node, -outside, -outside, right, bottom);
        corners.Add<Mask>();
        foreach (var (x, y) in new[] { (0f, 0f), (right, 0), (0, bottom), (right, bottom) })
        {
            var tab = Lay.Area(corners, "Tab", x - side / 2, y - side / 2, side, side, Tab);
            (tab.Rect.Rotation, tab.TakesHits) = (45, false);
        }
        return place.Add(
            new Photograph
            {
                paper = paper.Node,
                Placeholder = empty.Node,
                photograph = photograph,
                description = description,
            }
        );
    }

    private static PhotoAlbumMiniPage MiniPage(Node row)
    {
        var sheet = Lay.Area(row, "Small page", 0, 0, 10, 10, Theme.Action, 28);
        sheet.Border = Theme.Chosen;
        return sheet.Node.Add(
            new PhotoAlbumMiniPage
            {
                Sheet = sheet,
                Button = sheet.Node.Add<Button>(button => button.Target = sheet),
                pageNumber = Lay.Words(sheet.Node, "", 18, 12, 40, 44, 36, Theme.OnColour, Face.Figtree700),
                photographs = [.. Enumerable.Range(0, PhotosAPage).Select(_ => Print())],
            }
        );

        RawImage Print()
        {
            var paper = Lay.Area(sheet.Node, "Paper", 0, 0, 10, 10, Theme.Paper, 4);
            paper.TakesHits = false;
            return Node.Filling("Photograph", paper.Node).Add<RawImage>(image => image.TakesHits = false);
        }
    }

    /// <summary>Places the thumbnails side by side below the album, or as tabs at the edge of the open one.</summary>
    private static void LayMiniPages(PhotoAlbumViewer viewer, IReadOnlyList<PhotoAlbumMiniPage> pages)
    {
        const float step = 365.3f;
        const float tabStep = 184;
        const float between = 24;
        const float tabLeft = 16;
        const float tabTop = 16;
        var isWide = WideSheet.IsShown;
        (viewer.Strip.Horizontal, viewer.Strip.Vertical) = (!isWide, isWide);
        foreach (var (index, page) in pages.Index())
        {
            if (isWide)
                page.Sheet.Rect.Place(tabLeft, TabTop(index), 120, 172);
            else
                page.Sheet.Rect.Place(48 + index * step, 0, 344, 324);
            page.Sheet.Radius = isWide ? 18 : 28;
            page.pageNumber.Rect.Place(isWide ? 0 : 18, isWide ? 6 : 12, isWide ? 120 : 40, isWide ? 40 : 44);
            (page.pageNumber.Align, page.pageNumber.Size) = isWide ? (TextAlign.Centre, 34) : (TextAlign.Left, 36);
            foreach (var (slot, photo) in page.photographs.Index())
            {
                var (paper, edge) = (photo.Node.Parent!.Rect, isWide ? 3 : 5);
                if (isWide)
                    paper.Place(9 + slot % 2 * 54, 50 + slot / 2 * 38, 48, 32);
                else
                    paper.Place(68 + slot % 2 * 132, 26 + slot / 2 * 94, 124, 80);
                photo.Rect.Fill(edge, edge, edge, edge);
            }
        }
        var row = viewer.Strip.Content!;
        if (isWide)
            row.Rect.Place(0, 0, viewer.Strip.Rect.Width, Math.Max(viewer.Strip.Rect.Height, TabTop(pages.Count) + tabTop));
        else
            row.Rect.Place(0, 0, Math.Max(World.Width, 96 + pages.Count * step), 324);
        viewer.OpenFrame.Rect.Place(tabLeft - 10, TabTop(viewer.FirstPage) - 10, 140, viewer.FirstPage + 1 < pages.Count ? tabStep + 192 : 192);
        viewer.OpenFrame.Node.Active = isWide;

        static float TabTop(int page) => tabTop + page * tabStep + page / 2 * between;
    }

    private static EventTileBase Tile(Node parent)
    {
        var paper = Lay.Card(parent, "Photograph", 0, 0, 120, 96, 8);
        paper.TakesHits = false;
        return paper.Node.Add(new PhotoTile { image = Node.At("Picture", paper.Node, 8, 8, 104, 72).Add<RawImage>(image => image.TakesHits = false) });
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
            Lay.Area(
                paper.Node,
                "Picture",
                side * 0.08f,
                side * 0.08f,
                side * 0.84f,
                side * 0.66f,
                picture == "sailboat" ? Color.Bytes(150, 214, 236) : Color.Bytes(250, 206, 140)
            ).TakesHits = false;
            Lay.Glyph(paper.Node, "star", side * 0.3f, side * 0.2f, side * 0.4f, Theme.OnColour);
        }
    }
}
