using System.Numerics;
using Gridwise.Engine.Testing;

namespace Gridwise.Engine.Tests;

public sealed class ScrollViewTests : IDisposable
{
    private readonly Driver driver = new();

    public void Dispose() => driver.Dispose();

    [Fact]
    public void It_is_dragged_flung_and_springs_back_at_its_ends()
    {
        var (view, content) = Make(horizontal: false);
        Assert.Equal(1, view.NormalisedY);
        driver.Drag(new(200, 1500), new(200, 1800));
        var letGo = content.Rect.Y;
        Assert.InRange(letGo, 284, 320);
        Assert.True(view.Velocity.Y > 500);
        driver.StepSeconds(5);
        Assert.InRange(content.Rect.Y, letGo + 100, 1999);
        Assert.Equal(default, view.Velocity);

        // Beyond the upper end, the content follows more slowly, and returns when released.
        view.NormalisedPosition = Vector2.One;
        driver.World.Input.PointerPressed(new(200, 1800));
        driver.Step();
        driver.MoveTo(new(200, 1500));
        driver.MoveTo(new(200, 1400));
        Assert.InRange(content.Rect.Y, -300, -100);
        driver.World.Input.PointerReleased(new(200, 1400));
        driver.StepSeconds(2);
        Assert.Equal(0, content.Rect.Y, 2);
    }

    [Theory]
    [InlineData(false)]
    [InlineData(true)]
    public void A_press_that_stops_it_clicks_nothing(bool snaps)
    {
        var (view, content) = Make(horizontal: false);
        view.Snap = snaps ? static rest => rest : null;
        var (_, shelf) = Make(horizontal: true, content);
        var clicks = 0;
        shelf.Add<HitArea>();
        shelf.Add<Button>(static button => button.Toggles = true).Clicked += () => clicks++;
        driver.Drag(new(200, 1500), new(200, 1800));
        driver.Press(new Vector2(200, 1500));
        Assert.Equal((0, default), (clicks, view.Velocity));
        // The next press counts, although the system takes both for a double click.
        driver.Press(new Vector2(200, 1500), clickCount: 2);
        Assert.Equal(1, clicks);
    }

    [Fact]
    public void The_wheel_moves_it_until_its_end_and_then_what_it_stands_in()
    {
        var (outer, outerContent) = Make(horizontal: false);
        var (inner, innerContent) = Make(horizontal: false, outerContent);
        inner.WheelStep = outer.WheelStep = 600;
        driver.Scroll(inner.Node, -1);
        driver.StepSeconds(1);
        Assert.Equal((600, 0), (MathF.Round(innerContent.Rect.Y), MathF.Round(outerContent.Rect.Y)));
        driver.Scroll(inner.Node, -3);
        driver.StepSeconds(1);
        Assert.Equal((2000, 0), (MathF.Round(innerContent.Rect.Y), MathF.Round(outerContent.Rect.Y)));
        driver.Scroll(inner.Node, -1);
        driver.StepSeconds(1);
        Assert.Equal((2000, 600), (MathF.Round(innerContent.Rect.Y), MathF.Round(outerContent.Rect.Y)));
    }

    [Fact]
    public void The_keys_lead_through_a_text_that_nothing_covers()
    {
        var (view, content) = Make(horizontal: false);
        view.IsText = true;
        var end = content.Rect.Height - view.Rect.Height;
        foreach (var (key, position) in new[] { (Key.Down, view.WheelStep), (Key.Up, 0), (Key.End, end), (Key.Home, 0) })
        {
            driver.Press(key);
            driver.StepSeconds(1);
            Assert.Equal(position, content.Rect.Y, 1);
        }
        var lid = Node.Filling("Lid", driver.World.Root);
        lid.Add<HitArea>();
        driver.Press(Key.End);
        driver.StepSeconds(1);
        Assert.Equal(0, content.Rect.Y, 1);
    }

    [Fact]
    public void A_shelf_in_a_page_takes_the_drags_along_it_and_leaves_the_others()
    {
        var (page, pageContent) = Make(horizontal: false);
        var (shelf, shelfContent) = Make(horizontal: true, pageContent);
        page.Inertia = shelf.Inertia = false;
        driver.Drag(new(800, 1500), new(500, 1520));
        Assert.Equal(0, pageContent.Rect.Y);
        Assert.InRange(shelfContent.Rect.X, -300, -250);
        driver.Drag(new(800, 1500), new(790, 1800));
        Assert.InRange(pageContent.Rect.Y, 250, 300);

        // The same applies to the mouse wheel, unless Shift is held.
        var (shelfAt, pageAt) = (shelfContent.Rect.X, pageContent.Rect.Y);
        driver.Scroll(shelf.Node, -1);
        driver.StepSeconds(1);
        driver.World.Input.KeyPressed(Key.Shift);
        driver.Scroll(shelf.Node, -1);
        driver.World.Input.KeyReleased(Key.Shift);
        driver.StepSeconds(1);
        Assert.Equal(shelfAt - 160, shelfContent.Rect.X, 1);
        Assert.Equal(pageAt + 160, pageContent.Rect.Y, 1);

        // A view that only code may scroll ignores all of these.
        var before = shelfContent.Rect.X;
        shelf.ByHand = false;
        driver.Drag(new(800, 1500), new(500, 1500));
        Assert.Equal(before, shelfContent.Rect.X);
        shelf.NormalisedX = 0.5f;
        Assert.Equal(-1000, shelfContent.Rect.X);
    }

    [Fact]
    public void It_rests_where_it_is_told_and_shows_what_it_is_asked_to()
    {
        var (view, content) = Make(horizontal: true);
        view.Snap = static rest => new Vector2(MathF.Round(rest.X / 500) * 500, rest.Y);
        driver.Drag(new(800, 1500), new(480, 1500));
        driver.StepSeconds(1);
        Assert.Equal(0, content.Rect.X % 500);
        Assert.True(content.Rect.X < 0);

        var item = Node.At("item", content, 2500, 0, 200, 200);
        view.Reveal(item, margin: 50);
        driver.StepSeconds(1);
        Assert.Equal(-1750, content.Rect.X, 0);
        view.ScrollTo(new Vector2(-9999, 0), 0);
        Assert.Equal((-2000, 1), (content.Rect.X, view.NormalisedX));
    }

    /// <summary>Creates a view of 1000 x 1000 with 3000 units of content in one direction.</summary>
    private (ScrollView View, Node Content) Make(bool horizontal, Node? parent = null)
    {
        var node = Node.At("view", null, 0, 0, 1000, 1000);
        var content = Node.At("content", node, 0, 0, horizontal ? 3000 : 1000, horizontal ? 1000 : 3000);
        content.Rect.Pivot = new Vector2(0, 1);
        content.Rect.AnchoredPosition = default;
        var view = node.Add<ScrollView>(view => (view.Content, view.Horizontal, view.Vertical) = (content, horizontal, !horizontal));
        driver.World.Show(node, parent);
        driver.Step();
        return (view, content);
    }
}
