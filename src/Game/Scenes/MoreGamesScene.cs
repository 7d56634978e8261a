namespace Gridwise.Scenes;

/// <summary>The page with the publisher's other games: the first one large, the others in rows of three.</summary>
public static class MoreGamesScene
{
    private const float Top = 32, Left = 48, FirstWidth = 1440, FirstHeight = 560, Width = 464, Height = 532, StepAcross = 488, StepDown = 556, Foot = 142;

    public static MoreGames Build(Node layer)
    {
        const float viewHeight = World.Height - Theme.HeaderHeight;
        layer.Add<Canvas>();
        layer.Add<Panel>().Color = Theme.DeepBlue;
        var view = Node.At("Games", layer, 0, Theme.HeaderHeight, World.Width, viewHeight);
        view.Add<Mask>();
        var list = Node.At("List", view, 0, 0, World.Width, viewHeight);
        list.Add<ArrowList>();
        view.Add<ScrollView>(scroll => scroll.Content = list);
        var page = layer.Add<MoreGames>(page =>
        {
            page.Slide = layer.Add<Tween>(static tween => (tween.Duration, tween.ClosedPosition) = (Theme.ScreenTime, new(World.Width, 0)));
            page.Slide.Set(false);
        });
        page.Header = HeaderScene.BuildOver(layer, page.Clicked_Close);
        page.Print = games =>
        {
            list.DestroyChildren();
            if (games.Count == 1) PrintAlone(page, list, games[0]);
            else PrintFirst(page, list, games[0]);
            for (var i = 1; i < games.Count; i++) PrintSmall(page, list, games[i], Left + (i - 1) % 3 * StepAcross, Top + FirstHeight + 24 + (i - 1) / 3 * StepDown);
            var rows = (games.Count + 1) / 3;
            list.Rect.Place(0, 0, World.Width, Math.Max(viewHeight, Top + FirstHeight + rows * StepDown + Foot));
            Lay.Words(list, StringTable.Count("games_foot", games.Count), 0, list.Rect.Height - 76, World.Width, 48, 36, Theme.OnColour.Fade(0.86f), align: TextAlign.Centre);
        };
        layer.Active = false;
        return page;
    }

    /// <summary>A picture with the round corners of an icon.</summary>
    public static RawImage Icon(Node parent, float left, float top, float side)
    {
        const float corner = 0.18f;
        var window = Node.At("Icon", parent, left, top, side, side);
        window.Add<Mask>().Radius = side * corner;
        return Node.Filling("Picture", window).Add<RawImage>(static image => image.TakesHits = false);
    }

    /// <param name="right">Where it ends.</param>
    public static Node NewMark(Node parent, float right, float top)
    {
        const float width = 112, height = 56;
        var mark = Lay.Area(parent, "New mark", right - width, top, width, height, Theme.Chosen, height / 2);
        mark.TakesHits = false;
        Lay.Words(mark.Node, StringTable.Get("games_new"), 0, 0, width, height, 32, Theme.Ink, Face.Figtree700, TextAlign.Centre);
        return mark.Node;
    }

    private static void PrintAlone(MoreGames page, Node list, OtherGame game)
    {
        const float width = 1200, height = 1380, icon = MoreGames.OnlyIcon;
        var card = Card(page, list, game, 168, 158, width, height, icon, 72, false);
        var top = 72 + icon + 56;
        top += Line(card, game.Title, 100, top, width - 200, 104, 116, Theme.Ink, Face.Fraunces700, TextAlign.Centre) + 20;
        top += Line(card, game.Info, 100, top, width - 200, 46, 62, Theme.Ink, Face.Figtree500, TextAlign.Centre, 2) + 10;
        Line(card, game.Extra, 100, top, width - 200, 38, 52, Theme.InkSoft, Face.Figtree600, TextAlign.Centre);
        Look(page, card, game, 200, height - 72 - 136, 800, 136).Size = 56;
    }

    private static void PrintFirst(MoreGames page, Node list, OtherGame game)
    {
        const float icon = MoreGames.FirstIcon, left = 568, width = FirstWidth - left - 56;
        var card = Card(page, list, game, Left, Top, FirstWidth, FirstHeight, icon, 48, false);
        var top = 60f;
        top += Line(card, game.Title, left, top, width, 88, 100, Theme.Ink, Face.Fraunces700) + 16;
        top += Line(card, game.Info, left, top, width, 42, 58, Theme.Ink, Face.Figtree500, lines: 2) + 10;
        Line(card, game.Extra, left, top, width, 36, 48, Theme.InkSoft, Face.Figtree600);
        Look(page, card, game, left, FirstHeight - 56 - PushButton.Height, 560, PushButton.Height);
    }

    private static void PrintSmall(MoreGames page, Node list, OtherGame game, float left, float top)
    {
        var card = Card(page, list, game, left, top, Width, Height, 352, 40, true);
        Line(card, game.Title, 20, 426, Width - 40, 48, 64, Theme.Ink, Face.Fraunces700, TextAlign.Centre);
    }

    /// <summary>All of it can be pressed. One with a button of its own has that for the keyboard.</summary>
    private static Node Card(MoreGames page, Node list, OtherGame game, float left, float top, float width, float height, float icon, float iconTop, bool takesFocus)
    {
        var card = Lay.Card(list, game.Title.Length > 0 ? game.Title : "Game", left, top, width, height, Theme.RadiusLarge);
        Icon(card.Node, width < FirstWidth ? (width - icon) / 2 : iconTop, iconTop, icon).Texture = game.Picture;
        if (game.IsNew) NewMark(card.Node, width - 24, 20);
        card.Node.Add<Button>(button => (button.Target, button.TakesFocus) = (card, takesFocus)).Clicked += () => page.Clicked_Game(game);
        return card.Node;
    }

    private static Text Look(MoreGames page, Node card, OtherGame game, float left, float top, float width, float height)
    {
        var button = PushButton.Build(card, StringTable.Get("offer_look"), left, top, width, Theme.Action, "external", height);
        button.AnswersEnter = true;
        button.Clicked += () => page.Clicked_Game(game);
        return button.Node.GetBelow<Text>()!;
    }

    /// <summary>A text that shrinks if it must; a missing one takes no room.</summary>
    /// <returns>The room that it takes.</returns>
    private static float Line(Node card, string words, float left, float top, float width, float size, float height, Color color, Face face, TextAlign align = TextAlign.Left, int lines = 1)
    {
        if (words.Length == 0) return 0;
        var text = Lay.Words(card, Text.Escape(words), left, top, width, height, size, color, face, align);
        (text.Wrap, text.ShrinkTo, text.LineHeight) = (lines > 1, size * 0.6f, height / size);
        if (lines > 1) text.Rect.Place(left, top, width, Math.Clamp(text.PreferredHeight(width), height, lines * height));
        return text.Rect.Height;
    }
}
