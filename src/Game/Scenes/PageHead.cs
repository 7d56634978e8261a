namespace Gridwise.Scenes;

/// <summary>Where the parts of a page's header stand: in a bar across the page, or at the top of the wide sheet's column, in ink on the page's own ground.</summary>
public static class PageHead
{
    public const float Left = 2088, Width = 552;

    private const float Top = 48, Row = 96, Gap = 12;

    public static void Lay(Header header, Purse purse, Button menu)
    {
        const float buttonTop = (Theme.HeaderHeight - RoundButton.Side) / 2, menuLeft = World.Width - Theme.Margin - RoundButton.Side, titleLeft = Theme.Margin + RoundButton.Side + 24;
        var isWide = WideSheet.IsShown;
        header.BarColor.Enabled = !isWide;
        header.IsOnPaper = isWide;
        var home = header.hubButton!;
        RoundButton.Print(home, isWide);
        RoundButton.Print(menu, isWide);
        PurseRow.Print(purse, isWide);
        if (isWide)
        {
            RoundButton.Place(home, Left, Top, Row);
            RoundButton.Place(menu, Left + Width - Row, Top, Row);
            purse.Rect.Place(Left + Row + Gap, Top + (Row - PurseRow.Height) / 2, Width - 2 * (Row + Gap), PurseRow.Height);
            GameHead.Words(header.dateText, Left, 164, Width, 100, 84, 48);
        }
        else
        {
            RoundButton.Place(home, Theme.Margin, buttonTop, RoundButton.Side);
            RoundButton.Place(menu, menuLeft, buttonTop, RoundButton.Side);
            purse.Rect.Place(menuLeft - 24 - PurseRow.Width, (Theme.HeaderHeight - PurseRow.Height) / 2, PurseRow.Width, PurseRow.Height);
            GameHead.Words(header.dateText, titleLeft, 61, menuLeft - titleLeft - 440, 80, 64, 40);
        }
    }
}
