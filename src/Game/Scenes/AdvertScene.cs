using System.Numerics;

namespace Gridwise.Scenes;

/// <summary>A publisher's adverts: the sheet on the stage, and the strip at the foot of a page.</summary>
public static class AdvertScene
{
    private const float SheetHeight = 1720, CloseSide = 84;

    public static AdvertSheet BuildSheet(Node layer, out Button look)
    {
        var paper = Lay.Area(layer, "Paper", (World.Width - AdvertSheet.Width) / 2, 222, AdvertSheet.Width, SheetHeight, Theme.Paper, Theme.RadiusLarge);
        (paper.Shadow, paper.ShadowBlur, paper.ShadowOffset) = (Theme.PopupShadow, 36, new Vector2(0, -14));
        var window = Node.Filling("Window", paper.Node);
        window.Add<Mask>().Radius = Theme.RadiusLarge;
        var (picture, title, words) = (BuildPicture(window, 0, 0, AdvertSheet.Width, AdvertSheet.PictureHeight), Line("", 1228, 130, 104, Theme.Ink, Face.Fraunces700), Line("", 1356, 128, 48, Theme.InkSoft));
        (title.Wrap, title.ShrinkTo) = (true, 44);
        (words.Wrap, words.ShrinkTo, words.LineHeight, words.VerticalAlign) = (true, 30, 64f / 48, TextVerticalAlign.Top);
        var button = look = PushButton.Build(paper.Node, StringTable.Get("show_look"), 220, 1520, 800, Theme.Action, height: 136);
        var there = button.Node.GetBelow<Text>()!;
        there.Size = 56;
        return layer.Add<AdvertSheet>(sheet => (sheet.Picture, sheet.Title, sheet.Words, sheet.Look) = (picture, title, words, there));

        Text Line(string text, float top, float height, float size, Color color, Face? face = null) =>
            Lay.Words(paper.Node, text, 60, top, AdvertSheet.Width - 120, height, size, color, face, TextAlign.Centre);
    }

    /// <summary>Says that something is an advert.</summary>
    public static Node BuildMark(Node parent, float left, float top, float width, float height, Color ground, Color ink)
    {
        var pill = Lay.Area(parent, "Mark", left, top, width, height, ground, height / 2);
        pill.TakesHits = false;
        Lay.Words(pill.Node, StringTable.Get("show_ad"), 0, 0, width, height, height / 2, ink, Face.Figtree700, TextAlign.Centre);
        return pill.Node;
    }

    /// <param name="page">Makes room for the strip.</param>
    /// <param name="pageHeight">How much of it shrinks.</param>
    public static void BuildStrip(Node layer, Node page, float pageHeight)
    {
        const float wordsLeft = 178, wordsWidth = BannerStrip.WordsWidth;
        var ground = Lay.Area(layer, "Banner", 0, World.Height - BannerStrip.Height, World.Width, BannerStrip.Height, Theme.Paper);
        var strip = ground.Node;
        Lay.Area(strip, "Edge", 0, 0, World.Width, 3, Theme.Rule);
        var window = Node.At("Window", strip, 42, 18, BannerStrip.PictureSide, BannerStrip.PictureSide);
        window.Add<Mask>().Radius = Theme.RadiusSmall;
        var picture = BuildPicture(window, 0, 0, BannerStrip.PictureSide, BannerStrip.PictureSide);
        var row = Node.At("Title", strip, wordsLeft, 22, wordsWidth, 58);
        row.Add<HorizontalGroup>(static group => (group.Align, group.GivesWidth, group.Spacing) = (Align.MiddleLeft, true, BannerStrip.MarkGap));
        var title = Lay.Words(row, "", 0, 0, 10, 58, 42, Theme.Ink, Face.Fraunces700);
        title.ShrinkTo = 26;
        BuildMark(row, 0, 0, BannerStrip.MarkWidth, 40, Theme.ActionPale, Theme.Ink).Add<LayoutItem>(static item => item.PreferredWidth = BannerStrip.MarkWidth);
        var words = Lay.Words(strip, "", wordsLeft, 80, wordsWidth, 50, 34, Theme.InkSoft);
        words.ShrinkTo = 24;
        var look = PushButton.Build(strip, StringTable.Get("show_look"), 1060, 26, 320, Theme.ActionPale, height: 96);
        var close = RoundButton.Build(strip, "close", World.Width - CloseSide - 42, (BannerStrip.Height - CloseSide) / 2, true, CloseSide, Theme.PaperShade);
        strip.Add<BannerStrip>(banner =>
        {
            (banner.Picture, banner.Title, banner.Words, banner.Look) = (picture, title, words, look.Node.GetBelow<Text>()!);
            (banner.Look.Size, banner.Look.ShrinkTo, banner.Look.Wrap) = (40, 26, true);
            var place = strip.Rect.AnchoredPosition;
            banner.Rising = strip.Add<Tween>(tween => (tween.Duration, tween.OpenPosition, tween.ClosedPosition) = (Theme.PanelTime, place, place - new Vector2(0, BannerStrip.Height)));
            banner.PageShrinking = page.Add<Tween>(static tween => (tween.Duration, tween.ClosedScale) = (Theme.PanelTime, Vector2.One));
            banner.PageShrinking.OpenScale = new Vector2(1 - BannerStrip.Height / pageHeight);
            look.Clicked += banner.Clicked_Look;
            close.Clicked += banner.Clicked_Close;
        });
    }

    private static AdvertImage BuildPicture(Node parent, float left, float top, float width, float height)
    {
        var place = Node.At("Picture", parent, left, top, width, height);
        return place.Add<AdvertImage>(picture => (picture.Back, picture.Front) = (Layer("Back"), Layer("Front")));

        RawImage Layer(string name) => Node.Filling(name, place).Add<RawImage>(static image => image.TakesHits = false);
    }
}
