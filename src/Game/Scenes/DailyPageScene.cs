using System.Numerics;

namespace Gridwise.Scenes;

/// <summary>Builds the screen for pages: the header, two views of a page for turning, and the footer with the arrows.</summary>
public static class DailyPageScene
{
    public const float TilesTop = 284;

    private const float TilesHeight = 1616;
    private const float FootTop = 1908;
    private const float Side = 45;
    private const float ArrowSide = 88;
    private const float FootHeight = World.Height - FootTop;
    private const float TilesAPage = 16;

    /// <summary>The bottom of the bars below the header. The part below shrinks to make space for a banner.</summary>
    private const float BarsEnd = 266;

    /// <summary>The width of the background that is visible on each side of a shrunken page.</summary>
    public const float SideGround = 72;

    /// <summary>Builds the screen in a layer that fills the canvas and can be disabled as a whole.</summary>
    public static DailyPageScreen Build(Node layer)
    {
        var canvas = layer.Get<Canvas>() ?? layer.Add<Canvas>();
        var group = layer.Get<CanvasGroup>() ?? layer.Add<CanvasGroup>();
        var desk = layer.Add<Panel>();
        desk.Color = Theme.PageDesk;
        var swipe = layer.Add<PageSwipe>();
        var wide = WideSheet.Build(layer, Theme.Page);
        var both = SheetLayer.Build("Pages", layer);
        var sheet = new Node("Sheet", both.Node);
        HangSheet(sheet);
        // On the wide sheet, clip the pages to their part while they turn.
        var window = Node.Filling("Window", sheet).Add<Mask>();
        var views = Node.Filling("Views", window.Node);
        var second = BuildView(views, "Other page", canvas);
        var first = BuildView(views, "Page", canvas);
        second.Node.Active = false;
        var cover = Node.Filling("Cover of turning pages", sheet);
        cover.Add<HitArea>();
        cover.Active = false;
        var foot = BuildFoot(sheet, out var back, out var forward);
        var banner = AdvertScene.BuildStrip(layer, sheet, BarsEnd);
        var notice = BuildNotice(layer);
        var header = HeaderScene.Build(layer, Header.BarMode.DailyPage);
        var hot = BuildBanner(layer);
        first.header = second.header = header;
        first.HotOffThePress = second.HotOffThePress = hot;
        var (issueName, issueCover, issueProgress) = FooterScene.Build(foot.Node, Side + ArrowSide, 1939 - FootTop);
        var screen = layer.Add(
            new DailyPageScreen
            {
                ScreenHeader = header,
                barMode = Header.BarMode.DailyPage,
                dailyPage = first,
                dailyPage2 = second,
                pageSwipe = swipe,
                canvasGroup = group,
                TurningCover = cover,
                Foot = foot,
                Desk = desk,
                cantTurn = notice,
                TurnButtons = [back, forward],
                WideGround = wide.Ground,
                WideIssueName = BuildIssueName(wide.Paper),
                IssueName = issueName,
                IssueCover = issueCover,
                IssueProgress = issueProgress,
            }
        );
        QuizScene.Build(layer, screen);
        back.Clicked += screen.TurnBack;
        forward.Clicked += screen.TurnForward;
        screen.Column = PageColumnScene.Build(wide.Paper, screen);
        banner.ComesOrGoes += () =>
        {
            PlaceFoot(screen, WideSheet.IsShown);
            screen.Column.Refresh();
        };
        both.LayoutChanged += layer
            .Add(
                new PageSheet
                {
                    Screen = screen,
                    Window = window,
                    Views = views,
                }
            )
            .Lay;
        return screen;
    }

    /// <summary>Builds the view of one page: the background, the lines between the columns, and a tile for each cell.</summary>
    public static DailyPage BuildView(
        Node parent,
        string name,
        Canvas? canvas = null,
        float top = TilesTop,
        float width = World.Width,
        float height = TilesHeight
    )
    {
        var view = new Node(name, parent);
        PlaceView(view, top, width, height);
        view.Add<CanvasGroup>();
        var ground = Lay.Area(view, "Ground", 0, 0, 10, 10, Theme.Page);
        Spread(ground.Rect);
        var completedGround = Lay.Area(view, "Ground of a completed page", 0, 0, 10, 10, Theme.Page);
        Spread(completedGround.Rect, SideGround);
        completedGround.Gradient = Gradient.Down(Theme.Done.Fade(0.15f), Theme.Done);
        completedGround.TakesHits = false;
        var tiles = new Node("Tiles", view);
        tiles.Rect.Size = view.Rect.Size;
        tiles.Add<ArrowList>();
        var rules = Node.Filling("Rules", tiles).Add<ColumnRules>();
        var page = view.Add(
            new DailyPage
            {
                puzzleContainer = tiles,
                pageBackdrop = ground,
                Rules = rules,
                screenCanvas = canvas,
                completedGround = completedGround.Node.Add<CanvasGroup>(),
                completedPlaque = BuildPlaque(view),
                dailySnippet = PuzzleTileScene.BuildSnippet(tiles),
                moreGamesPanel = PuzzleTileScene.BuildOffers(tiles),
            }
        );
        var pool = new List<Puzzle_Panel>();
        while (pool.Count < TilesAPage)
            pool.Add(PuzzleTileScene.Build(tiles, page));
        page.panelsPool = pool;
        return page;
    }

    /// <summary>Sets the pivot of the object that contains tiles and footer, so that it shrinks towards the header.</summary>
    public static void HangSheet(Node sheet)
    {
        sheet.Rect.Pivot = new Vector2(0.5f, 1 - BarsEnd / (World.Height + World.Current.Longer));
        sheet.Rect.Fill();
    }

    /// <summary>The grid for a page's tiles outside the wide sheet.</summary>
    public static PageGrid Grid => PageGrid.For(new(World.Width, TilesHeight + World.Current.Longer));

    /// <summary>Places a view between header and footer. The footer is lower in a narrow window.</summary>
    public static void PlaceOnPage(Node view) => PlaceView(view, height: TilesHeight + World.Current.Longer);

    public static void PlaceView(Node view, float top = TilesTop, float width = World.Width, float height = TilesHeight) =>
        view.Rect.Attach(new Vector2(0.5f, 1), new Vector2(0.5f, 1), new Vector2(0, -top), new Vector2(width, height));

    /// <summary>Extends a page's background slightly below the header and the footer, so that there is no gap.</summary>
    public static void Spread(RectTransform ground, float sides = 0) =>
        ground.Fill(-sides, Theme.HeaderHeight - TilesTop - 4, -sides, TilesTop + TilesHeight - FootTop - 4);

    private static Node BuildPlaque(Node view)
    {
        var plaque = Lay.Card(view, "Page complete", 0, 0, 640, 112, 56);
        plaque.Rect.Attach(new Vector2(0.5f, 0), new Vector2(0.5f), new Vector2(0, 62), new Vector2(640, 112));
        Lay.Glyph(plaque.Node, "trophy", 76, 24, 64, Theme.Done);
        Lay.Words(plaque.Node, StringTable.Get("page_complete"), 164, 0, 440, 108, Theme.Heading, Theme.Ink, Face.Fraunces700).ShrinkTo = 36;
        plaque.Node.Active = false;
        return plaque.Node;
    }

    private static Text BuildIssueName(Node paper)
    {
        var name = Lay.Words(paper, "", PageHead.Left + 104, 1392, PageHead.Width - 208, 96, 42, Theme.Ink, Face.Fraunces700, TextAlign.Centre);
        (name.Wrap, name.ShrinkTo, name.LineHeight) = (true, 28, 1.1f);
        return name;
    }

    private static Panel BuildFoot(Node layer, out Button back, out Button forward)
    {
        var foot = Lay.Area(layer, "Foot", 0, FootTop, World.Width, FootHeight, Theme.Page);
        Lay.Area(foot.Node, "Rule", Side, 1918 - FootTop, World.Width - Side * 2, 4, Theme.Ink);
        Lay.Area(foot.Node, "Thin rule", Side, 1926 - FootTop, World.Width - Side * 2, 2, Theme.Ink);
        back = Arrow("left");
        forward = Arrow("right");
        PlaceArrows([back, forward], Side, 1945 - FootTop, World.Width - 2 * Side, ArrowSide);
        return foot;

        Button Arrow(string sign)
        {
            var disc = Lay.Area(foot.Node, sign == "left" ? "Page before" : "Page after", 0, 0, ArrowSide, ArrowSide, Theme.Action, ArrowSide / 2);
            Lay.Glyph(disc.Node, sign, 20, 20, 48, Theme.OnColour);
            return disc.Node.Add<Button>(button => button.Target = disc);
        }
    }

    /// <summary>Places the footer: at the bottom of the page, or with its parts in the wide sheet's column.</summary>
    public static void PlaceFoot(DailyPageScreen screen, bool isWide)
    {
        var foot = screen.Foot;
        foot.Enabled = !isWide;
        foreach (var rule in foot.Node.Children.Where(static part => part.Children.Count == 0))
            rule.Active = !isWide;
        if (isWide)
        {
            foot.Rect.Place(0, 0, WideSheet.Width, WideSheet.Height);
            PlaceArrows(screen.TurnButtons, PageHead.Left, 1392, PageHead.Width, 96);
        }
        else
        {
            foot.Rect.Place(0, FootTop + World.Current.Longer, World.Width, FootHeight);
            PlaceArrows(screen.TurnButtons, Side, 1945 - FootTop, World.Width - 2 * Side, ArrowSide);
        }
        FooterScene.Place(foot.Node.GetBelow<Footer>()!, isWide, Side + ArrowSide, 1939 - FootTop);
    }

    private static void PlaceArrows(Button[] arrows, float left, float top, float width, float side)
    {
        Lay.Scaled(arrows[0].Rect, left, top, ArrowSide, ArrowSide, side / ArrowSide);
        Lay.Scaled(arrows[1].Rect, left + width - side, top, ArrowSide, ArrowSide, side / ArrowSide);
    }

    private static Toast BuildNotice(Node layer)
    {
        var pill = Lay.Card(WidePlace.Layer(layer), "Can't turn", 168, 1780, 1200, 104, 52);
        pill.Node.Add(
            new WidePlace
            {
                OnPage = new(World.Width / 2, 1832),
                OnSheet = new(1044, 1400),
                Down = 1,
            }
        );
        pill.Color = Theme.Ink;
        pill.TakesHits = false;
        pill.Node.Add<CanvasGroup>().BlocksHits = false;
        var words = Lay.Words(pill.Node, "", 40, 0, 1120, 104, Theme.Body, Theme.OnColour, Face.Figtree600, TextAlign.Centre);
        pill.Node.Active = false;
        return pill.Node.Add<Toast>(notice =>
        {
            notice.Stays = 2.4f;
            notice.Words = words;
            notice.Notice = pill.Node.Add<Tween>(tween =>
            {
                tween.Duration = Theme.Fade;
                tween.ClosedAlpha = 0;
            });
            notice.Notice.Set(false);
        });
    }

    /// <summary>Builds the banner with today's front page, which is shown for a moment.</summary>
    private static Toast BuildBanner(Node layer)
    {
        // Let clicks through to the tiles behind.
        var ground = Node.Filling("Hot off the press", layer);
        ground.Add<CanvasGroup>().BlocksHits = false;
        Lay.Dim(ground);
        ground.Active = false;
        var sheet = Lay.Card(WidePlace.Layer(ground), "Front page", 218, 760, 1100, 520, Theme.RadiusLarge).Node;
        sheet.Add(WidePlace.InMiddle(1020));
        Lay.Area(sheet, "Rule", 60, 60, 980, 4, Theme.Ink);
        Lay.Area(sheet, "Thin rule", 60, 68, 980, 2, Theme.Ink);
        Lay.Words(sheet, StringTable.Get("page_hot"), 40, 96, 1020, 130, 108, Theme.Ink, Face.Fraunces700, TextAlign.Centre);
        Lay.Words(sheet, StringTable.Get("page_hot.detail"), 40, 250, 1020, 60, Theme.Body, Theme.InkSoft, Face.Figtree500, TextAlign.Centre);
        Lay.Glyph(sheet, "token", 494, 340, 112);
        Lay.Area(sheet, "Lower rule", 60, 476, 980, 2, Theme.Ink);
        var tween = sheet.Add<Tween>(tween =>
        {
            tween.Duration = Theme.PanelTime;
            tween.ClosedScale = new Vector2(0.6f);
            tween.ClosedRotation = -8;
            tween.OpenRotation = -2;
            tween.ClosedAlpha = 0;
        });
        return ground.Add<FrontPage>(banner => (banner.Notice, banner.Stays) = (tween, Theme.PanelTime + 1.4f));
    }
}
