using Gridwise.Engine.Testing;
using SDL;
using SkiaSharp;

namespace Gridwise.Engine.Tests;

public sealed class WindowPlaceTests
{
    [Theory]
    [InlineData(1920, 1080, 1778, 1016)]
    [InlineData(1366, 728, 1198, 685)]
    [InlineData(3840, 2160, 3554, 2031)]
    [InlineData(1024, 768, 1010, 577)]
    [InlineData(1080, 1920, 1042, 1805)]
    public void The_first_window_uses_the_screen_well(int screenWidth, int screenHeight, int width, int height) =>
        Assert.Equal((width, height), WindowPlace.BestSize(new SKRectI(0, 0, screenWidth, screenHeight)));

    /// <summary>There is one screen of 1366 x 768 with a panel of 40 at the top; and to its right one of 1920 x 1080, which may have been removed.</summary>
    [Theory]
    [InlineData("as it was", 100, 100, 1000, 600, true, 100, 100, 1000, 600)]
    [InlineData("over both screens", 1000, 100, 900, 600, true, 1000, 100, 900, 600)]
    [InlineData("the large screen is gone", 1500, 60, 1700, 980, false, 7, 76, 1352, 685)]
    [InlineData("pushed over the edge", -200, 300, 1000, 600, true, 7, 161, 1000, 600)]
    public void A_window_comes_back_whole(string when, int left, int top, int width, int height, bool both, int toLeft, int toTop, int toWidth, int toHeight)
    {
        List<SKRectI> screens = [SKRectI.Create(0, 40, 1366, 728)];
        if (both)
            screens.Add(SKRectI.Create(1366, 0, 1920, 1080));
        Assert.Equal((when, SKRectI.Create(toLeft, toTop, toWidth, toHeight)), (when, WindowPlace.Whole(SKRectI.Create(left, top, width, height), screens)));
    }

    [Theory]
    [InlineData("10 20 1000 700 0", 1000, false, false)]
    [InlineData("10 20 742 989 1", 0, true, false)]
    [InlineData("10 20 742 989 0 0", 742, false, false)]
    [InlineData("10 20 1000 700 0 1", 1000, false, true)]
    [InlineData("10 20 1000", 0, false, false)]
    [InlineData("", 0, false, false)]
    public void A_size_that_nobody_chose_is_not_remembered(string kept, int width, bool isMaximised, bool isFull)
    {
        var (place, maximised, full) = WindowPlace.Read(kept);
        Assert.Equal((width, isMaximised, isFull), (place.Width, maximised, full));
    }

    /// <summary>Many players leave a large window in the taskbar when they shut the computer down.</summary>
    [Fact]
    public void A_window_that_was_maximised_before_it_was_minimised_opens_maximised()
    {
        using var driver = new Driver();
        var window = new WindowPlace(driver.World.Preferences, (1000, 700));
        window.Note(default, SKRectI.Create(10, 20, 1000, 700));
        window.Note(SDL_WindowFlags.SDL_WINDOW_MAXIMIZED, SKRectI.Create(0, 0, 1920, 1050));
        window.Note(SDL_WindowFlags.SDL_WINDOW_MINIMIZED, SKRectI.Create(-32000, -32000, 160, 28));
        Assert.Equal((SKRectI.Create(10, 20, 1000, 700), true, false), WindowPlace.Read(window.Write(false)));
    }
}
