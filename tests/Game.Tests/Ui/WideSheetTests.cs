using System.Numerics;
using Gridwise.AppFrame;
using Gridwise.Engine;
using Gridwise.Engine.Testing;
using Gridwise.Player.Words;
using Gridwise.Scenes;
using Gridwise.Ui;
using SkiaSharp;

namespace Gridwise.Game.Tests.Ui;

public sealed class WideSheetTests
{
    [Fact]
    public void The_window_shows_the_sheet_that_comes_out_larger_and_tells_when_it_turns()
    {
        WideSheet wide = null!;
        var turns = "";
        using var driver = new Driver(
            new DriverOptions
            {
                Window = (1344, 768),
                Start = world =>
                {
                    var edge = Node.Filling("Edge");
                    edge.Add<Mask>();
                    wide = WideSheet.Build(Node.Filling("Screen", edge), Color.White);
                    wide.Turned += () => turns += wide.IsWide ? "wide " : "tall ";
                    world.Show(edge);
                },
            }
        );
        var corner = Node.At("Corner", wide.Paper, 0, 0, 100, 100);
        Assert.Equal("wide ", turns);
        Assert.Equal(new Vector2(0, World.Height), corner.Rect.FromDrawing(default) - new Vector2(driver.World.View.Left, 0));

        driver.Resize(1000, 768);
        Assert.Equal((false, "wide tall "), (wide.Paper.ActiveInTree, turns));
        Assert.True(wide.Node.Parent!.Get<Mask>()!.Enabled);

        // The sheet fills the width of the window. The background is visible above and below.
        driver.Resize(1024, 768);
        Assert.Equal("wide tall wide ", turns);
        Assert.Equal(driver.World.View.Left, corner.Rect.FromDrawing(default).X, 2f);
        Assert.Equal(driver.World.View, driver.World.View with { Left = wide.Ground.Rect.OffsetMin.X });
        Assert.False(wide.Node.Parent.Get<Mask>()!.Enabled);
        driver.AssertNoErrors();
    }

    /// <summary>A screen that was built for one sheet looks the same after changing to the other as if it was built there.</summary>
    [Theory]
    [InlineData("Event.Jigsaw")]
    [InlineData("Event.Stack")]
    [InlineData("Advert")]
    [InlineData("Help.Sudoku")]
    [InlineData("Privacy.Choices")]
    [InlineData("Popup.Gift.All")]
    [InlineData("Home.Events.Album")]
    public void A_screen_that_is_turned_looks_as_if_it_had_always_been_there(string scene)
    {
        AllScenes.Register();
        (int Width, int Height) wide = (672, 384),
            page = (384, 512),
            tall = (360, 640);
        foreach (var (from, to) in new[] { (wide, page), (page, wide), (wide, tall), (page, tall) })
        {
            using var turned = Show(from);
            turned.Resize(to.Width, to.Height);
            turned.StepSeconds(2);
            var picture = Picture(turned, to);
            turned.AssertNoErrors();
            turned.Close();
            using var laid = Show(to);
            laid.StepSeconds(2);
            Assert.True(picture.AsSpan().SequenceEqual(Picture(laid, to)), $"It looks different after the way to {to}.");
        }

        Driver Show((int, int) window)
        {
            var driver = new Driver(
                new DriverOptions
                {
                    Window = window,
                    Date = new DateTime(2026, 12, 24, 9, 0, 0),
                    Start = world => world.LoadScene(scene),
                }
            );
            driver.StepSeconds(2);
            return driver;
        }

        static byte[] Picture(Driver driver, (int Width, int Height) window)
        {
            using var all = Snapshot.Take(driver.World, window.Width, window.Height);
            using var data = all.Encode();
            return data.ToArray();
        }
    }

    [Fact]
    public void A_popup_that_is_open_moves_to_the_middle_of_a_wide_window_and_dims_all_of_it()
    {
        AllScenes.Register();
        using var driver = new Driver(new DriverOptions { Window = (768, 1024), Start = static world => world.LoadScene("Popup.Restart") });
        driver.StepSeconds(1);
        var popup = driver.Find<YesNo>();
        Assert.Equal((new Vector2(768, 1024 - Theme.HeaderHeight / 2), 1f), (popup.Node.Centre, popup.Rect.ToWorld.M11));

        driver.Resize(1344, 768);
        Assert.Equal(768, popup.Node.Centre.X, 0.1f);
        Assert.Equal(1024, popup.Node.Centre.Y, 0.1f);
        Assert.Equal(4 / 3f, popup.Rect.ToWorld.M11, 0.01f);
        var view = driver.World.View;
        foreach (var corner in new[] { new Vector2(view.Left + 2, 2), new Vector2(view.Right - 2, World.Height - 2) })
            Assert.Equal("Guard", driver.World.Pointers.Hit(corner)?.Name);

        driver.Press(StringTable.Get("button_no"));
        driver.Resize(768, 1024);
        driver.StepSeconds(1);
        Assert.False(popup.Node.Active);
        driver.AssertNoErrors();
    }

    [Theory]
    [InlineData("Home")]
    [InlineData("Daily page")]
    [InlineData("Sudoku")]
    [InlineData("Reward")]
    [InlineData("Level.Opened")]
    [InlineData("Other games")]
    [InlineData("Event.Stack")]
    [InlineData("Home.Events.Camera")]
    public void In_a_window_narrower_than_any_page_no_desk_shows(string scene)
    {
        AllScenes.Register();
        using var driver = new Driver(new DriverOptions { Window = (360, 800), Start = world => world.LoadScene(scene) });
        var desk = new Node("Desk");
        desk.Add<Panel>().Color = Color.Bytes(255, 0, 255);
        driver.World.Background = desk;
        driver.StepSeconds(2);
        using var picture = SKBitmap.FromImage(Snapshot.Take(driver.World, 360, 800));
        Assert.DoesNotContain(new SKColor(255, 0, 255), picture.Pixels);
    }
}
