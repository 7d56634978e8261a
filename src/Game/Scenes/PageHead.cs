namespace Gridwise.Scenes;

/// <summary>Places the parts of a page's header: in a bar at the top, or at the top of the wide sheet's column,
/// where they are drawn in ink on the page's background.</summary>
public static class PageHead
{
    public const float Left = 2088;
    public const float Width = 552;

    private const float Top = 48;
    private const float Row = 96;
    private const float Gap = 12;
    private const float MenuLeft = World.Width - Theme.Margin - RoundButton.Side;

    public static void Lay(Header header, Purse purse, Button menu)
    {
        const float buttonTop = (Theme.HeaderHeight - RoundButton.Side) / 2;
        const float titleLeft = Theme.Margin + RoundButton.Side + 24;
        var isWide = WideSheet.IsShown;
        header.BarColor.Enabled = !isWide;
        header.IsOnPaper = isWide;
        var home = header.hubButton!;
        RoundButton.Print(home, isWide);
        RoundButton.Print(menu, isWide);
        PurseRow.Print(purse, isWide);
        PlacePurse(purse);
        if (isWide)
        {
            RoundButton.Place(home, Left, Top, Row);
            RoundButton.Place(menu, Left + Width - Row, Top, Row);
            GameHead.Words(header.dateText, Left, 164, Width, 100, 84, 48);
        }
        else
        {
            RoundButton.Place(home, Theme.Margin, buttonTop, RoundButton.Side);
            RoundButton.Place(menu, MenuLeft, buttonTop, RoundButton.Side);
            GameHead.Words(header.dateText, titleLeft, 61, HeaderScene.TitleWidth, 80, 64, 36);
        }
    }

    /// <summary>Builds a copy of the page's balances that stays visible while everything else is darkened. Its opaque background covers the original.</summary>
    /// <param name="dim">The object that darkens the whole window.</param>
    public static Node BuildLitPurse(Node dim)
    {
        var page = new Node("Lit purse", dim);
        page.Rect.Attach(new(0.5f, 1), new(0.5f, 1), default, new(World.Width, World.Height));
        var both = SheetLayer.Build("Head", page);
        var purse = PurseRow.Build(both.Node, 0, 0, opens: false);
        both.LayoutChanged += Lay;
        Lay();
        page.Active = false;
        return page;

        void Lay()
        {
            PurseRow.Light(purse, WideSheet.IsShown);
            PlacePurse(purse);
        }
    }

    private static void PlacePurse(Purse purse)
    {
        if (WideSheet.IsShown)
            purse.Rect.Place(Left + Row + Gap, Top + (Row - PurseRow.Height) / 2, Width - 2 * (Row + Gap), PurseRow.Height);
        else
            purse.Rect.Place(MenuLeft - 24 - PurseRow.Width, (Theme.HeaderHeight - PurseRow.Height) / 2, PurseRow.Width, PurseRow.Height);
    }
}
