using System.Numerics;

namespace Gridwise.Scenes;

/// <summary>Lays out the screen for pages for the current sheet.
/// On the wide one, the tiles are at the left, and everything else is in a column beside them.</summary>
public sealed class PageSheet : Component
{
    /// <summary>The right edge of the tiles' part, and the place of a page in it.</summary>
    private const float TilesEnd = 2064;
    private const float Edge = 28;
    private const float ViewWidth = 2032;
    private const float ViewHeight = 1480;

    public required DailyPageScreen Screen { get; init; }

    /// <summary>Clips the pages while they turn.</summary>
    public required Mask Window { get; init; }

    /// <summary>Contains both views of a page.</summary>
    public required Node Views { get; init; }

    private DailyPage[] Both => [Screen.dailyPage, Screen.dailyPage2];

    /// <summary>Lays everything out again after the window has changed.</summary>
    public void Lay()
    {
        Screen.pageSwipe.Settle();
        Window.Enabled = WideSheet.IsShown;
        if (WideSheet.IsShown)
            LayWide();
        else
            LayPage();
        DailyPageScene.PlaceFoot(Screen, WideSheet.IsShown);
        foreach (var view in Both)
        {
            view.pageBackdrop.Enabled = !WideSheet.IsShown;
            view.SafeAreaChanged();
        }
        Screen.Column.Refresh();
    }

    protected override void OnCreated() => Lay();

    private void LayPage()
    {
        DailyPageScene.HangSheet(Window.Node.Parent!);
        Window.Rect.Fill();
        Views.Rect.Fill();
        (Screen.pageSwipe.PageWidth, Screen.pageSwipe.Unit) = (World.Width, 1);
        foreach (var view in Both)
        {
            DailyPageScene.PlaceOnPage(view.Node);
            DailyPageScene.Spread(view.completedGround.Rect, DailyPageScene.SideGround);
        }
    }

    private void LayWide()
    {
        // Extend the background, and the area in which pages turn, to the edges of the window.
        var around = (new Vector2(World.View.Width, World.View.Height) / WideSheet.Scale - new Vector2(WideSheet.Width, WideSheet.Height)) / 2;
        Window.Rect.Place(-around.X, -around.Y, TilesEnd + around.X, WideSheet.Height + 2 * around.Y);
        Views.Rect.Place(Edge + around.X, around.Y, ViewWidth, WideSheet.Height);
        (Screen.pageSwipe.PageWidth, Screen.pageSwipe.Unit) = (TilesEnd + around.X, WideSheet.Scale);
        foreach (var view in Both)
        {
            DailyPageScene.PlaceView(view.Node, Edge, ViewWidth, ViewHeight);
            view.completedGround.Rect.Fill(-Edge - around.X, -Edge - around.Y, Edge + ViewWidth - TilesEnd, -Edge - around.Y);
        }
    }
}
