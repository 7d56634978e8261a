using System.Numerics;

namespace Gridwise.Scenes;

/// <summary>Builds the notice centre, a panel below the header with a card for each notice.</summary>
public static class NoticeCentreScene
{
    private const float Left = 48;
    private const float Top = 210;
    private const float Width = 1440;
    private const float Head = 128;
    private const float Edge = 32;
    private const float CardWidth = Width - 2 * Edge;
    private const float Padding = 48;
    private const float BodyTop = 128;
    private const float ButtonHeight = 116;
    private const float LeastHeight = 240;
    private const float MostHeight = 1500;
    private const float DateLeft = 46;
    private const float DateWidth = 104;
    private const float DateHeight = 140;
    private const float BodyBesideDate = 195;
    private const float IconColumn = 250;
    private const float IconSide = 156;
    private const float ReadSide = 84;
    private const float ButtonColumn = 160;

    private static readonly Color Ground = Color.Bytes(74, 108, 172);

    public static Notices Build(Node layer)
    {
        layer.Add<Canvas>();
        var dim = Node.Beyond("Backdrop", layer, Theme.HeaderHeight);
        dim.Add<Panel>(panel => panel.Color = Theme.Backdrop);
        var outside = dim.Add<Button>(button => (button.Tints, button.TakesFocus) = (Tints.None, false));
        var place = PanelLayer.Build(layer);
        var edge = Lay.Edge(place.Node);
        var sheet = Lay.Area(edge, "Panel", Left, Top, Width, World.Height - Top + Theme.RadiusLarge, Ground, Theme.RadiusLarge).Node;

        var heading = Node.At("Heading", sheet, 40, 24, 900, 80);
        heading.Add<HorizontalGroup>(row => (row.Align, row.GivesWidth, row.Spacing) = (Align.MiddleLeft, true, 20));
        Lay.Words(heading, StringTable.Get("notices_title"), 0, 0, 300, 80, 60, Theme.OnColour, Face.Fraunces700);
        Badge(heading, 64);

        var close = RoundButton.Build(sheet, "close", Width - Edge - 88, 20, false, 88);
        // Put it behind the cards, so that the announced one can be clicked.
        var blocker = Node.At("Announcing", sheet, 0, 0, Width, World.Height - Top);
        blocker.Add<HitArea>();

        var view = Node.At("List", sheet, 0, Head, Width, World.Height - Top - Head);
        view.Add<Mask>();
        var cards = new Node("Cards", view);
        cards.Rect.Attach(new Vector2(0, 1), new Vector2(0, 1), default, new Vector2(Width, 100));
        cards.Add<VerticalGroup>(group => (group.Spacing, group.Padding) = (Theme.Gap, new Padding(Edge, 0, Edge, Edge)));
        cards.Add<FitContent>(fit => fit.Height = Fit.Preferred);

        var none = Node.At("No messages", sheet, 0, 500, Width, 400);
        Lay.Glyph(none, "bell", (Width - 200) / 2, 0, 200, Theme.OnColour.Fade(0.4f));
        Lay.Words(none, StringTable.Get("notices_none"), 0, 230, Width, 60, Theme.Body, Theme.OnColour, align: TextAlign.Centre);

        var scroller = view.Add<ScrollView>(scroll => scroll.Content = cards);
        view.Add(new ScrollFade { View = scroller, Ground = Ground });
        var notices = layer.Add(
            new Notices
            {
                Scroller = scroller,
                MakeNotice = () => Card(cards),
                noMessages = none,
                announceBlocker = blocker,
                closeButton = close,
                Place = place,
                animator = sheet.Add<Tween>(tween => tween.Duration = 0.3f),
                Backdrop = dim.Add<Tween>(tween => (tween.Duration, tween.ClosedAlpha) = (Theme.Fade, 0)),
            }
        );
        notices.closeButton.Clicked += notices.Clicked_Close;
        outside.Clicked += notices.Clicked_Close;
        blocker.Add<Button>(button => button.TakesFocus = false).Clicked += notices.UnblockAnnouncement;
        // The list covers most of the blocker.
        view.Add<Button>(button => (button.Tints, button.TakesFocus) = (Tints.None, false)).Clicked += notices.UnblockAnnouncement;
        place.Arranged = Arrange;
        place.Arrange();
        notices.animator.Set(false);
        notices.Backdrop.Set(false);
        notices.animator.CloseDone += () => layer.Active = false;
        layer.Active = false;
        return notices;

        void Arrange()
        {
            var isBeside = place.Left is not null;
            var foot = World.Height + World.Current.Longer;
            var (left, top, height) = isBeside ? (place.Left!.Value, PanelLayer.Top, PanelLayer.Side) : (Left, Top, foot - Top + Theme.RadiusLarge);
            var seen = isBeside ? height : foot - Top;
            Lay.OpenEdge(edge, isBeside);
            sheet.Rect.Place(left, top, Width, height);
            // Let it slide in from the side opposite the column.
            var (open, motion) = (sheet.Rect.AnchoredPosition, notices.animator);
            (motion.OpenPosition, motion.ClosedPosition) = (open, open + new Vector2(isBeside ? -left - Width - World.Current.View.Width : World.Width, 0));
            motion.Refresh();
            blocker.Rect.Place(0, 0, Width, seen);
            view.Rect.Place(0, Head, Width, seen - Head);
            var darkened = isBeside
                ? PanelLayer.Darkened
                : (World.Current.View.Left, Theme.HeaderHeight, World.Current.View.Width, World.Current.View.Bottom - Theme.HeaderHeight);
            dim.Get<Panel>()!.Color = isBeside ? PanelLayer.Shade : Theme.Backdrop;
            dim.Rect.Place(darkened.Item1, darkened.Item2, darkened.Item3, darkened.Item4);
        }
    }

    /// <summary>Builds the badge with the number of unread notices.</summary>
    public static NewNoticeIcon Badge(Node parent, float side, float left = 0, float top = 0)
    {
        var place = Node.At("New notices", parent, left, top, side, side);
        place.Add<LayoutItem>(item => item.PreferredWidth = side);
        var disc = Lay.Area(place, "Disc", 0, 0, side, side, Theme.Chosen, side / 2);
        disc.TakesHits = false;
        var count = Lay.Words(disc.Node, "", 0, 0, side, side, side * 0.54f, Theme.Ink, Face.Figtree700, TextAlign.Centre);
        return place.Add(new NewNoticeIcon { Disc = disc.Node, discText = count });
    }

    private static Notice Card(Node list)
    {
        var back = Lay.Card(list, "Notice", 0, 0, CardWidth, LeastHeight);
        var card = back.Node;
        var inside = Node.Filling("Inside", card);
        var notice = card.Add(
            new Notice
            {
                backdrop = back,
                Touch = inside.Add<CanvasGroup>(),
                fadeCanvasGroup = card.Add<cwAutoFadeCanvasGroup>(fade => fade.startAlpha = 0.35f),
                animHeight = card.Add<cwAnimateHeight>(),
                animator = card.Add<cwAnimator>(animator => (animator.OpenDuration, animator.CloseDuration) = (Theme.PanelTime, Theme.PanelTime)),
                autoWobble = inside.Add<cwAutoWobble>(wobble =>
                {
                    wobble.leftAngle = 0;
                    wobble.rightAngle = 0;
                    wobble.largeScale = 1.015f;
                    wobble.Duration = 0.5f;
                    wobble.Enabled = false;
                }),
                titleBar = Lay.Area(inside, "Title", 12, 12, CardWidth - 24, 104, Theme.Paper, Theme.RadiusSmall),
                titleMessage = Lay.Words(inside, "", Padding, 14, CardWidth - Padding - ButtonColumn, 100, 50, Theme.Ink),
                timeStamp = Lay.Words(inside, "", DateLeft, BodyTop, DateWidth, DateHeight, Theme.Caption, Theme.InkSoft, align: TextAlign.Centre),
                descriptionText = Lay.Words(inside, "", Padding, BodyTop, 10, 10, 42, Theme.Ink, Face.Figtree500),
                icon = Lay.Glyph(inside, "", 0, 0, IconSide),
                markAsReadButton = RoundButton.Build(inside, "mail", CardWidth - 28 - ReadSide, 22, true, ReadSide),
                deleteButton = RoundButton.Build(inside, "trash", CardWidth - 28 - ReadSide, 22, false, ReadSide, Color.Clear),
                actionButton = PushButton.Build(inside, " ", Padding, 0, CardWidth - 2 * Padding, Theme.Paper, height: ButtonHeight),
                linkButton = PushButton.Build(inside, " ", Padding, 0, CardWidth - 2 * Padding, Theme.PaperShade, height: ButtonHeight),
                testIcon = Lay.Words(
                    inside,
                    StringTable.Get("notices_test"),
                    CardWidth - 360,
                    34,
                    200,
                    60,
                    Theme.Caption,
                    Theme.Wrong,
                    Face.Figtree700,
                    TextAlign.Right
                ).Node,
                Arrange = Arrange,
            }
        );
        notice.titleBar.TakesHits = false;
        Lay.FitTitle(notice.titleMessage, 36);
        (notice.timeStamp.LineHeight, notice.timeStamp.VerticalAlign) = (1.25f, TextVerticalAlign.Top);
        (notice.descriptionText.Wrap, notice.descriptionText.VerticalAlign) = (true, TextVerticalAlign.Top);
        notice.unreadIcon = notice.markAsReadButton.Node.GetBelow<Icon>()!;
        notice.trashIcon = notice.deleteButton.Node.GetBelow<Icon>()!;
        notice.actionButtonText = notice.actionButton.Node.GetBelow<Text>()!;
        notice.linkButtonText = notice.linkButton.Node.GetBelow<Text>()!;
        notice.markAsReadButton.Clicked += notice.Clicked_MarkAsRead;
        notice.deleteButton.Clicked += notice.Clicked_Delete;
        notice.actionButton.Clicked += notice.Clicked_Action;
        notice.linkButton.Clicked += notice.Clicked_Link;
        notice.animator.ClosedComplete += notice.Hidden;
        return notice;
    }

    private static void Arrange(Notice notice, Notice.Config config)
    {
        Write(notice.titleMessage, config.title?.FontSize);
        var left = config.container!.TimeStamp ? BodyBesideDate : Padding;
        notice.timeStamp.Node.Active = config.container.TimeStamp;
        var sign = config.container.icon is { Type: >= 0 } chosen && chosen.Type < Notice.Signs.Count ? chosen : null;
        notice.icon.Node.Active = sign is not null;
        var (column, signEnd) = sign is null ? (0, 0) : PlaceSign(notice, sign);

        // Without a title, start the text at the top, and leave space for the card's button.
        var untitled =
            config.title is not { } title
            || string.IsNullOrEmpty(title.Message) && Notice.extractColor(title.Color) == Notice.extractColor(config.container.Color);
        var top = untitled ? Padding : BodyTop;
        var width = CardWidth - left - Math.Max(column, untitled && config.control is not null ? ButtonColumn : Padding);
        notice.descriptionText.LineHeight = 1.25f + Math.Clamp(config.content?.LineSpacing ?? 0, 0, 100) / 100f;
        Write(notice.descriptionText, config.content?.FontSize);
        var button = Useful(config.content?.button);
        notice.actionButton.Node.Active = button is not null;
        var link = Useful(config.content?.link);
        notice.linkButton.Node.Active = link is not null;
        // Make the card high enough for its content, even if the notice sets a lower height.
        var needed =
            Math.Max(top + notice.descriptionText.PreferredHeight(width), config.container.TimeStamp ? Math.Max(signEnd, BodyTop + DateHeight) : signEnd)
            + Padding
            + ((button is null ? 0 : 1) + (link is null ? 0 : 1)) * (ButtonHeight + Theme.Gap);
        var height = Math.Clamp(Math.Max(config.container.Height, needed), LeastHeight, MostHeight);
        notice.Rect.Height = height;
        notice.animHeight.SetHeights(0, height);
        var foot = height - Padding;
        if (link is not null)
            foot = PlaceAbove(foot, notice.linkButton);
        if (button is not null)
        {
            foot = PlaceAbove(foot, notice.actionButton);
            Write(notice.actionButtonText, button.FontSize);
        }
        notice.descriptionText.Rect.Place(left, top, width, foot - top);

        // Leave out a button that neither says nor does anything.
        static Notice.Press? Useful(Notice.Press? button) => button is { Message: null or "", Action: null } ? null : button;
    }

    /// <summary>Returns the width of the icon's column, and where the icon ends.</summary>
    private static (float Column, float End) PlaceSign(Notice notice, Notice.Sign sign)
    {
        var (wide, high) = Notice.extractXY(sign.Size) is { X: > 0, Y: > 0 } size ? (size.X, size.Y) : (IconSide, IconSide);
        var (right, up) = Notice.extractXY(sign.Offset);
        var column = IconColumn + Math.Max(0, wide - 200);
        notice.icon.Picture = Notice.Signs[sign.Type];
        notice.icon.Color = Notice.extractColor(sign.Color);
        notice.icon.Rect.Place(CardWidth - column + 22 + right, BodyTop - up, wide, high);
        return (column, BodyTop - up + high);
    }

    /// <summary>Places a button at the foot of the card. Returns where the part above it has to end.</summary>
    private static float PlaceAbove(float foot, Button button)
    {
        button.Rect.Place(Padding, foot - ButtonHeight, CardWidth - 2 * Padding, ButtonHeight);
        return foot - ButtonHeight - Theme.Gap;
    }

    /// <summary>Sets the font size. If there are two values, these are the minimum and the maximum.</summary>
    private static void Write(Text text, int[]? sizes)
    {
        const int least = 10;
        const int most = 80;
        if (sizes is not [var first, ..])
            return;
        text.Size = Math.Clamp(sizes is [_, var largest, ..] ? largest : first, least, most);
        text.ShrinkTo = Math.Clamp(first, least, most);
    }
}
