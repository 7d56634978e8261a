namespace Gridwise.Scenes;

/// <summary>Places the parts of the home screen's header: in a bar at the top of the page, or at the top of the wide sheet's column,
/// which has no home button.</summary>
public static class HomeHead
{
    private const float Left = 1536;
    private const float Right = 2640;
    private const float Top = 48;
    private const float Row = 96;
    private const float Gap = 24;

    public static void Lay(Header header, Purse purse, Button menu)
    {
        const float buttonTop = (Theme.HeaderHeight - RoundButton.Side) / 2;
        const float menuLeft = World.Width - Theme.Margin - RoundButton.Side;
        const float titleLeft = Theme.Margin + RoundButton.Side + 24;
        var isWide = WideSheet.IsShown;
        header.BarColor.Enabled = !isWide;
        header.hubButton!.Node.Active = !isWide;
        if (isWide)
        {
            RoundButton.Place(menu, Right - Row, Top, Row);
            purse.Rect.Place(Right - Row - Gap - PurseRow.Width, Top + (Row - PurseRow.Height) / 2, PurseRow.Width, PurseRow.Height);
            GameHead.Words(header.dateText, Left, Top - 6, 540, 72, 72, 40);
            GameHead.Words(header.secondLine!, Left, Top + 62, 540, 36, 32);
        }
        else
        {
            RoundButton.Place(menu, menuLeft, buttonTop, RoundButton.Side);
            purse.Rect.Place(menuLeft - 24 - PurseRow.Width, (Theme.HeaderHeight - PurseRow.Height) / 2, PurseRow.Width, PurseRow.Height);
            GameHead.Words(header.dateText, titleLeft, 44, menuLeft - titleLeft - 440, 80, 64, 40);
            GameHead.Words(header.secondLine!, titleLeft, 118, menuLeft - titleLeft - 440, 44, 30);
        }
    }
}
