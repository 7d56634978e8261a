using System.Numerics;
using Gridwise.Engine;
using Gridwise.Engine.Testing;
using Gridwise.Scenes.Gallery;
using Gridwise.Ui;
using Gridwise.Ui.Spare;

namespace Gridwise.Game.Tests.Ui;

/// <summary>Uses the shared controls in the gallery like a player.</summary>
public sealed class KitTests : IDisposable
{
    private readonly Driver driver = new(static world => world.Show(KitScene.Build()));

    public void Dispose()
    {
        driver.AssertNoErrors();
        driver.Dispose();
    }

    [Fact]
    public void A_fling_turns_one_page_and_the_dots_follow()
    {
        var pager = driver.Find<HorizontalScrollSnapEx2>();
        driver.StepSeconds(0.5);
        var told = new List<string>();
        pager.OnSelectionChangeStart += () => told.Add("start");
        pager.OnSelectionPageChanged += page => told.Add($"{page}");
        pager.OnSelectionChangeEnd += page => told.Add($"end {page}");
        var middle = pager.Node.Centre;
        driver.DragWith(PointerButton.Left, 3, middle, middle - new Vector2(180, 0));
        driver.StepSeconds(1.5);
        Assert.Equal(["start", "2", "end 2"], told);
        Assert.Equal(3, pager.Pagination!.CurrentPage);

        // Two quick clicks turn two pages. After the last page comes the first.
        driver.Press(pager.NextButton!);
        driver.Press(pager.NextButton!);
        driver.StepSeconds(1);
        Assert.Equal(4, pager.CurrentPage);
        driver.Press(pager.NextButton!);
        driver.Step(6);
        // If a click stops a moving page, it still ends in its final position.
        driver.Press(middle);
        driver.StepSeconds(1);
        Assert.Equal(middle.X, pager.CurrentPageObject.Centre.X, 1f);

        pager.Wraps = false;
        pager.Goto(4);
        pager.NextScreen();
        pager.RemoveChild(0);
        Assert.Equal((3, 4, false), (pager.CurrentPage, pager.PageCount, pager.NextButton!.Interactable));
        pager.AddChild(new Node("First"), 0);
        driver.StepSeconds(1);
        Assert.Equal((4, "First", -4 * pager.Rect.Width), (pager.CurrentPage, pager.View.Content!.Children[0].Name, pager.View.Position.X));
    }

    /// <summary>The touchpad goes on sending steps after the fingers have left it.</summary>
    [Fact]
    public void A_swipe_on_a_touchpad_turns_one_page_and_each_step_of_a_wheel_another()
    {
        var pager = driver.Find<HorizontalScrollSnapEx2>();
        driver.StepSeconds(0.5);
        for (var swipe = 2; swipe <= 3; swipe++)
        {
            for (var step = 0.95f; step > 0.02f; step *= 0.9f)
            {
                driver.Scroll(pager.Node, -step);
                driver.Step();
            }
            driver.StepSeconds(1);
            Assert.Equal(swipe, pager.CurrentPage);
        }
        driver.Scroll(pager.Node, 1);
        driver.Scroll(pager.Node, 1);
        driver.StepSeconds(1);
        Assert.Equal(1, pager.CurrentPage);
    }

    [Fact]
    public void A_long_list_shows_its_lines_with_a_handful_of_objects()
    {
        var view = driver.Find("Line 1").GetAbove<ScrollView>()!;
        var objects = view.Node.GetAllBelow<Text>().Count;
        const string more = "... and more of it";
        var second = driver.Find("Line 2").Centre;
        driver.Press("Line 2");
        driver.Step(2);
        Assert.True(driver.Find(more).Centre.Y < second.Y && driver.Find("Line 3").Centre.Y < driver.Find(more).Centre.Y);
        driver.Press(more);
        driver.Step(2);
        Assert.Null(driver.TryFind(more));
        view.NormalisedY = 0;
        driver.Step(2);
        Assert.True(driver.TryFind("Line 1000") is not null && driver.TryFind("Line 1") is null);
        view.NormalisedY = 0.5f;
        driver.Step(2);
        var shown = driver
            .Words.Where(static words => words.StartsWith("Line ", StringComparison.Ordinal))
            .Select(static words => int.Parse(words[5..]))
            .Order()
            .ToList();
        Assert.Equal(Enumerable.Range(shown[0], shown.Count), shown);
        Assert.InRange(shown[0], 490, 510);
        Assert.InRange(view.Node.GetAllBelow<Text>().Count, objects, objects + 2);
    }

    [Fact]
    public void A_carousel_turns_by_a_long_drag_alone_and_stops_at_its_ends()
    {
        var carousel = driver.Find<UICarousel<KitScene.Card, Color>>();
        var frame = carousel.Node;
        driver.Drag(frame.Centre, frame.Centre - new Vector2(200, 0));
        driver.StepSeconds(0.5);
        Assert.Equal(2, carousel.currentIndex);
        foreach (var expected in new[] { 1, 0, 0 })
        {
            driver.Drag(frame.Centre, frame.Centre + new Vector2(420, 0));
            driver.StepSeconds(0.5);
            Assert.Equal(expected, carousel.currentIndex);
        }
    }

    [Fact]
    public void The_wheel_zooms_about_the_pointer_within_its_limits()
    {
        var zoom = driver.Find<ScrollRectPinchZoom>();
        zoom.ResetZoom();
        var point = zoom.Node.Centre + new Vector2(70, 30);
        var below = zoom.Content!.Rect.FromCanvas(point);
        for (var step = 0; step < 5; step++)
        {
            driver.World.Input.Wheel(point, new Vector2(0, 1));
            driver.Step();
        }
        Assert.InRange(zoom.currentZoom, 1.9f, 2.1f);
        Assert.InRange(Vector2.Distance(below, zoom.Content.Rect.FromCanvas(point)), 0, 0.1f);

        // Moving two fingers apart has the same effect around their middle.
        var input = driver.World.Input;
        var sideways = new Vector2(50, 0);
        input.PointerPressed(point - sideways, id: 1);
        input.PointerPressed(point + sideways, id: 2);
        driver.StepSeconds(0.2);
        var before = zoom.currentZoom;
        input.PointerMoved(point - 1.5f * sideways, 1);
        input.PointerMoved(point + 1.5f * sideways, 2);
        driver.Step(2);
        Assert.Equal(1.5f * before, zoom.currentZoom, 0.01f);
        Assert.InRange(Vector2.Distance(below, zoom.Content.Rect.FromCanvas(point)), 0, 0.5f);
        driver.World.Input.Wheel(point, new Vector2(0, -50));
        driver.Step();
        Assert.Equal(1, zoom.currentZoom);
    }

    [Fact]
    public void A_tooltip_writes_its_message_and_goes_by_its_button_or_in_time()
    {
        var tip = driver.Find<ToolTipPopup>();
        driver.StepSeconds(2);
        Assert.True(tip.IsVisible);
        driver.Press("I see");
        driver.StepSeconds(0.5);
        Assert.False(tip.MessageBox.Active);

        tip.Show(new Vector2(100, 1600), new Vector2(500, 200), ToolTipPopup.ArrowLocation.Bottom, 0, "Just for a moment", 1);
        driver.StepSeconds(0.6);
        Assert.True(tip.IsVisible);
        driver.StepSeconds(0.8);
        Assert.False(tip.MessageBox.Active);
    }

    [Fact]
    public void A_popup_answers_as_long_as_it_stands()
    {
        using var screens = new Driver(static world => world.Show(ScreensScene.Build()));
        screens.StepSeconds(1);
        screens.Press("2");
        screens.StepSeconds(1);
        screens.Press("Ask me");
        screens.Step(3);
        screens.Press("1");
        Assert.NotNull(screens.TryFind("The answer was 2"));
        screens.StepSeconds(1);
        screens.Press(new Vector2(20, 20));
        Assert.NotNull(screens.TryFind("No answer"));
        screens.StepSeconds(1);
        screens.Press("Back");
        screens.StepSeconds(1);
        Assert.Null(screens.TryFind("Back"));
    }
}
