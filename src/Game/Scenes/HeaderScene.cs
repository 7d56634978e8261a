using System.Numerics;

namespace Gridwise.Scenes;

/// <summary>Builds the header of the home screen, the pages and the games.</summary>
public static class HeaderScene
{
    private const float ButtonTop = (Theme.HeaderHeight - RoundButton.Side) / 2;
    private const float MenuLeft = World.Width - Theme.Margin - RoundButton.Side;
    private const float TitleLeft = Theme.Margin + RoundButton.Side + 24;
    private const float TitleTop = 44;
    private const float TitleHeight = 80;

    /// <summary>The width that leaves space for a million coins.</summary>
    public const float TitleWidth = MenuLeft - TitleLeft - PurseRow.Width - 40;

    private const float OptionHeight = 104;
    private const float MenuWidth = 520;
    private const float PlacesHeight = 144;

    /// <summary>The left edge of the help button, after the longest name of a difficulty.</summary>
    private const float HelpLeft = TitleLeft + 212;
    private const float HelpTop = 119;
    private const float HelpWidth = 240;

    public static Header Build(Node parent, Header.BarMode mode)
    {
        var inGame = mode == Header.BarMode.Game;
        var node = Node.At("Header", parent, 0, 0, World.Width, Theme.HeaderHeight);
        node.Rect.AnchorMax = Vector2.One;
        node.Rect.OffsetMax = Vector2.Zero;
        var bar = node.Add<Panel>(panel => panel.Color = inGame ? Theme.GameHeader : Theme.Blue);
        // On the wide sheet, the parts for games and pages are in other places.
        var sheet = SheetLayer.Build("Head", node);
        var parts = sheet.Node;
        var header = node.Add(new Header { BarColor = bar, dateText = Title(parts, mode) });
        var first = RoundButton.Build(parts, inGame ? "back" : "home", Theme.Margin, ButtonTop, inGame);
        if (inGame)
        {
            header.backButton = first;
            first.Clicked += header.CloseGame;
        }
        else
        {
            header.hubButton = first;
            first.Node.Add<cwAutoWobble>(wobble =>
            {
                wobble.leftAngle = -6;
                wobble.rightAngle = 6;
                wobble.largeScale = 1.1f;
                wobble.Duration = 0.4f;
                wobble.Enabled = false;
            });
            first.Clicked += header.GotoHUBPressed;
            if (mode == Header.BarMode.DailyPage)
                header.issuesIcon = NewIssue(first);
        }
        if (inGame || mode == Header.BarMode.HUB)
            SecondLine(parts, header, inGame);
        var purse = PurseRow.Build(parts, World.Width - MenuLeft + 24, (Theme.HeaderHeight - PurseRow.Height) / 2, inGame);
        if (inGame)
        {
            header.helpButton = Help(parts);
            header.helpButton.Clicked += header.HelpPressed;
            header.undoButton = RoundButton.Build(parts, "undo", MenuLeft, ButtonTop, true);
            header.redoButton = RoundButton.Build(parts, "redo", MenuLeft, ButtonTop, true);
            header.undoButton.Clicked += header.UndoPressed;
            header.redoButton.Clicked += header.RedoPressed;
            header.undoButton.Node.Add<Shortcut>(key => (key.Key, key.WithControl) = (Key.Z, true));
            header.redoButton.Node.Add<Shortcut>(key => (key.Key, key.WithControl) = (Key.Y, true));
            header.redoButton.Node.Add<Shortcut>(key => (key.Key, key.WithControl, key.WithShift) = (Key.Z, true, true));
        }
        var menu = RoundButton.Build(parts, "menu", MenuLeft, ButtonTop, inGame);
        menu.Clicked += header.MorePressed;
        header.LayParts = mode switch
        {
            Header.BarMode.Game => () => GameHead.Lay(header, purse.Rect, menu.Rect),
            Header.BarMode.HUB => () => HomeHead.Lay(header, purse, menu),
            _ => () => PageHead.Lay(header, purse, menu),
        };
        sheet.LayoutChanged += header.LayTitle;
        header.LayTitle();
        if (!inGame)
            NoticeCentreScene.Badge(menu.Node, 48, RoundButton.Side - 40, -8);
        if (!inGame)
        {
            header.Print = [header.dateText, first.Node.GetBelow<Icon>()!, menu.Node.GetBelow<Icon>()!];
            if (header.secondLine is { } date)
                header.Print = [.. header.Print, date];
            header.ColorPrint();
        }
        Menu(node, header, menu, inGame);
        return header;
    }

    /// <summary>Builds the header of a page that covers another one until the player goes back.</summary>
    public static Header BuildOver(Node parent, Action back)
    {
        var bar = Lay.Area(parent, "Header", 0, 0, World.Width, Theme.HeaderHeight, Theme.Blue);
        var header = bar.Node.Add(new Header { BarColor = bar, dateText = Title(bar.Node, Header.BarMode.DailyPage) });
        RoundButton.Build(bar.Node, "back", Theme.Margin, ButtonTop, false).Clicked += back;
        PurseRow.Build(bar.Node, World.Width - MenuLeft + 24, (Theme.HeaderHeight - PurseRow.Height) / 2);
        var menu = RoundButton.Build(bar.Node, "menu", MenuLeft, ButtonTop, false);
        menu.Clicked += header.MorePressed;
        Menu(bar.Node, header, menu, false);
        return header;
    }

    /// <summary>Builds the mark on the home button for a new special issue.</summary>
    private static IssuesMessageIcon NewIssue(Button home)
    {
        const float side = 46;
        // Put it at the left, as it would cover the coins at the right.
        var disc = Lay.Area(home.Node, "New issue", -14, -14, side, side, Theme.Chosen, side / 2);
        disc.TakesHits = false;
        Lay.Glyph(disc.Node, "star", 8, 8, side - 16, Theme.Ink);
        disc.Node.Active = false;
        return home.Node.Add(new IssuesMessageIcon { Icon = home.Node.GetBelow<Icon>()!, MessageAlert = disc });
    }

    /// <summary>Builds the small help button beside the difficulty.</summary>
    private static Button Help(Node node)
    {
        const float height = 50;
        var pill = Lay.Area(node, "How to play", HelpLeft, HelpTop, HelpWidth, height, Theme.Paper, height / 2);
        Lay.Glyph(pill.Node, "help", 10, 7, 36, Theme.Action);
        Lay.Words(pill.Node, StringTable.Get("menu_help"), 58, 0, HelpWidth - 66, height, 30, Theme.Ink).ShrinkTo = 24;
        // The pill alone would be too low for a finger.
        Node.At("Touch", pill.Node, 0, -height / 2, HelpWidth, 2 * height).Add<HitArea>();
        pill.Node.Add<EyeCatcher>();
        return pill.Node.Add<Button>(button => (button.Target, button.TakesFocus) = (pill, false));
    }

    private static Text Title(Node node, Header.BarMode mode)
    {
        var top = mode is Header.BarMode.Game or Header.BarMode.HUB ? TitleTop : 61;
        var title = FromLeft(
            Lay.Words(
                node,
                mode == Header.BarMode.HUB ? "Gridwise" : "",
                TitleLeft,
                top,
                TitleWidth,
                TitleHeight,
                64,
                mode == Header.BarMode.Game ? Theme.Ink : Theme.OnColour,
                Face.Fraunces700
            )
        );
        Lay.FitTitle(title, 40);
        return title;
    }

    private static void SecondLine(Node node, Header header, bool inGame)
    {
        header.secondLine = FromLeft(
            Lay.Words(
                node,
                "",
                TitleLeft + (inGame ? 48 : 0),
                inGame ? 122 : 118,
                inGame ? 150 : TitleWidth,
                44,
                inGame ? 34 : 30,
                inGame ? Theme.InkSoft : Theme.OnColour
            )
        );
        if (!inGame)
            return;
        header.difficultySign = Lay.Glyph(node, "", TitleLeft, 126, 36);
        header.numberText = Lay.Words(node, "", HelpLeft + HelpWidth + 20, 122, 180, 44, 34, Theme.InkSoft);
    }

    /// <summary>Sets the pivot to the left, so that a text grows to the right.</summary>
    private static Text FromLeft(Text words)
    {
        words.Rect.Pivot = new(0, 0.5f);
        words.Rect.X -= words.Rect.Width / 2;
        return words;
    }

    /// <summary>Builds the menu that drops down from its button.</summary>
    private static void Menu(Node node, Header header, Button opener, bool inGame)
    {
        var blocker = Node.Beyond("Outside the menu", node);
        blocker.Add<HitArea>();
        blocker.Add<Button>(static button => button.TakesFocus = false).Clicked += header.MorePressed;
        blocker.Active = false;
        header.MenuPanelInputBlocker = blocker;

        var options = Options(header, inGame);
        var places = inGame ? 0 : PlacesHeight;
        var height = places + options.Length * OptionHeight + 32;
        var sheet = Lay.Card(
            WidePlace.Layer(node),
            "Menu",
            World.Width - Theme.Margin - MenuWidth,
            Theme.HeaderHeight - 8,
            MenuWidth,
            height,
            Theme.RadiusLarge
        ).Node;
        sheet.Rect.Pivot = new Vector2(1, 1);
        sheet.Rect.Place(World.Width - Theme.Margin - MenuWidth, Theme.HeaderHeight - 8, MenuWidth, height);
        if (!inGame)
            header.MenuOpens += OverviewScene.Places(sheet, MenuWidth, PlacesHeight, header.HideMorePanel).Opening;
        sheet.Add<CanvasGroup>();
        sheet.Add(
            new WidePlace
            {
                OnPage = new(World.Width - Theme.Margin, Theme.HeaderHeight - 8),
                OnSheet = WideSheet.BelowHead,
                Head = () => opener.Node,
            }
        );
        sheet.Add<ArrowList>();
        header.menuPanel = sheet.Add<Tween>(tween =>
        {
            tween.Duration = Theme.Fade;
            tween.ClosedAlpha = 0;
            tween.ClosedScale = new Vector2(0.9f);
        });
        header.menuPanel.CloseDone += () => sheet.Active = false;
        sheet.Active = false;
        for (var i = 0; i < options.Length; i++)
        {
            var (sign, words, pressed) = options[i];
            var option = Lay.Area(sheet, words, 16, 16 + places + i * OptionHeight, MenuWidth - 32, OptionHeight, Theme.Paper, Theme.RadiusMedium);
            Lay.Glyph(option.Node, sign, 28, 24, 56, Theme.Action);
            var text = Lay.Words(option.Node, words, 112, 0, MenuWidth - 160, OptionHeight, Theme.Body, Theme.Ink);
            var button = option.Node.Add<Button>(button => (button.Target, button.FadedGroup) = (option, option.Node.Add<CanvasGroup>()));
            button.Clicked += pressed;
            if (sign == "user")
                header.MenuOpens += () =>
                    text.Value = StringTable.Get(Firebase_Auth.AnonymousAccount && SignIn_Manager.Offered ? "menu_signin" : "menu_account");
            if (sign == "restart")
                header.resetButton = button;
            if (sign == "bell")
                NoticeCentreScene.Badge(option.Node, 56, MenuWidth - 32 - 84, 24);
        }
    }

    private static (string Sign, string Words, Action Pressed)[] Options(Header header, bool inGame)
    {
        if (inGame)
        {
            return
            [
                ("restart", StringTable.Get("menu_restart"), header.RestartPressed),
                ("help", StringTable.Get("menu_help"), header.HelpPressed),
                ("info", StringTable.Get("menu_guide"), header.GuidePressed),
                ("settings", StringTable.Get("menu_options"), header.SettingsPressed),
            ];
        }
        return
        [
            ("bell", StringTable.Get("menu_notices"), header.NoticesPressed),
            ("help", StringTable.Get("menu_help"), header.HelpPressed),
            ("user", StringTable.Get("menu_account"), header.ProfilePressed),
            ("settings", StringTable.Get("menu_options"), header.SettingsPressed),
        ];
    }
}
