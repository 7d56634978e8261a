using System.Numerics;

namespace Gridwise.Scenes;

/// <summary>Builds the publisher's adverts: the full-screen sheet, and the banner at the bottom of a page.</summary>
public static class AdvertScene
{
    private const float SheetHeight = 1720;
    private const float CloseSide = 84;

    public static AdvertSheet BuildSheet(Node layer, SheetLayer sheet, out Button look)
    {
        var paper = Lay.Area(layer, "Paper", (World.Width - AdvertSheet.Width) / 2, 222, AdvertSheet.Width, SheetHeight, Theme.Paper, Theme.RadiusLarge);
        (paper.Shadow, paper.ShadowBlur, paper.ShadowOffset) = (Theme.PopupShadow, 36, new Vector2(0, -14));
        var window = Node.Filling("Window", paper.Node);
        window.Add<Mask>().Radius = Theme.RadiusLarge;
        var (picture, title, words) = (
            BuildPicture(window, 0, 0, AdvertSheet.Width, AdvertSheet.PictureHeight),
            Line("", 1228, 130, 104, Theme.Ink, Face.Fraunces700),
            Line("", 1356, 128, 48, Theme.InkSoft)
        );
        (title.Wrap, title.ShrinkTo) = (true, 44);
        words.Wrap = true;
        words.ShrinkTo = 30;
        words.LineHeight = 64f / 48;
        words.VerticalAlign = TextVerticalAlign.Top;
        var button = look = PushButton.Build(paper.Node, StringTable.Get("show_look"), 220, 1520, 800, Theme.Action, height: 136);
        var there = button.Node.GetBelow<Text>()!;
        var advert = layer.Add(
            new AdvertSheet
            {
                Picture = picture,
                Title = title,
                Words = words,
                Look = there,
            }
        );
        // On the wide sheet, the picture fills the square, and the text is beside it.
        sheet.Place(paper, WideDesk.Edge, WideDesk.Edge, WideDesk.Side, WideDesk.Side);
        sheet.Place(picture, 0, 0, WideDesk.Side, WideDesk.Side);
        advert.Laid = () =>
        {
            var isWide = WideSheet.IsShown;
            (title.Color, words.Color) = isWide ? (Theme.OnColour, Color.White.Fade(0.84f)) : (Theme.Ink, Theme.InkSoft);
            if (isWide)
                ShowScene.LayWords(sheet, null, title, words, WideDesk.ColumnLeft - WideDesk.Edge, WideDesk.Edge);
            else
            {
                title.Size = 104;
                title.LineHeight = 0;
                title.ShrinkTo = 44;
                title.Wrap = true;
                words.Size = 48;
                foreach (var text in new[] { title, words })
                    text.Align = TextAlign.Centre;
            }
        };
        sheet.LayoutChanged += advert.SheetTurned;
        return advert;

        Text Line(string text, float top, float height, float size, Color color, Face? face = null) =>
            Lay.Words(paper.Node, text, 60, top, AdvertSheet.Width - 120, height, size, color, face, TextAlign.Centre);
    }

    /// <summary>Builds the label that marks something as an advert.</summary>
    public static Node BuildMark(Node parent, float left, float top, float width, float height, Color ground, Color ink)
    {
        var pill = Lay.Area(parent, "Mark", left, top, width, height, ground, height / 2);
        pill.TakesHits = false;
        Lay.Words(pill.Node, StringTable.Get("show_ad"), 0, 0, width, height, height / 2, ink, Face.Figtree700, TextAlign.Centre);
        return pill.Node;
    }

    /// <param name="page">The page that shrinks to make space for the banner.</param>
    /// <param name="pageTop">The top of the part that shrinks.</param>
    public static BannerStrip BuildStrip(Node layer, Node page, float pageTop)
    {
        const float wordsLeft = 178;
        const float wordsWidth = BannerStrip.WordsWidth;
        var sheet = SheetLayer.Build("Banner's place", layer);
        var ground = Lay.Area(sheet.Node, "Banner", 0, World.Height - BannerStrip.Height, World.Width, BannerStrip.Height, Theme.Paper);
        var strip = ground.Node;
        var edge = Lay.Area(strip, "Edge", 0, 0, World.Width, 3, Theme.Rule);
        var window = Node.At("Window", strip, 42, 18, BannerStrip.PictureSide, BannerStrip.PictureSide);
        window.Add<Mask>().Radius = Theme.RadiusSmall;
        var picture = BuildPicture(window, 0, 0, BannerStrip.PictureSide, BannerStrip.PictureSide);
        var row = Node.At("Title", strip, wordsLeft, 22, wordsWidth, 58);
        row.Add<HorizontalGroup>(static group => (group.Align, group.GivesWidth, group.Spacing) = (Align.MiddleLeft, true, BannerStrip.MarkGap));
        var title = Lay.Words(row, "", 0, 0, 10, 58, 42, Theme.Ink, Face.Fraunces700);
        BuildMark(row, 0, 0, BannerStrip.MarkWidth, 40, Theme.ActionPale, Theme.Ink).Add<LayoutItem>(static item => item.MinimumWidth = BannerStrip.MarkWidth);
        var words = Lay.Words(strip, "", wordsLeft, 80, wordsWidth, 50, 34, Theme.InkSoft);
        // An advert that is also shown full-screen may have longer texts.
        title.ShrinkTo = 26;
        words.ShrinkTo = 24;
        title.Shortens = true;
        words.Shortens = true;
        var look = PushButton.Build(strip, StringTable.Get("show_look"), 1060, 26, 320, Theme.ActionPale, height: 96);
        var close = RoundButton.Build(strip, "close", World.Width - CloseSide - 42, (BannerStrip.Height - CloseSide) / 2, true, CloseSide, Theme.PaperShade);
        var banner = strip.Add(
            new BannerStrip
            {
                Picture = picture,
                Title = title,
                Words = words,
                Look = look.Node.GetBelow<Text>()!,
                Rising = strip.Add<Tween>(static tween => tween.Duration = Theme.PanelTime),
                PageShrinking = page.Add<Tween>(static tween => (tween.Duration, tween.ClosedScale) = (Theme.PanelTime, Vector2.One)),
            }
        );
        (banner.Look.Size, banner.Look.ShrinkTo, banner.Look.Wrap) = (40, 26, true);
        look.Clicked += banner.Clicked_Look;
        close.Clicked += banner.Clicked_Close;
        sheet.LayoutChanged += Turned;
        Turned();
        return banner;

        // On the wide sheet, the banner is a card in the column, and the page doesn't shrink.
        void Turned()
        {
            const float cardTop = 1182;
            const float cardHeight = 166;
            const float side = 120;
            const float left = 160;
            const float titleWidth = 304;
            const float width = 372;
            var isWide = WideSheet.IsShown;
            edge.Node.Active = !isWide;
            ground.Radius = isWide ? Theme.RadiusMedium : 0;
            (title.Size, words.Size) = isWide ? (38, 30) : (42, 34);
            if (isWide)
            {
                ground.Rect.Place(PageHead.Left, cardTop, PageHead.Width, cardHeight);
                Lay.Scaled(window.Rect, 20, 23, BannerStrip.PictureSide, BannerStrip.PictureSide, side / BannerStrip.PictureSide);
                row.Rect.Place(left, 18, titleWidth, 50);
                words.Rect.Place(left, 66, width, 40);
                Lay.Scaled(look.Rect, left, 110, 440, 96, 0.46f);
                Lay.Scaled(close.Rect, PageHead.Width - 80, 16, CloseSide, CloseSide, 64 / CloseSide);
                banner.Look.Size = 60;
            }
            else
            {
                ground.Rect.Place(0, World.Height + World.Current.Longer - BannerStrip.Height, World.Width, BannerStrip.Height);
                Lay.Scaled(window.Rect, 42, 18, BannerStrip.PictureSide, BannerStrip.PictureSide, 1);
                row.Rect.Place(wordsLeft, 22, wordsWidth, 58);
                words.Rect.Place(wordsLeft, 80, wordsWidth, 50);
                Lay.Scaled(look.Rect, 1060, 26, 320, 96, 1);
                Lay.Scaled(close.Rect, World.Width - CloseSide - 42, (BannerStrip.Height - CloseSide) / 2, CloseSide, CloseSide, 1);
                banner.Look.Size = 40;
            }
            var (place, rising, shrinking) = (strip.Rect.AnchoredPosition, banner.Rising, banner.PageShrinking);
            (rising.OpenPosition, rising.ClosedPosition) = (place, place - new Vector2(0, isWide ? 0 : BannerStrip.Height));
            shrinking.OpenScale = new Vector2(isWide ? 1 : 1 - BannerStrip.Height / (World.Height + World.Current.Longer - pageTop));
            rising.Refresh();
            shrinking.Refresh();
        }
    }

    private static AdvertImage BuildPicture(Node parent, float left, float top, float width, float height)
    {
        var place = Node.At("Picture", parent, left, top, width, height);
        return place.Add(new AdvertImage { Back = Layer("Back"), Front = Layer("Front") });

        RawImage Layer(string name) => Node.Filling(name, place).Add<RawImage>(static image => image.TakesHits = false);
    }
}
