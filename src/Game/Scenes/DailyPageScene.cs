using System.Numerics;

namespace Gridwise.Scenes;

/// <summary>The page screen: header, two views of a page that can be turned, and the foot with its arrows.</summary>
public static class DailyPageScene
{
    private const float TilesTop = 284, TilesHeight = 1616, FootTop = 1908, Side = 45, ArrowSide = 88;
    private const float TilesAPage = 16;

    /// <summary>Below the header's bars; from here on a page shrinks when a banner comes.</summary>
    private const float BarsEnd = 266;

    /// <summary>What a shrunken page shows of its ground at each side.</summary>
    private const float SideGround = 72;

    /// <summary>Builds the screen into a layer that fills the canvas and can be switched off as a whole.</summary>
    public static DailyPageScreen Build(Node layer)
    {
        var canvas = layer.Get<Canvas>() ?? layer.Add<Canvas>();
        var group = layer.Get<CanvasGroup>() ?? layer.Add<CanvasGroup>();
        var desk = layer.Add<Panel>();
        desk.Color = Theme.PageDesk;
        var swipe = layer.Add<PageSwipe>();
        var sheet = new Node("Sheet", layer);
        sheet.Rect.Pivot = new Vector2(0.5f, 1 - BarsEnd / World.Height);
        sheet.Rect.Fill();
        var second = BuildView(sheet, "Other page", canvas);
        var first = BuildView(sheet, "Page", canvas);
        second.Node.Active = false;
        var cover = Node.Filling("Cover of turning pages", sheet);
        cover.Add<HitArea>();
        cover.Active = false;
        var foot = BuildFoot(sheet, out var back, out var forward);
        AdvertScene.BuildStrip(layer, sheet, World.Height - BarsEnd);
        var notice = BuildNotice(layer);
        var header = HeaderScene.Build(layer, Header.BarMode.DailyPage);
        var banner = BuildBanner(layer);
        first.header = second.header = header;
        first.HotOffThePress = second.HotOffThePress = banner;
        var screen = layer.Add<DailyPageScreen>(screen =>
        {
            screen.ScreenHeader = header;
            screen.barMode = Header.BarMode.DailyPage;
            screen.dailyPage = first;
            screen.dailyPage2 = second;
            screen.pageSwipe = swipe;
            screen.canvasGroup = group;
            screen.TurningCover = cover;
            (screen.Foot, screen.Desk) = (foot, desk);
            screen.cantTurn = notice;
            screen.TurnButtons = [back, forward];
            (screen.IssueName, screen.IssueCover, screen.IssueProgress) = FooterScene.Build(foot.Node, Side + ArrowSide, 1939 - FootTop);
        });
        QuizScene.Build(layer, screen);
        back.Clicked += screen.TurnBack;
        forward.Clicked += screen.TurnForward;
        return screen;
    }

    /// <summary>One page: its ground, the rules between the columns, and a tile for each cell.</summary>
    public static DailyPage BuildView(Node parent, string name, Canvas? canvas = null, float top = TilesTop, float width = World.Width, float height = TilesHeight)
    {
        var view = new Node(name, parent);
        view.Rect.Hang(new Vector2(0.5f, 1), new Vector2(0.5f, 1), new Vector2(0, -top), new Vector2(width, height));
        view.Add<CanvasGroup>();
        var ground = Lay.Area(view, "Ground", 0, 0, 10, 10, Theme.Page);
        Spread(ground);
        var completedGround = Lay.Area(view, "Ground of a completed page", 0, 0, 10, 10, Theme.Page);
        Spread(completedGround, SideGround);
        completedGround.Gradient = Gradient.Down(Theme.Done.Fade(0.15f), Theme.Done);
        completedGround.TakesHits = false;
        var tiles = new Node("Tiles", view);
        tiles.Rect.Size = view.Rect.Size;
        tiles.Add<ArrowList>();
        var rules = Node.Filling("Rules", tiles).Add<ColumnRules>();
        var page = view.Add<DailyPage>(page =>
        {
            page.puzzleContainer = tiles;
            page.pageBackdrop = ground;
            page.Rules = rules;
            page.screenCanvas = canvas;
            page.completedGround = completedGround.Node.Add<CanvasGroup>();
            page.completedPlaque = BuildPlaque(view);
            page.dailySnippet = PuzzleTileScene.BuildSnippet(tiles);
            page.moreGamesPanel = PuzzleTileScene.BuildOffers(tiles);
        });
        var pool = new List<Puzzle_Panel>();
        while (pool.Count < TilesAPage) pool.Add(PuzzleTileScene.Build(tiles, page));
        page.panelsPool = pool;
        return page;
    }

    /// <summary>Up to the header and down to the foot, and a little below both, so that no seam shows.</summary>
    private static void Spread(Panel ground, float sides = 0) => ground.Rect.Fill(-sides, Theme.HeaderHeight - TilesTop - 4, -sides, TilesTop + TilesHeight - FootTop - 4);

    private static Node BuildPlaque(Node view)
    {
        var plaque = Lay.Card(view, "Page complete", 0, 0, 640, 112, 56);
        plaque.Rect.Hang(new Vector2(0.5f, 0), new Vector2(0.5f), new Vector2(0, 62), new Vector2(640, 112));
        Lay.Glyph(plaque.Node, "trophy", 76, 24, 64, Theme.Done);
        Lay.Words(plaque.Node, StringTable.Get("page_complete"), 164, 0, 440, 108, Theme.Heading, Theme.Ink, Face.Fraunces700);
        plaque.Node.Active = false;
        return plaque.Node;
    }

    private static Panel BuildFoot(Node layer, out Button back, out Button forward)
    {
        var foot = Lay.Area(layer, "Foot", 0, FootTop, World.Width, World.Height - FootTop, Theme.Page);
        Lay.Area(foot.Node, "Rule", Side, 1918 - FootTop, World.Width - Side * 2, 4, Theme.Ink);
        Lay.Area(foot.Node, "Thin rule", Side, 1926 - FootTop, World.Width - Side * 2, 2, Theme.Ink);
        back = Arrow("left", Side);
        forward = Arrow("right", World.Width - Side - ArrowSide);
        return foot;

        Button Arrow(string sign, float left)
        {
            var disc = Lay.Area(foot.Node, sign == "left" ? "Page before" : "Page after", left, 1945 - FootTop, ArrowSide, ArrowSide, Theme.Action, ArrowSide / 2);
            Lay.Glyph(disc.Node, sign, 20, 20, 48, Theme.OnColour);
            return disc.Node.Add<Button>(button => button.Target = disc);
        }
    }

    private static PassingNotice BuildNotice(Node layer)
    {
        var pill = Lay.Card(layer, "Can't turn", 168, 1780, 1200, 104, 52);
        pill.Color = Theme.Ink;
        pill.TakesHits = false;
        pill.Node.Add<CanvasGroup>().BlocksHits = false;
        var words = Lay.Words(pill.Node, "", 40, 0, 1120, 104, Theme.Body, Theme.OnColour, Face.Figtree600, TextAlign.Centre);
        pill.Node.Active = false;
        return pill.Node.Add<PassingNotice>(notice =>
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

    /// <summary>Today's front page, held before the player for a moment.</summary>
    private static PassingNotice BuildBanner(Node layer)
    {
        // A press on a tile behind it is meant for the tile.
        var ground = Node.Filling("Hot off the press", layer);
        ground.Add<CanvasGroup>().BlocksHits = false;
        ground.Add<Panel>().Color = Theme.Backdrop;
        ground.Active = false;
        var sheet = Lay.Card(ground, "Front page", 218, 760, 1100, 520, Theme.RadiusLarge).Node;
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
