using System.Numerics;

namespace Gridwise.Scenes;

/// <summary>Builds the parts that show the player's level: the bar above a page, the strip on the home screen,
/// and the page with all points and achievements.</summary>
public static class ProgressScene
{
    private const float StripWidth = 1440;
    private const float StripHeight = 280;
    private const float BarHeight = 64;
    private const float Inner = 40;
    private const float Gap = 20;

    private static readonly Achievement.CustomTypes[] OtherLadders =
    [
        Achievement.CustomTypes.DailyPages,
        Achievement.CustomTypes.Issues,
        Achievement.CustomTypes.SpecialPage,
        Achievement.CustomTypes.SpecialIssues,
    ];

    private static readonly Color StripGround = Color.Bytes(47, 71, 116);
    private static readonly Color Soft = Color.White.Fade(0.82f);
    private static readonly Color FactSign = Color.Bytes(255, 208, 104);

    /// <param name="layer">The layer for the whole page, above the screens.</param>
    /// <param name="home">The home screen, which gets the strip.</param>
    /// <param name="page">The screen for pages, which gets the bar below its header.</param>
    public static PlayerProgress Build(Node layer, Node home, Node page)
    {
        layer.Add<Canvas>();
        var ground = Node.Filling("Ground", layer);
        ground.Rect.Fill(top: Theme.HeaderHeight);
        ground.Add<Panel>().Color = Theme.DeepBlue;
        var outside = Node.Filling("Outside", ground);
        outside.Rect.Fill(top: -Theme.HeaderHeight);
        outside.Add<HitArea>();
        var place = PanelLayer.Build(layer);
        var sheet = Lay.Area(place.Node, "Progress", 48, 210, StripWidth, 1830, StripGround, Theme.RadiusLarge).Node;
        sheet.Add<Mask>().Radius = Theme.RadiusLarge;

        var progress = layer.Add<PlayerProgress>(progress =>
        {
            progress.Strip = Strip(home);
            progress.StripMotion = progress.Strip.Node.Add<Tween>(tween =>
                (tween.Duration, tween.ClosedAlpha, tween.ClosedScale) = (Theme.Fade, 0, new Vector2(0.97f))
            );
            ClosedBar(progress, page);
            (progress.Sheet, progress.Place) = (sheet, place);
            progress.openClosePanel = layer.Add<Tween>(tween => (tween.Duration, tween.Curve) = (Theme.PanelTime, Curve.Linear));
            progress.Backdrop = ground.Add<CanvasGroup>();
            progress.Head = Head(sheet, "up");
            Fill(progress, sheet);
        });
        outside.Add<Button>(button => (button.Tints, button.TakesFocus) = (Tints.None, false)).Clicked += progress.ClickedClose;
        progress.Strip.More.Clicked += progress.ClickedStrip;
        progress.Strip.Node.Get<Button>()!.Clicked += progress.ClickedStrip;
        progress.ClosedBar.Node.Get<Button>()!.Clicked += progress.ClickedBar;
        progress.Head.More.Clicked += progress.ClickedClose;
        place.Arranged = () =>
        {
            progress.Redraw();
            ground.Get<Panel>()!.Color = place.Left is null ? Theme.DeepBlue : PanelLayer.Shade;
            if (place.Left is null)
                ground.Rect.Fill(top: Theme.HeaderHeight, bottom: World.Height - World.Current.View.Bottom);
            else
                ground.Rect.Place(PanelLayer.Darkened.Left, PanelLayer.Darkened.Top, PanelLayer.Darkened.Width, PanelLayer.Darkened.Height);
            outside.Rect.Fill(top: place.Left is null ? -Theme.HeaderHeight : 0);
        };
        return progress;
    }

    /// <summary>Places the strip. On the wide sheet, it is at the bottom.</summary>
    private static void PlaceStrip(LevelHead strip) => strip.Rect.Place(48, WideSheet.IsShown ? 1208 : 222, StripWidth, StripHeight);

    private static LevelHead Strip(Node home)
    {
        var strip = Lay.Area(home, "Level", 48, 222, StripWidth, StripHeight, StripGround, Theme.RadiusLarge);
        strip.Node.ToBack();
        strip.Node.Add<Button>(button => button.TakesFocus = false);
        var head = Head(strip.Node, "down");
        if (home.Get<SheetLayer>() is not { } sheet)
            return head;
        sheet.LayoutChanged += () => PlaceStrip(head);
        PlaceStrip(head);
        return head;
    }

    private static LevelHead Head(Node parent, string sign)
    {
        var head = Node.At("Head", parent, 0, 0, StripWidth, StripHeight);
        var medal = Node.At("Medal", head, 32, 32, 216, 216);
        Node.At("Gold", medal, 5, 5, 206, 206).Add<Rosette>().TakesHits = false;
        Lay.Area(medal, "Face", 30, 30, 156, 156, Color.Bytes(35, 54, 94), 78).TakesHits = false;
        Lay.Words(medal, StringTable.Get("level_medal"), 30, 54, 156, 36, Theme.Caption, Soft, align: TextAlign.Centre);
        var level = Lay.Words(medal, "0", 34, 82, 148, 90, 84, Theme.OnColour, Face.Figtree700, TextAlign.Centre);
        level.ShrinkTo = 40;
        var next = Lay.Words(head, "", 280, 38, 840, 64, Theme.Heading, Theme.OnColour, Face.Fraunces700);
        next.ShrinkTo = 28;
        var points = Lay.Words(head, "", 1120, 44, 188, 52, Theme.Label, Soft, align: TextAlign.Right);
        var bar = Node.At("Bar", head, 280, 122, 1120, 28).Add<ProgressBar>(bar => (bar.Color, bar.TakesHits) = (Theme.TrackOnColour, false));
        var facts = Node.At("Facts", head, 276, 174, 1124, 60);
        facts.Add<HorizontalGroup>(group => (group.Align, group.GivesWidth) = (Align.MiddleLeft, true));
        return parent.Add(
            new LevelHead
            {
                Bar = head.Add(
                    new BrightnessBar
                    {
                        progressBar = bar,
                        LevelNumber = level,
                        PointsToNextLevel = next,
                    }
                ),
                More = RoundButton.Build(head, sign, 1332, 33, false, 72),
                WithinLevel = points,
                Puzzles = Fact(facts, "tick", "level_puzzles"),
                Days = Fact(facts, "calendar", "level_days"),
                Weeks = Fact(facts, "star", "level_weeks"),
                Specials = Fact(facts, "trophy", "level_specials"),
            }
        );
    }

    /// <summary>Adds one of the numbers to the line. The remaining width is distributed between them.</summary>
    private static LevelHead.Fact Fact(Node facts, string sign, string words)
    {
        if (facts.Children.Count > 0)
            new Node("Room", facts).Add<LayoutItem>(item => (item.PreferredWidth, item.FlexibleWidth) = (20, 1));
        var row = Node.At(words, facts, 0, 0, 10, 60);
        row.Add<HorizontalGroup>(group => (group.Align, group.GivesWidth, group.Spacing) = (Align.MiddleLeft, true, 14));
        Lay.RowGlyph(row, sign, 48, FactSign);
        var count = Lay.Words(row, "0", 0, 0, 10, 60, 44, Theme.OnColour, Face.Figtree700);
        var unit = Lay.Words(row, "", 0, 0, 10, 60, 30, Soft);
        // After some years, the numbers fill the line, and everything in it shrinks.
        (count.ShrinkTo, unit.ShrinkTo) = (26, 18);
        return new LevelHead.Fact(count, unit, words);
    }

    private static void ClosedBar(PlayerProgress progress, Node page)
    {
        var sheet = SheetLayer.Build("Level's place", page);
        sheet.Node.Index = page.GetBelow<Header>()?.Node.Index ?? 0;
        var ground = Lay.Area(sheet.Node, "Level", 0, Theme.HeaderHeight, World.Width, BarHeight, Theme.DeepBlue);
        ground.Node.Add<Button>(button => (button.Tints, button.TakesFocus) = (Tints.None, false));
        var pressed = Node.Filling("Pressed", ground.Node);
        pressed.Add<HitArea>();
        var star = Lay.Glyph(ground.Node, "star", 45, 14, 36, Theme.Done);
        var level = Lay.Words(ground.Node, "", 93, 0, 160, BarHeight, 30, Theme.OnColour);
        level.ShrinkTo = 22;
        var bar = Node.At("Bar", ground.Node, 260, 24, 700, 16).Add<ProgressBar>(bar => (bar.Color, bar.TakesHits) = (Color.White.Fade(0.2f), false));
        var next = Lay.Words(ground.Node, "", 980, 0, 511, BarHeight, 30, Theme.OnColour, align: TextAlign.Right);
        next.ShrinkTo = 20;
        progress.ClosedBar = ground;
        progress.brightnessBar = ground.Node.Add(
            new BrightnessBar
            {
                progressBar = bar,
                LevelDescription = level,
                PointsToNextLevel = next,
            }
        );
        sheet.LayoutChanged += Turned;
        Turned();

        // On the wide sheet, the bar is beside the tiles, and drawn in ink on the page's background.
        void Turned()
        {
            const float wordsHeight = 44;
            const float barTop = 56;
            var isWide = WideSheet.IsShown;
            (ground.Enabled, star.Node.Active, pressed.Active) = (!isWide, !isWide, isWide);
            (level.Size, next.Size) = isWide ? (32, 32) : (30, 30);
            (level.Color, next.Color, bar.Color) = isWide
                ? (Theme.Ink, Theme.InkSoft, Theme.Ink.Fade(0.13f))
                : (Theme.OnColour, Theme.OnColour, Color.White.Fade(0.2f));
            if (isWide)
            {
                ground.Rect.Place(PageHead.Left, 276, PageHead.Width, barTop + 16);
                level.Rect.Place(0, 0, 136, wordsHeight);
                next.Rect.Place(156, 0, PageHead.Width - 156, wordsHeight);
                bar.Rect.Place(0, barTop, PageHead.Width, 16);
            }
            else
            {
                ground.Rect.Place(0, Theme.HeaderHeight, World.Width, BarHeight);
                level.Rect.Place(93, 0, 160, BarHeight);
                next.Rect.Place(980, 0, 511, BarHeight);
                bar.Rect.Place(260, 24, 700, 16);
            }
        }
    }

    private static void Fill(PlayerProgress progress, Node sheet)
    {
        const float laddersTop = 776;
        var viewport = Node.Filling("Page", sheet);
        viewport.Rect.Fill(top: StripHeight);
        var kinds = PuzzleKinds.Playable.Order().ToList();
        var rows = (kinds.Count + OtherLadders.Length + 1) / 2;
        var below = laddersTop + 118 + rows * (AchievementCard.Height + Gap);
        var content = new Node("Content", viewport);
        content.Rect.Attach(new Vector2(0.5f, 1), new Vector2(0.5f, 1), default, new Vector2(StripWidth, below + 70 + StatisticsScene.Height + 80));
        progress.verticalScroller = viewport.Add<ScrollView>(view => view.Content = content);
        viewport.Add(new ScrollFade { View = progress.verticalScroller, Ground = StripGround });

        progress.xpPoints = Lay.Words(content, "", Inner, 8, 1360, 70, Theme.Heading, Theme.OnColour, Face.Fraunces700);
        Sources(progress, content, 94);
        Medals(progress, content, 402);
        Ladders(progress, content, laddersTop, kinds);

        Lay.Words(content, StringTable.Get("statistics_title"), Inner, below, 500, 70, Theme.Heading, Theme.OnColour, Face.Fraunces700);
        progress.Statistics = StatisticsScene.Build(
            content,
            below + 70,
            StatisticsScene.Height,
            StripGround,
            (StringTable.Get("statistics_pages"), 1, null),
            (StringTable.Get("statistics_puzzles"), 1, null),
            (StringTable.Get("statistics_issues"), 1, null),
            (StringTable.Get("statistics_achievements"), 1, null)
        );
    }

    /// <summary>Adds a tile for everything that gives points for the level.</summary>
    private static void Sources(PlayerProgress progress, Node content, float top)
    {
        const float width = 325;
        const float height = 132;
        var grid = Grid(content, top, new Vector2(width, height), 4);
        progress.Sources =
        [
            Source("tick", StringTable.Get("level_from.puzzles"), static all => (all.XP_Puzzles, all.XP_Puzzles_Points)),
            Source("calendar", StringTable.Get("level_from.days"), static all => (all.XP_Days, all.XP_Days_Points)),
            Source("star", StringTable.Get("level_from.weeks"), static all => (all.XP_Weeks, all.XP_Weeks_Points)),
            Source("trophy", StringTable.Get("level_from.months"), static all => (all.XP_Months, all.XP_Months_Points)),
            Source("chart", StringTable.Get("level_from.years"), static all => (all.XP_MonthsX12, all.XP_MonthsX12_Points)),
            Source("bolt", StringTable.Get("level_from.pages"), static all => (all.XP_SpecialPages, all.XP_SpecialPages_Points)),
            Source("gift", StringTable.Get("level_from.specials"), static all => (all.XP_SpecialIssues, all.XP_SpecialIssues_Points)),
            Source("flag", StringTable.Get("level_from.events"), static all => (all.XP_Events, all.XP_Events_Points)),
        ];

        PointsSource Source(string sign, string what, Func<Statistics, (int, int)> read)
        {
            var card = Lay.Area(grid, what, 0, 0, width, height, Theme.OnColourDark, Theme.RadiusMedium).Node;
            Lay.Glyph(card, sign, 22, 20, 48, FactSign);
            var count = Lay.Words(card, "0", 84, 14, 100, 60, 44, Theme.OnColour, Face.Figtree700);
            var points = Lay.Words(card, "0", 196, 14, 107, 60, Theme.Label, Theme.GoldOnColour, Face.Figtree700, TextAlign.Right);
            count.ShrinkTo = points.ShrinkTo = 20;
            Lay.Words(card, what, 24, 80, 280, 40, 30, Soft);
            return card.Add(
                new PointsSource
                {
                    Count = count,
                    Points = points,
                    Read = read,
                }
            );
        }
    }

    /// <summary>Adds a card for each kind of puzzle and for the other things that have levels of their own.</summary>
    private static void Ladders(PlayerProgress progress, Node content, float top, IEnumerable<PuzzleType> kinds)
    {
        Lay.Words(content, StringTable.Get("ladder_title"), Inner, top, 500, 70, Theme.Heading, Theme.OnColour, Face.Fraunces700);
        progress.achievementBriefText1 = Lay.Words(content, "", 520, top + 6, 880, 60, 30, Soft, align: TextAlign.Right);
        var cards = Grid(content, top + 86, new Vector2(AchievementCard.Width, AchievementCard.Height), 2);
        progress.achievements = [.. kinds.Select(kind => Ladder(row => row.Count(kind))), .. OtherLadders.Select(other => Ladder(row => row.Count(other)))];

        Achievement Ladder(Action<Achievement> count)
        {
            var row = AchievementCard.Build(cards);
            count(row);
            return row;
        }
    }

    /// <summary>Adds the medals of finished events, in a row that scrolls.</summary>
    private static void Medals(PlayerProgress progress, Node content, float top)
    {
        const float width = 325;
        const float height = 250;
        Lay.Words(content, StringTable.Get("event_medals"), Inner, top, 700, 70, Theme.Heading, Theme.OnColour, Face.Fraunces700);
        var none = Lay.Area(content, "No medals", Inner, top + 86, 1360, height, Theme.OnColourDark, Theme.RadiusMedium);
        Lay.Glyph(none.Node, "flag", (1360 - 96) / 2, 46, 96, Soft.Fade(0.4f));
        Lay.Words(none.Node, StringTable.Get("event_medals.none"), 0, 158, 1360, 50, Theme.Label, Soft, align: TextAlign.Centre);
        progress.noAwardedEvents = none.Node;
        // Extend the row to the panel's edge, so that part of a fifth medal is visible.
        var view = Node.At("Medals", content, Inner, top + 86, StripWidth - Inner, height);
        view.Add<Mask>();
        var strip = Lay.Strip(view, StripWidth - Inner);
        strip.WheelStep = 0;
        var row = strip.Content!;
        row.Add<HorizontalGroup>(group => (group.Spacing, group.Padding) = (Gap, new Padding(0, 0, Inner, 0)));
        row.Add<FitContent>(fit => fit.Width = Fit.Preferred);
        progress.MakeMedal = () =>
        {
            var card = Lay.Area(row, "Medal", 0, 0, width, height, Theme.OnColourDark, Theme.RadiusMedium);
            Node.At("Gold", card.Node, (width - 150) / 2, 16, 150, 150).Add<Rosette>(gold => gold.TakesHits = false);
            var medal = card.Node.Add(
                new AwardedEvent
                {
                    EventType = Lay.Glyph(card.Node, "", (width - 84) / 2, 49, 84),
                    EventIcon = Node.At("Picture", card.Node, (width - 84) / 2, 49, 84, 84).Add<RawImage>(picture => picture.TakesHits = false),
                    TitleText = Lay.Words(card.Node, "", 16, 174, width - 32, 64, 30, Theme.OnColour, Face.Figtree700, TextAlign.Centre),
                }
            );
            (medal.TitleText.Wrap, medal.TitleText.ShrinkTo) = (true, 22);
            card.Node.Add<Button>(button => button.Target = card).Clicked += () => progress.Clicked_ShowEventDetails(medal.ID);
            return medal;
        };
    }

    /// <summary>Builds the popup with the story of a medal's event.</summary>
    public static EventDetails BuildDetails(Node layer)
    {
        const float width = 1120;
        const float height = 1180;
        const float picture = 560;
        const float pictureWidth = picture * 4 / 3;
        var panel = PopupFrame.Build<EventDetails>(layer, "Event details", height, width);
        (panel.Motion.Duration, panel.Motion.ClosedScale) = (0.5f, new Vector2(0.02f));
        panel.Title = PopupFrame.Title(panel, "");
        panel.Picture = Node.At("Picture", panel.Node, (width - pictureWidth) / 2, 170, pictureWidth, picture).Add<RawImage>();
        panel.Sign = Lay.Glyph(panel.Node, "", (width - 400) / 2, 250, 400);
        panel.Look = PushButton.Build(panel.Node, StringTable.Get("event_album"), (width - 480) / 2, 170 + picture - 140, 480, Theme.Action);
        panel.Look.Clicked += panel.Clicked_Look;
        panel.Description = PopupFrame.Paragraph(panel, "", 170 + picture + 24, 200);
        PopupFrame.Buttons(panel, (StringTable.Get("level_exit"), Theme.Action, panel.Clicked_Exit));
        panel.Node.Active = false;
        return panel;
    }

    private static Node Grid(Node content, float top, Vector2 cell, int columns)
    {
        var grid = Node.At("Grid", content, Inner, top, 1360, 10);
        grid.Add<GridGroup>(group => (group.CellSize, group.Spacing, group.Columns) = (cell, new Vector2(Gap), columns));
        return grid;
    }
}
