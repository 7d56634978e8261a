using Gridwise.Engine.Testing;
using SkiaSharp;

namespace Gridwise.Engine.Tests;

/// <summary>Checks what is visible beside the page if the window has another shape.</summary>
public sealed class ViewTests
{
    [Theory]
    [InlineData(768, 1024, 0, 0, 1536, 2048)]
    [InlineData(1792, 1024, -1024, 0, 2560, 2048)]
    [InlineData(768, 1280, 0, 0, 1536, 2560)]
    [InlineData(768, 1500, 0, 0, 1536, 3000)]
    [InlineData(811, 1080, 0, 0, 1538, 2048)]
    public void The_page_hangs_in_the_middle_and_the_canvas_goes_on_around_it(int width, int height, float left, float top, float right, float bottom)
    {
        using var driver = new Driver(new DriverOptions { Window = (width, height) });
        Assert.Equal(new SKRect(left, top, right, bottom), driver.World.View);
    }

    [Fact]
    public void Beside_the_page_things_show_take_presses_and_follow_the_window()
    {
        var pressed = 0;
        using var driver = new Driver(new DriverOptions { Window = (768, 1024) });
        var world = driver.World;
        world.Background = new Node("Table");
        world.Background.Add<Image>(image => (image.Color, image.TakesHits) = (Color.Hex("#0000ff"), false));
        var layer = world.Show(Node.Filling("Layer"));
        var shade = Node.Beyond("Shade", layer);
        shade.Add<Image>(image => (image.Color, image.TakesHits) = (Color.Hex("#ff0000"), false));
        var button = Node.At("Button", layer, -500, 900, 200, 200);
        button.Add<Image>(image => image.Color = Color.Hex("#00ff00"));
        button.Add<Button>(static plain => plain.Tints = Tints.None).Clicked += () => pressed++;
        driver.Step();
        Assert.False(world.Pointers.IsReachable(button));

        driver.Resize(1792, 1024);
        driver.Press(button);
        Assert.Equal(1, pressed);
        Assert.Equal((SKColors.Red, SKColors.Red, SKColors.Lime), Look());
        shade.Active = false;
        Assert.Equal((SKColors.Blue, SKColors.Blue, SKColors.Lime), Look());

        (SKColor, SKColor, SKColor) Look()
        {
            using var picture = Snapshot.Take(world, 1792, 1024);
            using var pixels = picture.PeekPixels();
            return (pixels.GetPixelColor(0, 0), pixels.GetPixelColor(1791, 1023), pixels.GetPixelColor(512 - 200, 500));
        }
    }

    [Fact]
    public void Whoever_fails_at_another_shape_keeps_nobody_else_from_it()
    {
        using var driver = new Driver(new DriverOptions { Window = (768, 1024) });
        var told = 0;
        driver.World.ViewChanged += static () => throw new InvalidOperationException("ouch");
        driver.World.ViewChanged += () => told++;
        driver.Resize(1024, 768);
        driver.Resize(2048, 1536);
        Assert.Equal(1, told);
        Assert.Single(driver.World.Log.Errors);
    }
}
