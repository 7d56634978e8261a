using System.Numerics;

namespace Gridwise.Scenes;

/// <summary>Builds the month on the home screen: its days and today's large button, and in the open panel the search and the statistics.</summary>
public static class CalendarScene
{
    private const float Left = 28;
    private const float Width = 1000;
    private const float Height = 660;
    private const float BarTop = 8;
    private const float DaysTop = 68;
    private const float TodayLeft = 1064;
    private const float TodayWidth = 340;
    private const float TodayHeight = 684;
    private const float TodayTop = 28;
    private const float TodayOpenTop = 104;
    private const float KindWidth = 180;
    private const float KindHeight = 124;
    private const float KindStepX = 196;
    private const float KindStepY = 140;
    private const float KindsLeft = 42;
    private const float KindsTop = 820;
    private const int KindsInRow = 7;

    private const float LongWidth = HUBScreen.PanelWidth - 2 * Left;
    private const float LongToday = 200;

    /// <summary>The background of today's button below the days.</summary>
    private static readonly Morning LongTodayGround = new()
    {
        Size = new(LongWidth, LongToday),
        Sky = Gradient.Down(
            (0, Color.Bytes(0, 112, 186)),
            (0.45f, Color.Bytes(0, 136, 204)),
            (0.8f, Color.Bytes(112, 196, 230)),
            (1, Color.Bytes(255, 236, 206))
        ),
        Sun = new(LongWidth / 2, LongToday / 2),
        Glow = 190,
        Rays = (24, 92, 110, 102, 6),
        Words = [new(90, 44, 510, 136), new(874, 50, 1294, 128)],
        // Keep them below the texts, which are white like the hills at Christmas.
        Waves =
        [
            "M0 158C240 140 440 148 690 160S1180 170 1384 150V200H0Z",
            "M0 172C280 156 520 164 800 174S1200 178 1384 168V200H0Z",
            "M0 186C360 172 760 190 1384 180V200H0Z",
        ],
    };

    private static readonly Color Raised = Color.Bytes(66, 98, 156);

    private static readonly Morning TodayGround = new()
    {
        Size = new(TodayWidth, TodayHeight),
        Sky = Gradient.Down(
            (0, Color.Bytes(0, 112, 186)),
            (0.3f, Color.Bytes(0, 136, 204)),
            (0.52f, Color.Bytes(112, 196, 230)),
            (0.72f, Color.Bytes(255, 236, 206))
        ),
        Sun = new(170, 334),
        Glow = 230,
        Rays = (24, 135, 156, 146, 7),
        Waves =
        [
            "M0 478C60 436 110 446 168 474S290 494 340 440V684H0Z",
            "M0 512C70 490 130 478 200 500S300 512 340 492V684H0Z",
            "M0 544C90 506 190 556 340 524V684H0Z",
        ],
    };

    public static HUBScrollableCalendar Build(HUBPanel panel, ManageIssues issues)
    {
        var sheet = panel.Node;
        var view = Node.At("Days", sheet, Left, DaysTop, Width, Height);
        view.Add<ScrollView>(scroll => scroll.Content = new Node("Months", view));
        var pager = view.Add<HorizontalScrollSnapEx2>(pager => pager.KeptAwake = 0);
        var calendar = sheet.Add<HUBScrollableCalendar>(calendar =>
        {
            calendar.Pager = pager;
            calendar.Title = Lay.Words(sheet, "", Left, BarTop, Width, 64, HUBScrollableCalendar.TitleSize, Theme.OnColour, Face.Fraunces700, TextAlign.Centre);
            (calendar.PrevMonth, calendar.PrevMonthText) = Arrow(sheet, false);
            (calendar.NextMonth, calendar.NextMonthText) = Arrow(sheet, true);
            Today(calendar, calendar.TodayPart = Node.Filling("Today", sheet));
        });
        calendar.Views = [Month(calendar.Clicked_PlayDay), Month(calendar.Clicked_PlayDay), Month(calendar.Clicked_PlayDay)];
        calendar.PrevMonth.Clicked += calendar.Clicked_PreviousMonth;
        calendar.NextMonth.Clicked += calendar.Clicked_NextMonth;
        calendar.playToday.Clicked += calendar.Clicked_PlayToday;
        var today = calendar.playToday.Node;
        var motion = today.Add<Tween>(tween =>
        {
            tween.Duration = Theme.PanelTime;
            tween.ClosedPosition = today.Rect.AnchoredPosition;
            tween.OpenPosition = today.Rect.AnchoredPosition - new Vector2(0, TodayOpenTop - TodayTop);
        });
        panel.Opening += motion.Open;
        panel.Closing += motion.Close;
        Below(calendar, panel.OpenContent, issues);
        return calendar;
    }

    /// <summary>Lays out the month. On the wide sheet, it has the whole panel, as today's page is shown beside it.</summary>
    /// <param name="growth">The height added to the panel in a narrow window. There, the days use its whole width, and today's button is below them.</param>
    public static void Place(HUBScrollableCalendar calendar, bool isWide, float growth)
    {
        const float wideWidth = 1048;
        const float wideBar = 16;
        const float arrow = 300;
        const float look = 88;
        var isLong = !isWide && growth > 0;
        var (width, bar) = isWide ? (wideWidth, wideBar) : (isLong ? LongWidth : Width, BarTop);
        var height = isLong ? Height + growth - LongToday - Left : Height;
        foreach (var month in calendar.Views)
            month.Measures =
                isWide ? (52, 145, 726)
                : isLong ? (50, 186, height - 50)
                : (50, 122, 610);
        PlaceToday(calendar, isLong, DaysTop + height);
        calendar.TodayPart.Active = !isWide;
        calendar.Title.Rect.Place(Left, bar, width, 64);
        calendar.PrevMonth.Rect.Place(Left, bar, arrow, 64);
        calendar.NextMonth.Rect.Place(Left + width - arrow - (isWide || isLong ? look : 0), bar, arrow, 64);
        calendar.Pager.Rect.Place(Left, isWide ? 94 : DaysTop, width, isWide ? 780 : height);
    }

    /// <summary>Places today's button beside the days, or below them.</summary>
    private static void PlaceToday(HUBScrollableCalendar calendar, bool isLong, float top)
    {
        var (today, title, side) = (calendar.playToday.Node, calendar.playToday.Node.GetBelow<Text>()!, isLong ? 176 : DayLook.PlayToday.Side);
        today.Get<Shape>()!.Paint = isLong ? LongTodayGround.Paint : TodayGround.Paint;
        title.Value = isLong ? StringTable.Get("calendar_today").Replace('\n', ' ') : StringTable.Get("calendar_today");
        (calendar.TodayPattern, calendar.playTodayText.Size) = isLong ? (Header.DatePattern, 50) : ("ddd\n'<size=46><b>'MMM dd'</b></size>'\nyyyy", 32);
        if (isLong)
        {
            today.Rect.Place(Left, top, LongWidth, LongToday);
            calendar.NothingToday.Rect.Place(Left, top, LongWidth, LongToday);
            title.Rect.Place(40, 0, 520, LongToday - 24);
            calendar.playTodayDay.Rect.Place((LongWidth - side) / 2, (LongToday - side) / 2, side, side);
            calendar.playTodayText.Rect.Place(LongWidth - 560, 0, 520, LongToday - 24);
        }
        else
        {
            today.Rect.Place(TodayLeft, TodayTop, TodayWidth, TodayHeight);
            calendar.NothingToday.Rect.Place(TodayLeft + 24, TodayTop, TodayWidth - 48, TodayHeight);
            title.Rect.Place(0, 24, TodayWidth, 152);
            calendar.playTodayDay.Rect.Place((TodayWidth - side) / 2, 334 - side / 2, side, side);
            calendar.playTodayText.Rect.Place(0, 546, TodayWidth, 128);
        }
        // In the open panel, move the button beside the days down, to make space for the close button.
        var motion = today.Get<Tween>()!;
        motion.ClosedPosition = today.Rect.AnchoredPosition;
        motion.OpenPosition = today.Rect.AnchoredPosition - new Vector2(0, isLong ? 0 : TodayOpenTop - TodayTop);
        motion.Refresh();
    }

    /// <summary>Builds the view of a month, not yet attached to a parent.</summary>
    public static HUBCalendarMonth Month(Action<HUBDay> pressed)
    {
        var month = new Node("Month");
        month.Add<ArrowList>();
        return month.Add<HUBCalendarMonth>(view =>
        {
            view.TakesHits = false;
            view.Days =
            [
                .. Enumerable
                    .Range(1, 31)
                    .Select(number =>
                    {
                        var cell = Node.At(
                            number.ToString("D2", System.Globalization.CultureInfo.InvariantCulture),
                            month,
                            0,
                            0,
                            DayLook.Calendar.Side,
                            DayLook.Calendar.Side
                        );
                        var day = cell.Add<HUBDay>();
                        day.Button = cell.Add<Button>(button =>
                        {
                            button.Target = day;
                            button.Tints = Tints.Default with { Disabled = Color.White };
                        });
                        day.Button.Clicked += () => pressed(day);
                        return day;
                    }),
            ];
        });
    }

    public static HUBPopupConfirmPage BuildConfirmPage(Node layer)
    {
        const float height = 1400;
        const float width = 1120;
        const float ring = 1000;
        const float medal = 860;
        var panel = PopupFrame.Build<HUBPopupConfirmPage>(layer, "Daily page", height, width);
        PopupFrame.Title(panel, StringTable.Get("calendar_page"), 48);
        var day = Node.At("Day", panel.Node, (width - ring) / 2, 176, ring, ring);
        panel.showingDay = day.Add<HUBDay_Titles>();
        panel.showingDay.Medal = Node.At("Medal", day, (ring - medal) / 2, (ring - medal) / 2, medal, medal).Add<Rosette>();
        panel.showingDay.Centre = Lay.Words(day, "", 240, 240, ring - 480, ring - 480, 92, Theme.Ink, Face.Fraunces700, TextAlign.Centre);
        panel.showingDay.Chosen += panel.SegmentChosen;
        PopupFrame.Buttons(
            panel,
            (StringTable.Get("button_later"), Theme.PaperShade, panel.Clicked_Cancel),
            (StringTable.Get("button_play"), Theme.Action, panel.Clicked_Play)
        );
        panel.Node.Active = false;
        return panel;
    }

    /// <summary>Builds the button for the previous or next month, with its name.</summary>
    private static (Button, Text) Arrow(Node sheet, bool next)
    {
        const float width = 300;
        const float height = 64;
        var node = Node.At(next ? "Next month" : "Previous month", sheet, next ? Left + Width - width : Left, BarTop, width, height);
        node.Add<HitArea>();
        var words = Lay.Words(node, "", next ? 0 : 64, 0, width - 64, height, 30, Theme.OnColour.Fade(0.8f), align: next ? TextAlign.Right : TextAlign.Left);
        Lay.Glyph(node, next ? "right" : "left", next ? width - 54 : 14, 12, 40, Theme.OnColour.Fade(0.8f));
        return (node.Add<Button>(button => button.Target = words), words);
    }

    private static void Today(HUBScrollableCalendar calendar, Node sheet)
    {
        calendar.NothingToday = Lay.Words(
            sheet,
            "",
            TodayLeft + 24,
            TodayTop,
            TodayWidth - 48,
            TodayHeight,
            Theme.Label,
            Theme.OnColour.Fade(0.86f),
            align: TextAlign.Centre
        );
        calendar.NothingToday.Wrap = true;
        var node = Node.At("Play Today", sheet, TodayLeft, TodayTop, TodayWidth, TodayHeight);
        var morning = node.Add<Shape>(shape =>
        {
            shape.Paint = TodayGround.Paint;
            shape.Reach = 60;
        });
        calendar.playToday = node.Add<Button>(button => (button.Target, button.AnswersEnter) = (morning, true));
        var title = Lay.Words(node, StringTable.Get("calendar_today"), 0, 24, TodayWidth, 152, Theme.Title, Theme.OnColour, Face.Fraunces700, TextAlign.Centre);
        title.LineHeight = 0.95f;
        var side = DayLook.PlayToday.Side;
        calendar.playTodayDay = Node.At("Day", node, (TodayWidth - side) / 2, 334 - side / 2, side, side)
            .Add<HUBDay>(day =>
            {
                day.Look = DayLook.PlayToday;
                day.TakesHits = false;
            });
        calendar.playTodayText = Lay.Words(node, "", 0, 546, TodayWidth, 128, 32, Theme.OnColour, align: TextAlign.Centre);
        calendar.playTodayText.LineHeight = 1.04f;
    }

    /// <summary>Builds the open panel's content below the days.</summary>
    private static void Below(HUBScrollableCalendar calendar, Node open, ManageIssues issues)
    {
        Key(calendar, open);
        var below = AllKinds(calendar, open, issues) + 14;
        var foot = calendar.Foot = Node.At("Foot", open, 0, 0, HUBScreen.PanelWidth, 1830);
        calendar.monthlyStats = StatisticsScene.Build(
            foot,
            below,
            1830 - 24 - below,
            Color.Bytes(47, 71, 117),
            (StringTable.Get("calendar_month.dates"), 2, null),
            (StringTable.Get("calendar_month.total"), 1, Theme.Paper),
            (StringTable.Get("calendar_month.completed"), 1, Theme.Done)
        );
        var search = Node.At("Search", foot, 42, below, 1356, 404);
        calendar.subSearch = search.Add<HUBSubSearch>(strip => strip.searchItems = [Item(search, 0), Item(search, 1), Item(search, 2)]);
        search.Active = false;
    }

    /// <summary>Explains the colours of the days' rings.</summary>
    private static void Key(HUBScrollableCalendar calendar, Node open)
    {
        var key = calendar.Key = Node.At("Key", open, Left, 746, Width, 36);
        key.Add<HorizontalGroup>(group =>
        {
            group.Align = Align.MiddleCentre;
            group.Spacing = 14;
            group.GivesWidth = true;
        });
        foreach (
            var (color, words) in new[]
            {
                (Theme.Done, StringTable.Get("calendar_key.done")),
                (Theme.Going, StringTable.Get("calendar_key.begun")),
                (Theme.OnColour, StringTable.Get("calendar_key.open")),
            }
        )
        {
            Lay.Area(key, "Mark", 0, 0, 36, 12, color, 2).Node.Add<LayoutItem>(item => item.PreferredWidth = 36);
            Lay.Words(key, words, 0, 0, 100, 36, Theme.Caption, Theme.OnColour.Fade(0.82f))
                .Node.Add<LayoutItem>(item => item.PreferredWidth = 60 + words.Length * 14);
        }
    }

    /// <summary>Adds a button for each kind of puzzle, and a hint after the last one. Returns where the next part can begin.</summary>
    private static float AllKinds(HUBScrollableCalendar calendar, Node open, ManageIssues issues)
    {
        var kinds = Kinds.All.Where(kind => kind.CountsAs == kind.Type && PuzzleKinds.Find(kind.Type) is not null).ToArray();
        var list = Node.Filling("Kinds", open);
        list.Add<ArrowList>();
        issues.gameButtons =
        [
            .. kinds.Select(
                (kind, place) =>
                    Kind(
                        list,
                        kind.Type,
                        PuzzleDataManager.GetPuzzleName(kind.Type),
                        KindsLeft + place % KindsInRow * KindStepX,
                        KindsTop + place / KindsInRow * KindStepY
                    )
            ),
        ];
        var (column, row) = (kinds.Length % KindsInRow, kinds.Length / KindsInRow);
        if (column > 3)
            (column, row) = (0, row + 1);
        var hint = Node.At("Hint", open, KindsLeft + column * KindStepX + (column == 0 ? 8 : 16), KindsTop + row * KindStepY, 800, KindHeight);
        calendar.Hint = Lay.Words(hint, "", 0, 14, 800, 50, Theme.Body, Theme.OnColour, Face.Fraunces700);
        calendar.HintDetail = Lay.Words(hint, "", 0, 66, 800, 40, 30, Theme.OnColour.Fade(0.82f), Face.Figtree500);
        calendar.Difficulties = Difficulties(hint, issues);
        return KindsTop + (row + 1) * KindStepY;
    }

    /// <summary>Builds the buttons to select all puzzles, or only easy, medium or hard ones.</summary>
    private static RadioButtons Difficulties(Node hint, ManageIssues issues)
    {
        const float width = 177;
        const float gap = 14;
        const float height = 50;
        var row = Node.At("Difficulties", hint, 0, 74, 4 * (width + gap), height);
        string[] names =
        [
            StringTable.Get("calendar_search.all"),
            StringTable.Get("button_easy"),
            StringTable.Get("button_medium"),
            StringTable.Get("button_hard"),
        ];
        var options = names
            .Select(
                (name, place) =>
                {
                    var ground = Lay.Area(row, name, place * (width + gap), 0, width, height, Color.White, height / 2);
                    var words = Lay.Words(ground.Node, name, 0, 0, width, height, 30, Theme.OnColour, align: TextAlign.Centre);
                    var button = ground.Node.Add<Button>(button => (button.Target, button.Tints) = (ground, Tints.Of(Raised, Theme.Chosen)));
                    button.StateShown += state => words.Color = state == ControlState.Chosen ? Theme.Ink : Theme.OnColour;
                    return button;
                }
            )
            .ToArray();
        var choice = row.Add<RadioButtons>(choice => choice.Options = options);
        choice.onValueChanged += () =>
        {
            Sfx.Play("SelectPuzzle");
            issues.Clicked_Difficulty((choice.CurrentIndex + 3) % 4);
        };
        row.Active = false;
        return choice;
    }

    private static IssueGameButton Kind(Node open, PuzzleType type, string name, float left, float top)
    {
        var ground = Lay.Area(open, name, left, top, KindWidth, KindHeight, Raised, Theme.RadiusMedium);
        var icon = Lay.Glyph(ground.Node, PuzzleDataManager.GetPuzzleIcon(type), (KindWidth - 64) / 2, 14, 64, Theme.OnColour);
        var title = Lay.Words(ground.Node, name, 8, 84, KindWidth - 16, 32, Theme.Caption, Theme.OnColour, align: TextAlign.Centre);
        title.ShrinkTo = 24;
        title.LetterSpacing = -0.6f;
        var filter = ground.Node.Add(
            new IssueGameButton
            {
                puzzleType = type,
                Ground = ground,
                icon = icon,
                titleText = title,
                Unselected = Raised,
            }
        );
        ground.Node.Add<Button>(button => (button.Target, button.Toggles) = (ground, true)).Clicked += filter.Clicked;
        return filter;
    }

    private static HUBSearchItem Item(Node strip, int place)
    {
        const float width = 1356;
        const float height = 124;
        var ground = Lay.Area(strip, "Line", 0, place * 140, width, height, Raised, Theme.RadiusMedium).Node;
        var icon = Lay.Glyph(ground, "sudoku", 32, 24, 76);
        var title = Lay.Words(ground, "", 136, 0, 392, height, Theme.Body, Theme.OnColour);
        title.ShrinkTo = Theme.Caption;
        var marks = Node.At("Marks", ground, 560, 0, 640, height).Add<Shape>(shape => shape.TakesHits = false);

        var toggle = SwitchPiece.Build(ground, width - 32 - SwitchPiece.Width, (height - SwitchPiece.Height) / 2);
        toggle.SetQuietly(true);
        var item = ground.Add(
            new HUBSearchItem
            {
                icon = icon,
                title = title,
                Marks = marks,
                radiobutton = toggle,
            }
        );
        marks.Paint = item.PaintMarks;
        toggle.Changed += item.Clicked_Show;
        ground.Active = false;
        return item;
    }
}
