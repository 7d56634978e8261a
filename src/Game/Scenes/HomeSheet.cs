using System.Numerics;

namespace Gridwise.Scenes;

/// <summary>Lays out the home screen for the current sheet.
/// On the wide one, today's puzzles are shown large, with the month and the special issues in a column beside them.</summary>
public sealed class HomeSheet
{
    private const float CloseLeft = 1328;
    private const float CloseTop = 16;
    private const float OpenHeight = 1830;

    /// <summary>The places of the open month's additional content, which is lower on the page than on the wide sheet.</summary>
    private const float LeafTop = 650;
    private const float LeafBelow = 136;
    private const float KeyTop = 746;

    private readonly HUBScreen screen;
    private readonly Panel leaf;
    private readonly Button look;

    private readonly float monthHeight;

    private HomeSheet(HUBScreen screen, Panel leaf, Button look)
    {
        this.screen = screen;
        this.leaf = leaf;
        this.look = look;
        monthHeight = screen.panel_Monthly.ClosedHeight;
    }

    private HUBScrollableCalendar Calendar => screen.monthlyCalendar;

    public static HomeSheet Build(HUBScreen screen, WideSheet wide)
    {
        var month = screen.panel_Monthly;
        month.StaysInColumn = true;
        var leaf = Lay.Area(month.OpenContent, "Leaf", 0, LeafTop, PanelLayer.Side, PanelLayer.Side, Color.White, Theme.RadiusLarge);
        leaf.Gradient = Gradient.Down(Color.Bytes(44, 67, 113), Color.Bytes(48, 73, 121));
        leaf.Node.ToBack();
        var look = RoundButton.Build(month.Node, "search", 1104 - 28 - 72, 12, false, 72);
        look.Toggles = true;
        look.Clicked += month.Toggle;
        screen.specialIssues.InColumn = SpecialsScene.BuildInColumn(wide.Paper, screen.panel_Specials);
        screen.monthlyCalendar.ShowsOpenDay = () => WideSheet.IsShown && screen.ActivePanel is null;
        var home = new HomeSheet(screen, leaf, look);
        home.Follow();
        return home;
    }

    /// <summary>Lays everything out again after the window has changed.</summary>
    public void Follow()
    {
        var isWide = WideSheet.IsShown;
        screen.panel_Monthly.ClosedHeight = monthHeight + HUBScreen.MonthGrowth;
        CalendarScene.Place(Calendar, isWide, HUBScreen.MonthGrowth);
        PlaceLeaf(isWide, HUBScreen.MonthGrowth);
        screen.specialIssues.SheetTurned();
        screen.LayOutPanels();
        if (screen.Node.World is not null)
            Calendar.SheetTurned();
    }

    /// <summary>Places the open month's additional content. On the wide sheet, it covers the left part, while the month stays in the column.</summary>
    private void PlaceLeaf(bool isWide, float growth)
    {
        var panel = screen.panel_Monthly;
        var open = panel.OpenContent;
        open.SetParent(isWide ? screen.Sheet : panel.Node);
        open.Rect.Place(isWide ? PanelLayer.HomeLeft : 0, isWide ? PanelLayer.Top - LeafTop : growth, HUBScreen.PanelWidth, OpenHeight);
        leaf.Node.Active = look.Node.Active = isWide;
        panel.CloseButton.Rect.Place(
            CloseLeft,
            isWide ? LeafTop + CloseTop : CloseTop / 2 - growth,
            panel.CloseButton.Rect.Width,
            panel.CloseButton.Rect.Height
        );
        Calendar.Key.Get<HorizontalGroup>()!.Align = isWide ? Align.MiddleLeft : Align.MiddleCentre;
        const float larger = 1.24f;
        var key = Calendar.Key.Rect;
        key.Scale = new Vector2(isWide ? larger : 1);
        key.Shift = new Vector2(isWide ? 14 + key.Width * (larger - 1) * key.Pivot.X : 0, 0);
        Calendar.Key.Rect.Y = -(isWide ? LeafTop + 36 : KeyTop) - Calendar.Key.Rect.Height * (1 - Calendar.Key.Rect.Pivot.Y);
        Calendar.Foot.Rect.Place(0, isWide ? LeafBelow : 0, HUBScreen.PanelWidth, OpenHeight);
        StatisticsScene.PlacePie(Calendar.monthlyStats!, isWide ? 600 : StatisticsScene.Height);
    }
}
