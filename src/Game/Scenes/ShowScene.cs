using System.Numerics;
using SkiaSharp;

namespace Gridwise.Scenes;

/// <summary>Builds the full-screen adverts, with the magazine's own.</summary>
public static class ShowScene
{
    private const float DiscSide = 112;
    private const float DiscLeft = 40;
    private const float Top = 45;
    private const float WordsTop = 1770;
    private const float WideFoot = 1352;
    private const float Corner = 26;
    private const float Inset = 5;

    /// <summary>The shadows of the moving parts. Larger ones would take longer to draw than the parts themselves.</summary>
    private const float ShadeBlur = 36;
    private const float ShadeFall = 14;

    private static readonly Color Foot = Color.Bytes(30, 44, 82);
    private static readonly Color Glow = Color.Bytes(146, 186, 250);
    private static readonly Color Shade = Color.Bytes(10, 18, 44).Fade(0.5f);

    /// <summary>Builds the adverts. Call it after building everything that they are to cover.</summary>
    public static VelmoraRewardedVideo Build(Node scene)
    {
        var stage = Node.Filling("Stage", scene);
        Node.Beyond("Ground", stage).Add<Panel>(ground => ground.Gradient = Gradient.Down(Theme.DeepBlue, Foot));
        var sheet = SheetLayer.Build("Both sheets", stage, staysShort: true);
        var both = sheet.Node;
        // The glow is wider than the page, so in a wider window it must not end at the page's edges.
        const float reach = 880;
        var glow = Node.At("Glow", both, World.Width / 2 - reach, 980 - reach, 2 * reach, 2 * reach)
            .Add<Panel>(glow => (glow.Gradient, glow.TakesHits) = (Gradient.Round((0, Glow.Fade(0.42f)), (1, Glow.Fade(0))), false));
        var show = BuildShow(Node.Filling("Show", both), sheet, out var look);
        var advert = AdvertScene.BuildSheet(Node.Filling("Advert", both), sheet, out var there);
        var mark = AdvertScene.BuildMark(both, DiscLeft, Top + 16, 148, 80, Color.Bytes(20, 32, 62).Fade(0.6f), Theme.OnColour);
        var time = Node.Filling("Time", both);
        var disc = Lay.Area(time, "Progress", DiscLeft, Top, DiscSide, DiscSide, Color.Bytes(20, 32, 62).Fade(0.6f), DiscSide / 2);
        var video = stage.Add(
            new VelmoraRewardedVideo
            {
                Group = stage.Add<CanvasGroup>(),
                Opening = stage.Add<Tween>(tween =>
                {
                    tween.Duration = Theme.ScreenTime;
                    tween.CloseDuration = Theme.Fade;
                    tween.ClosedAlpha = 0;
                    tween.Unscaled = true;
                }),
                Show = show,
                Sheet = advert,
                Mark = mark,
                Progress = time,
                ProgressDisc = Node.At("Ring", disc.Node, 4, 4, DiscSide - 8, DiscSide - 8).Add<Ring>(ring => (ring.Thickness, ring.TakesHits) = (10, false)),
                Sign = Lay.Glyph(disc.Node, "", 26, 26, 60),
                Words = Lay.Words(time, "", 176, Top, 1100, DiscSide, Theme.Body, Theme.OnColour),
            }
        );
        look.Clicked += video.Clicked_Look;
        there.Clicked += video.Clicked_Look;
        var close = RoundButton.Build(both, "close", World.Width - DiscLeft - RoundButton.Side, Top, onPaper: false);
        close.Clicked += video.Clicked_Close;

        const float column = WideDesk.ColumnLeft;
        const float edge = WideDesk.Edge;
        const float side = 96;
        // Centre the glow on the picture.
        sheet.Place(glow, 768 - 1000, 768 - 1000, 2000, 2000);
        sheet.Place(disc, column, edge, DiscSide, DiscSide, side / DiscSide);
        sheet.Place(video.Words, column + side + 24, edge, 840, side);
        sheet.Place(video.Mark.Get<Panel>()!, column, edge + 8, 148, 80);
        sheet.Place(close, 2544, edge, RoundButton.Side, RoundButton.Side, side / RoundButton.Side);
        foreach (var button in new[] { look, there })
            sheet.Place(button, button == there ? column - edge : column, button == there ? WideFoot - edge : WideFoot, WideDesk.ColumnWidth, 136);
        return video;
    }

    private static OwnShow BuildShow(Node layer, SheetLayer sheet, out Button look)
    {
        var (back, backPicture) = Cover(layer, "Back");
        var (front, frontPicture) = Cover(layer, "Front");
        var boards = new[]
        {
            Board(layer, 560, new Vector2(408, 690), 7),
            Board(layer, 560, new Vector2(1128, 690), -6),
            Board(layer, 720, new Vector2(768, 1240), 1),
        };
        var (coverWords, coverSmall, coverTitle) = Words(layer, StringTable.Get("show_new"), "");
        var (boardWords, boardSmall, boardTitle) = Words(layer, StringTable.Get("show_puzzles"), StringTable.Get("show_puzzles.question"));
        var end = Node.Filling("Look", layer);
        // On the page, the title is closer to the cover.
        var lookSmall = Small(end, StringTable.Get("show_new"), 0);
        var show = layer.Add(
            new OwnShow
            {
                Back = back,
                BackPicture = backPicture,
                Front = front,
                FrontPicture = frontPicture,
                Film = Film(front.Node),
                Boards = boards,
                CoverWords = coverWords,
                BoardWords = boardWords,
                Title = coverTitle,
                Look = end.Add<CanvasGroup>(),
                LookTitle = Title(end, "", 1420),
                Promise = Small(end, "", 1528),
            }
        );
        look = PushButton.Build(end, StringTable.Get("show_look"), 368, 1660, 800, Theme.Action, height: 136);
        show.LayWords = () =>
        {
            LayWords(sheet, coverSmall, show.Title, null);
            LayWords(sheet, boardSmall, boardTitle, null);
            lookSmall.Node.Active = WideSheet.IsShown;
            LayWords(sheet, lookSmall, show.LookTitle, show.Promise);
        };
        var places = show.Boards.Select(static board => board.Place).ToArray();
        Vector2[] onWide = [new(392, 428), new(1128, 420), new(768, 1010)];
        sheet.LayoutChanged += () =>
        {
            foreach (var (i, board) in show.Boards.Index())
                board.Place = WideSheet.IsShown ? onWide[i] : places[i];
            show.LayWords();
        };
        return show;
    }

    /// <summary>Places the texts in the wide sheet's column: a small line, a title of up to three lines, and another small text.</summary>
    public static void LayWords(SheetLayer sheet, Text? above, Text title, Text? below, float left = WideDesk.ColumnLeft, float top = 0)
    {
        const float middle = 740;
        const float line = 64;
        const float titleLine = 144;
        const float most = 3 * titleLine;
        const float gap = 12;
        const float width = WideDesk.ColumnWidth;
        var isWide = WideSheet.IsShown;
        title.Wrap = isWide;
        (title.Size, title.LineHeight, title.ShrinkTo) = isWide ? (132, titleLine / 132, 60) : (84, 0, 50);
        foreach (var words in new[] { above, title, below })
            words?.Align = isWide ? TextAlign.Left : TextAlign.Centre;
        foreach (var words in new[] { above, below })
            words?.Size = isWide ? 48 : Theme.Body;
        if (!isWide)
            return;
        var height = Math.Clamp(title.PreferredHeight(width), titleLine, most);
        var begins = middle - top - height / 2 - (above is null ? 0 : line / 2 + gap) - (below is null ? 0 : line / 2 + gap);
        if (above is not null)
        {
            sheet.Place(above, left, begins, width, line);
            begins += line + gap;
        }
        sheet.Place(title, left, begins, width, height);
        if (below is not null)
            sheet.Place(below, left, begins + height + 2 * gap, width, Math.Max(line, below.PreferredHeight(width)));
    }

    /// <summary>Builds a sheet in the size of the cover, filled by a picture.</summary>
    private static (CanvasGroup, RawImage) Cover(Node layer, string name)
    {
        var sheet = Sheet(layer, name, new Vector2(OwnShow.CoverWidth, OwnShow.CoverHeight));
        if (name == "Back")
        {
            var paper = Node.Filling("Paper", sheet.Node);
            // Make the paper slightly smaller than the picture. It is only there for the shadow, and shouldn't be visible at the edges.
            paper.Rect.Fill(Inset, Inset, Inset, Inset);
            paper.Add<Panel>(static paper =>
            {
                paper.Radius = Corner;
                paper.Shadow = Shade;
                paper.ShadowBlur = ShadeBlur;
                paper.ShadowOffset = new Vector2(0, -ShadeFall);
            });
        }
        var window = Node.Filling("Picture", sheet.Node);
        window.Add<Mask>().Radius = Corner;
        return (sheet, Node.Filling("Print", window).Add<RawImage>(static picture => picture.TakesHits = false));
    }

    private static CanvasGroup Film(Node front)
    {
        var film = Node.Filling("Film", front);
        film.ToBack();
        film.Add<Shape>(static glass => (glass.TakesHits, glass.Paint) = (false, PaintGlass));
        return film.Add<CanvasGroup>();
    }

    private static void PaintGlass(Painter painter, SKSize size)
    {
        painter.Canvas.DrawRoundRect(0, 0, size.Width, size.Height, Corner, Corner, painter.Fill(Color.White.Fade(0.13f)));
        painter.Canvas.DrawRoundRect(2, 2, size.Width - 4, size.Height - 4, Corner, Corner, painter.Stroke(Color.White.Fade(0.6f), 4));
    }

    private static ShowBoard Board(Node layer, float size, Vector2 place, float turn)
    {
        var sheet = Sheet(layer, "Puzzle", new Vector2(size));
        var paper = Lay.Area(sheet.Node, "Paper", 0, 0, 10, 10, Theme.Paper, 16);
        paper.Rect.Fill();
        (paper.Shadow, paper.ShadowBlur, paper.ShadowOffset) = (Shade, ShadeBlur, new Vector2(0, -ShadeFall));
        return sheet.Node.Add(
            new ShowBoard
            {
                Group = sheet,
                Size = size,
                Place = place,
                Turn = turn,
                Title = Lay.Words(sheet.Node, "", ShowBoard.Side, 22, size, 72, size * 0.1f, Theme.Ink, Face.Fraunces700),
                Picture = Node.At("Board", sheet.Node, ShowBoard.Side, ShowBoard.Top, size, size).Add<RawImage>(static picture => picture.TakesHits = false),
            }
        );
    }

    /// <summary>Builds an object that moves and rotates around its middle, and is cached as one picture.</summary>
    private static CanvasGroup Sheet(Node layer, string name, Vector2 size)
    {
        var sheet = new Node(name, layer);
        sheet.Rect.Attach(new Vector2(0, 1), new Vector2(0.5f), default, size);
        sheet.Add<Canvas>();
        return sheet.Add<CanvasGroup>();
    }

    private static (CanvasGroup, Text, Text) Words(Node layer, string small, string title)
    {
        var words = Node.Filling("Words", layer);
        return (words.Add<CanvasGroup>(), Small(words, small, WordsTop), Title(words, title, WordsTop + 52));
    }

    private static Text Small(Node parent, string words, float top) =>
        Lay.Words(parent, words, 60, top, World.Width - 120, 52, Theme.Body, Color.White.Fade(0.84f), align: TextAlign.Centre);

    private static Text Title(Node parent, string words, float top)
    {
        var title = Lay.Words(parent, words, 60, top, World.Width - 120, 96, 84, Theme.OnColour, Face.Fraunces700, TextAlign.Centre);
        title.ShrinkTo = 50;
        return title;
    }
}
