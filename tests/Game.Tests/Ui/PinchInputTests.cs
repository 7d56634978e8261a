using System.Numerics;
using Gridwise.Engine;
using Gridwise.Engine.Testing;
using Gridwise.Ui.Spare;

namespace Gridwise.Game.Tests.Ui;

public sealed class PinchInputTests
{
    [Fact]
    public void Two_fingers_pinch_an_object_and_one_moves_what_it_stands_in()
    {
        using var driver = new Driver(world =>
        {
            var view = Node.At("View", world.Root, 0, 0, 1000, 1000);
            var page = Node.At("Page", view, 0, 0, 1000, 3000);
            view.Add<ScrollView>(scroll => scroll.Content = page);
            var picture = Node.At("Picture", page, 100, 100, 800, 800);
            picture.Add<HitArea>();
            picture.Add<Heard>();
            picture.Add<PinchInputHandler>();
        });
        var (input, view, heard) = (driver.World.Input, driver.Find<ScrollView>(), driver.Find<Heard>());
        var still = view.Position.Y;
        input.PointerPressed(At(500), id: 1);
        for (var step = 1; step <= 10; step++)
            Move(1, 500 + 20 * step);
        var moved = view.Position.Y;
        Assert.InRange(moved - still, 150, 250);

        // The first finger was at 700. The second one moves it, too.
        input.PointerPressed(At(600), id: 2);
        Move(2, 500);
        Move(1, 720);
        input.PointerReleased(At(720), id: 1);
        driver.Step();
        Assert.Equal(["start", "100", "20", "end"], heard.All);
        Assert.InRange(view.Position.Y - moved, 0, 60);

        static Vector2 At(float up) => new(500, World.Height - 1000 + up);

        void Move(int finger, float up)
        {
            input.PointerMoved(At(up), finger);
            driver.Step();
        }
    }

    private sealed class Heard : Component, IPinchHandler
    {
        public List<string> All { get; } = [];

        public void OnPinchStart() => All.Add("start");

        public void OnPinchEnd() => All.Add("end");

        public void OnPinchZoom(float gapDelta) => All.Add($"{gapDelta:0}");
    }
}
