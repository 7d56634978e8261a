namespace Gridwise.Scenes;

/// <summary>Builds the page with the publisher's other games. The first one is large, the others are in rows of three.</summary>
public static class MoreGamesScene
{
    private const float Top = 32;
    private const float Left = 48;
    private const float FirstWidth = 1440;
    private const float FirstHeight = 560;
    private const float Width = 464;
    private const float Height = 532;
    private const float StepAcross = 488;
    private const float StepDown = 556;
    private const float Foot = 142;

    /// <summary>The sizes beside the wide sheet's column: the header, the edge of the list, and the scale of the cards in rows of four.</summary>
    private const float WideHead = 120;
    private const float WideEdge = 28;
    private const float FourInRow = 0.71f;

    public static MoreGames Build(Node layer)
    {
        const float viewHeight = World.Height - Theme.HeaderHeight;
        var beside = Color.Bytes(74, 108, 172);
        layer.Add<Canvas>();
        // Darkens the visible part of the screen behind the page. It doesn't slide with the page.
        var dim = Node.At("Backdrop", layer.Parent, 0, 0, 0, 0);
        dim.ToBack();
        var shade = dim.Add<Panel>();
        var outside = dim.Add<Button>(static button => (button.Tints, button.TakesFocus) = (Tints.None, false));
        var ground = Node.Beyond("Ground", layer).Add<Panel>(static ground => ground.Color = Theme.DeepBlue);
        var place = PanelLayer.Build(layer);
        var sheet = Lay.Area(place.Node, "Panel", 0, PanelLayer.Top, PanelLayer.Side, PanelLayer.Side, beside, Theme.RadiusLarge);
        sheet.Node.Add<Mask>().Radius = Theme.RadiusLarge;
        var title = Lay.Words(sheet.Node, "", 40, 24, 1200, 80, 60, Theme.OnColour, Face.Fraunces700);
        Lay.FitTitle(title, 40);
        var close = RoundButton.Build(sheet.Node, "close", PanelLayer.Side - WideEdge - 88, 16, false, 88);
        var view = Node.At("Games", layer, 0, Theme.HeaderHeight, World.Width, viewHeight);
        view.Add<Mask>();
        var list = Node.At("List", view, 0, 0, World.Width, viewHeight);
        list.Add<ArrowList>();
        var below = view.Add(new ScrollFade { View = view.Add<ScrollView>(scroll => scroll.Content = list), Ground = Theme.DeepBlue });
        var slide = layer.Add<Tween>(static tween => (tween.Duration, tween.ClosedPosition) = (Theme.ScreenTime, new(World.Width, 0)));
        slide.Set(false);
        var backdrop = dim.Add<Tween>(static tween => (tween.Duration, tween.ClosedAlpha) = (Theme.Fade, 0));
        backdrop.Set(false);
        var page = layer.Add(
            new MoreGames
            {
                Slide = slide,
                Place = place,
                Title = title,
                Backdrop = backdrop,
            }
        );
        outside.Clicked += page.Clicked_Close;
        close.Clicked += page.Clicked_Close;
        page.Header = HeaderScene.BuildOver(layer, page.Clicked_Close);
        page.Print = games =>
        {
            list.DestroyChildren();
            if (place.Left is not null)
                PrintBeside(page, list, games);
            else
                PrintPage(page, list, games, view.Rect.Height);
        };
        place.Arranged = Arrange;
        place.Arrange();
        layer.Active = false;
        return page;

        // Beside the column, the page slides in from the other side, and the column stays visible.
        void Arrange()
        {
            var isBeside = place.Left is not null;
            Lay.OpenEdge(layer.Parent, isBeside);
            ground.Enabled = page.Header.Node.Active = !isBeside;
            sheet.Node.Active = isBeside;
            below.Ground = isBeside ? beside : Theme.DeepBlue;
            if (isBeside)
                sheet.Rect.Place(place.Left!.Value, PanelLayer.Top, PanelLayer.Side, PanelLayer.Side);
            view.SetParent(isBeside ? sheet.Node : layer);
            if (isBeside)
                view.Rect.Place(0, WideHead, PanelLayer.Side, PanelLayer.Side - WideHead);
            else
                view.Rect.Place(0, Theme.HeaderHeight, World.Width, viewHeight + World.Current.Longer);
            shade.Color = PanelLayer.Shade;
            var (x, y, width, height) = PanelLayer.Darkened;
            dim.Rect.Place(x, y, width, height);
            dim.Active = isBeside && layer.Active;
            page.Slide.ClosedPosition = new(isBeside ? -World.Current.View.Width : World.Width, 0);
            page.Slide.Refresh();
            page.Redraw();
        }
    }

    private static void PrintPage(MoreGames page, Node list, IReadOnlyList<OtherGame> games, float height)
    {
        if (games.Count == 1)
            PrintAlone(page, list, games[0], cardTop: 158 + World.Current.Longer / 2);
        else
            PrintFirst(page, list, games[0]);
        for (var i = 1; i < games.Count; i++)
            PrintSmall(page, list, games[i], Left + (i - 1) % 3 * StepAcross, Top + FirstHeight + 24 + (i - 1) / 3 * StepDown);
        var rows = (games.Count + 1) / 3;
        list.Rect.Place(0, 0, World.Width, Math.Max(height, Top + FirstHeight + rows * StepDown + Foot));
        PrintFoot(list, games, World.Width);
    }

    private static void PrintBeside(MoreGames page, Node list, IReadOnlyList<OtherGame> games)
    {
        // A single game is shown large, without scrolling.
        const float width = PanelLayer.Side - 2 * WideEdge;
        const float aloneLeft = (PanelLayer.Side - 1200) / 2;
        const float aloneHeight = 1196;
        const float aloneIcon = 540;
        if (games.Count == 1)
            PrintAlone(page, list, games[0], aloneLeft, 0, aloneHeight, aloneIcon);
        else
            PrintFirst(page, list, games[0], WideEdge, 4, width);
        for (var i = 1; i < games.Count; i++)
            PrintSmall(page, list, games[i], WideEdge + (i - 1) % 4 * StepAcross * FourInRow, FirstHeight + 24 + (i - 1) / 4 * StepDown * FourInRow, FourInRow);
        var height = games.Count == 1 ? aloneHeight : FirstHeight + 24 + (games.Count + 2) / 4 * StepDown * FourInRow;
        list.Rect.Place(0, 0, PanelLayer.Side, Math.Max(PanelLayer.Side - WideHead, height + 90));
        PrintFoot(list, games, PanelLayer.Side);
    }

    /// <summary>Explains what a click does.</summary>
    private static void PrintFoot(Node list, IReadOnlyList<OtherGame> games, float width)
    {
        var inBrowser = games.Count(static game => game.Program is null);
        if (inBrowser > 0)
            Lay.Words(
                list,
                inBrowser < games.Count ? StringTable.Get("games_foot.marked") : StringTable.Count("games_foot", inBrowser),
                0,
                list.Rect.Height - 76,
                width,
                48,
                36,
                Theme.OnColour.Fade(0.86f),
                align: TextAlign.Centre
            );
    }

    /// <summary>Adds a picture with the rounded corners of an icon.</summary>
    public static RawImage Icon(Node parent, float left, float top, float side)
    {
        const float corner = 0.18f;
        var window = Node.At("Icon", parent, left, top, side, side);
        window.Add<Mask>().Radius = side * corner;
        return Node.Filling("Picture", window).Add<RawImage>(static image => image.TakesHits = false);
    }

    /// <param name="right">The right edge of the mark.</param>
    public static Node NewMark(Node parent, float right, float top)
    {
        const float width = 112;
        const float height = 56;
        var mark = Lay.Area(parent, "New mark", right - width, top, width, height, Theme.Chosen, height / 2);
        mark.TakesHits = false;
        Lay.Words(mark.Node, StringTable.Get("games_new"), 0, 0, width, height, 32, Theme.Ink, Face.Figtree700, TextAlign.Centre);
        return mark.Node;
    }

    /// <summary>Adds the mark for a game on this computer, which a click starts.</summary>
    private static void PlayMark(Node card)
    {
        const float side = 72;
        var mark = Lay.Area(card, "Play mark", 20, 20, side, side, Theme.Collect, side / 2);
        mark.TakesHits = false;
        Lay.Glyph(mark.Node, "play", 16, 16, side - 32, Theme.OnColour);
    }

    private static void PrintAlone(
        MoreGames page,
        Node list,
        OtherGame game,
        float left = 168,
        float cardTop = 158,
        float height = 1380,
        float icon = MoreGames.OnlyIcon
    )
    {
        const float width = 1200;
        var card = Card(page, list, game, left, cardTop, width, height, icon, 72, false);
        var top = 72 + icon + 56;
        top += Title(card, game, 100, top, width - 200, 104, 116, TextAlign.Centre) + 20;
        top += Line(card, game.Info, 100, top, width - 200, 46, 62, Theme.Ink, Face.Figtree500, TextAlign.Centre, 2) + 10;
        Line(card, game.Extra, 100, top, width - 200, 38, 52, Theme.InkSoft, Face.Figtree600, TextAlign.Centre);
        Look(page, card, game, 200, height - 72 - 136, 800, 136);
    }

    private static void PrintFirst(MoreGames page, Node list, OtherGame game, float cardLeft = Left, float cardTop = Top, float cardWidth = FirstWidth)
    {
        const float icon = MoreGames.FirstIcon;
        const float left = 568;
        var width = cardWidth - left - 56;
        var card = Card(page, list, game, cardLeft, cardTop, cardWidth, FirstHeight, icon, 48, false);
        var top = 60f;
        top += Title(card, game, left, top, width, 88, 100) + 16;
        top += Line(card, game.Info, left, top, width, 42, 58, Theme.Ink, Face.Figtree500, lines: 2) + 10;
        Line(card, game.Extra, left, top, width, 36, 48, Theme.InkSoft, Face.Figtree600);
        Look(page, card, game, left, FirstHeight - 56 - PushButton.Height, 560, PushButton.Height);
    }

    private static void PrintSmall(MoreGames page, Node list, OtherGame game, float left, float top, float scale = 1)
    {
        var card = Card(page, list, game, left, top, Width * scale, Height * scale, 352 * scale, 40 * scale, true);
        Title(card, game, 20 * scale, 426 * scale, (Width - 40) * scale, 48 * scale, 64 * scale, TextAlign.Centre);
    }

    /// <summary>Adds a game's card, which can be clicked anywhere. If the card has a button, that takes the keyboard focus.</summary>
    private static Node Card(
        MoreGames page,
        Node list,
        OtherGame game,
        float left,
        float top,
        float width,
        float height,
        float icon,
        float iconTop,
        bool takesFocus
    )
    {
        var card = Lay.Card(list, game.Title.Length > 0 ? game.Title : "Game", left, top, width, height, Theme.RadiusLarge);
        Icon(card.Node, height == FirstHeight ? iconTop : (width - icon) / 2, iconTop, icon).Texture = game.Picture;
        if (game.Program is not null)
            PlayMark(card.Node);
        if (game.IsNew)
            NewMark(card.Node, width - 24, 20);
        card.Node.Add<Button>(button => (button.Target, button.TakesFocus) = (card, takesFocus)).Clicked += () => page.Clicked_Game(game);
        return card.Node;
    }

    private static void Look(MoreGames page, Node card, OtherGame game, float left, float top, float width, float height)
    {
        var button = game.Program is null
            ? PushButton.Build(card, StringTable.Get("offer_look"), left, top, width, Theme.Action, "external", height)
            : PushButton.Build(card, StringTable.Get("button_play"), left, top, width, Theme.Action, "play", height);
        button.AnswersEnter = true;
        button.Clicked += () => page.Clicked_Game(game);
    }

    /// <summary>Adds a game's name. An empty one takes no space.</summary>
    /// <returns>The height it takes.</returns>
    private static float Title(Node card, OtherGame game, float left, float top, float width, float size, float height, TextAlign align = TextAlign.Left)
    {
        if (game.Title.Length == 0)
            return 0;
        Lay.FitTitle(
            Lay.Words(card, Text.Escape(game.Title), left, top, width, height, size, Theme.Ink, Face.Fraunces700, align),
            Math.Min(size * 0.6f, height / 2)
        );
        return height;
    }

    /// <summary>Adds a text, which shrinks if it is too long. An empty one takes no space.</summary>
    /// <returns>The height it takes.</returns>
    private static float Line(
        Node card,
        string words,
        float left,
        float top,
        float width,
        float size,
        float height,
        Color color,
        Face face,
        TextAlign align = TextAlign.Left,
        int lines = 1
    )
    {
        if (words.Length == 0)
            return 0;
        var text = Lay.Words(card, Text.Escape(words), left, top, width, height, size, color, face, align);
        (text.Wrap, text.ShrinkTo, text.LineHeight) = (lines > 1, size * 0.6f, height / size);
        if (lines > 1)
            text.Rect.Place(left, top, width, Math.Clamp(text.PreferredHeight(width), height, lines * height));
        return text.Rect.Height;
    }
}
