namespace Gridwise.Events.Scenes;

/// <summary>Builds an event's screen with a purple background: a header with the back button, space for the board, and the reward.</summary>
public static class EventScreenScene
{
    public static readonly Color Top = Color.Bytes(96, 66, 146);
    public static readonly Color Bottom = Color.Bytes(62, 44, 104);

    /// <summary>The top and the height of the column's main part, a tray or texts, on the wide sheet.</summary>
    public const float WideTop = 284;
    public const float WideHeight = 1204;

    /// <summary>The place of the large button at the bottom of the column.</summary>
    public const float WideFoot = 1352;
    public const float WideFootHeight = 136;

    /// <summary>The left edge of the instruction in the column, beside the back button.</summary>
    public const float WideHintLeft = WideButton + 24;

    private const float WideButton = 96;
    private const float WideTitle = 84;

    public static readonly Color Hint = Color.White.Fade(0.88f);

    /// <param name="hint">The instruction below the title, in a few words.</param>
    /// <param name="make">Creates the event's own component from the common parts.</param>
    public static T Build<T>(Node parent, string name, string hint, Func<EventScreenParts, T> make)
        where T : EventScreen
    {
        var node = Node.Filling(name, parent);
        node.Add<Canvas>();
        var ground = Gradient.Down(Top, Bottom);
        node.Add<Panel>(panel => panel.Gradient = ground);
        node.Add<Button>(button => (button.Tints, button.TakesFocus) = (Tints.None, false));
        var slide = node.Add<Tween>(tween => tween.Duration = Theme.ScreenTime);
        var wide = WideSheet.Build(node, Color.White);
        wide.Ground.Gradient = ground;
        var sheet = SheetLayer.Build("Both sheets", node);
        var board = Node.Filling("Board", sheet.Node);
        var header = Lay.Area(sheet.Node, "Header", 0, 0, World.Width, Theme.HeaderHeight, EventCardScene.Purple);
        var close = RoundButton.Build(header.Node, "back", Theme.Margin, (Theme.HeaderHeight - RoundButton.Side) / 2, false);
        const float left = Theme.Margin + RoundButton.Side + 24;
        var page = Node.Filling("Page", node);
        wide.Turned += () => page.Active = !wide.IsWide;
        var reward = EventsScene.BuildReward(
            Lay.Card(page, "Reward sheet", 80, Theme.HeaderHeight + 60, 1376, 1400, Theme.RadiusLarge).Node,
            0,
            40,
            1376,
            1320
        );
        var exit = PushButton.Build(page, StringTable.Get("button_collect"), (World.Width - 620) / 2, 1780, 620, Theme.Collect, height: 132);
        exit.AnswersEnter = true;
        var heading = Node.At("Heading", header.Node, left, 0, World.Width - left - 60, Theme.HeaderHeight);
        var lines = heading.Add<VerticalGroup>(group => group.Align = Align.MiddleLeft);
        var title = Lay.Words(heading, "", 0, 0, World.Width - left - 60, 80, 64, Theme.OnColour, Face.Fraunces700);
        title.ShrinkTo = 40;
        var what = Lay.Words(heading, hint, 0, 0, World.Width - left - 60, 44, 32, Hint);
        what.Node.Active = hint.Length > 0;
        var screen = node.Add(make(new(slide, sheet, title, hint.Length > 0 ? what.Node : null, close, board, reward, exit)));
        (reward.Sheet, reward.Cup) = (reward.Node.Parent!, Lay.Glyph(reward.Node, "gold-cup", (1376 - 600) / 2, 130, 600).Node);
        reward.Wide = EventRewardScene.Build(node);
        close.Clicked += screen.Clicked_Close;
        exit.Clicked += screen.Clicked_CompletedExit;
        reward.Wide.Collect.Clicked += screen.Clicked_CompletedExit;

        sheet.Place(header, WideDesk.ColumnLeft, 0, WideDesk.ColumnWidth, WideTop);
        PlaceButton(sheet, close, 0);
        sheet.Place(lines, 0, 0, WideDesk.ColumnWidth, WideTop);
        sheet.Place(title, 0, 156, WideDesk.ColumnWidth, 108);
        // Wrap the instruction into two lines of about the same length.
        what.Size = 36;
        sheet.Place(what, WideHintLeft, WideDesk.Edge, what.PreferredWidth * 0.56f, WideButton);
        sheet.LayoutChanged += Turned;
        Turned();
        node.Active = false;
        return screen;

        void Turned()
        {
            var isWide = WideSheet.IsShown;
            // The board keeps its size, and is centred in a narrow window.
            var spare = isWide ? 0 : World.Current.Longer / 2;
            foreach (var part in new[] { board, page })
                part.Rect.Fill(top: spare, bottom: part == page ? -spare : spare);
            header.Enabled = lines.Enabled = !isWide;
            title.Size = isWide ? WideTitle : 64;
            (what.Size, what.Wrap) = (isWide ? 36 : 32, isWide);
        }
    }

    /// <summary>Places the header's help button at the right edge of the column.</summary>
    public static void PlaceHelp(SheetLayer sheet, Button help) => PlaceButton(sheet, help, WideDesk.ColumnWidth - WideButton);

    /// <summary>Places a round button in the size used at the top of the column.</summary>
    public static void PlaceButton(SheetLayer sheet, Button button, float left) =>
        sheet.Place(button, left, WideDesk.Edge, RoundButton.Side, RoundButton.Side, WideButton / RoundButton.Side);
}
