using System.Numerics;
using Gridwise.Engine.Testing;

namespace Gridwise.Engine.Tests;

public sealed class PointerTests : IDisposable
{
    private readonly Driver driver = new();
    private readonly List<string> notes = [];

    private World World => driver.World;

    public void Dispose() => driver.Dispose();

    [Fact]
    public void Everything_under_a_point_is_found_in_the_order_it_is_seen()
    {
        var back = Area("back", null, 0, 0, 400, 400);
        var front = Area("front", null, 0, 0, 400, 400);
        var inner = Area("inner", back, 100, 100, 300, 300);
        var point = inner.Rect.ToCanvas(inner.Rect.LocalCentre);
        string Found() => string.Join(' ', World.Pointers.HitAll(point).Select(static node => node.Name));

        Assert.Equal("front inner back", Found());
        back.ToFront();
        Assert.Equal("inner back front", Found());
        inner.Get<HitArea>()!.TakesHits = false;
        Assert.Equal("back front", Found());
        inner.Get<HitArea>()!.TakesHits = true;
        var group = back.Add<CanvasGroup>(group => group.BlocksHits = false);
        Assert.Equal("front", Found());
        group.Enabled = false;
        var canvas = back.Add<Canvas>();
        Assert.Equal("inner back front", Found());
        canvas.Enabled = false;
        Assert.Equal("front", Found());
        canvas.Enabled = true;

        // A mask hides everything outside its area. Rotated and scaled objects are found where they are visible.
        inner.Rect.X += 350;
        point = inner.Centre;
        Assert.Equal("inner", Found());
        back.Add<Mask>();
        Assert.Equal("", Found());
        front.Rect.Pivot = default;
        front.Rect.Rotation = 90;
        front.Rect.Scale = new Vector2(1, 0.5f);
        point = front.Rect.ToCanvas(new Vector2(390, 390));
        Assert.Equal("front", Found());
        point = front.Rect.ToCanvas(new Vector2(390, 410));
        Assert.Equal("", Found());
    }

    [Fact]
    public void A_press_a_click_and_a_double_click_come_in_order()
    {
        var cell = Area("cell", null, 0, 0, 100, 100);
        cell.Add<Listener>(listener => listener.Notes = notes);
        void Click(Vector2 point)
        {
            World.Input.PointerPressed(point);
            World.Input.PointerReleased(point);
            driver.Step();
        }
        Click(cell.Centre);
        Click(cell.Centre + new Vector2(20, 0));
        Assert.Equal(["enter", "down 1", "up 1", "click 1", "down 2", "up 2", "click 2"], notes);

        // The second click is too late, and then too far away.
        notes.Clear();
        driver.StepSeconds(0.5);
        Click(cell.Centre);
        Click(cell.Centre + new Vector2(40, 0));
        Assert.Equal(["down 1", "up 1", "click 1", "down 1", "up 1", "click 1"], notes);

        // Pressing in one place and releasing in another isn't a click.
        notes.Clear();
        driver.StepSeconds(0.5);
        World.Input.PointerPressed(cell.Centre);
        World.Input.PointerReleased(new Vector2(1000, 1000));
        driver.Step();
        Assert.Equal(["down 1", "exit", "up 1"], notes);
    }

    /// <summary>Many people double-click everything, and can't have seen yet what the first click has opened.</summary>
    [Fact]
    public void The_second_click_of_a_double_click_only_counts_if_the_first_one_has_changed_nothing_there()
    {
        var edge = Area("right", null, 0, 0, 400, 100).Centre;
        Area("left", null, 0, 0, 200, 100);
        var popup = Area("popup", null, 0, 0, 400, 400);
        popup.Active = false;
        foreach (var area in World.Root.GetAllBelow<HitArea>())
            area.Node.Add<MapListener>(map => map.Notes = notes);
        driver.Press(edge - new Vector2(10, 0));
        driver.Press(edge + new Vector2(10, 0), clickCount: 2);
        Assert.Equal(["left Left", "right Left"], notes);

        // A click elsewhere counts, and so does the next one there.
        popup.Active = true;
        foreach (var away in new[] { 0, 100, 0 })
        {
            driver.StepSeconds(0.4);
            driver.Press(edge + new Vector2(away, 0));
        }
        Assert.Equal(["popup Left", "popup Left"], notes[2..]);

        // So does one after a swipe, which changes what is there, too.
        driver.StepSeconds(0.4);
        driver.Drag(edge, edge - new Vector2(0, 100));
        popup.Active = false;
        driver.Press(edge, clickCount: 2);
        Assert.Equal("right Left", notes[^1]);
    }

    [Fact]
    public void A_double_click_on_a_link_opens_its_page_once()
    {
        List<string> opened = [];
        var browser = new WebBrowser
        {
            Show = page =>
            {
                opened.Add(page);
                return true;
            },
        };
        foreach (var page in new[] { "https://example.org/a", "https://example.org/a", "https://example.org/b" })
            Assert.True(browser.Open(page));
        Assert.Equal(["https://example.org/a", "https://example.org/b"], opened);
    }

    [Fact]
    public void The_second_tap_of_a_finger_may_miss_the_place_of_the_first()
    {
        var taps = 0;
        Area("button", null, 0, 0, 400, 400).Add<Button>().Clicked += () => Area("popup", null, 0, 0, 400, 400).Add<Button>().Clicked += () => taps++;
        foreach (var (x, seconds) in new[] { (200, 0.2), (245, 1), (245, 0) })
        {
            World.Input.PointerPressed(new Vector2(x, 1900), id: 1);
            World.Input.PointerReleased(new Vector2(x, 1900), id: 1);
            driver.Step();
            driver.StepSeconds(seconds);
        }
        Assert.Equal(1, taps);
    }

    [Theory]
    [InlineData(true, false, 0, 300, "down 1|drag|up 1|click 1|drag end")]
    [InlineData(false, false, 0, 300, "down 1|up 1")]
    [InlineData(true, true, 0, 300, "down 1|up 1")]
    [InlineData(true, true, 300, 0, "down 1|up 1|click 1")]
    public void A_drag_that_an_object_does_not_want_scrolls_what_it_lies_on(bool dragsItself, bool passes, float x, float y, string expected)
    {
        var view = Area("view", null, 0, 0, 1000, 1000);
        var content = Area("content", view, 0, 0, 1000, 3000);
        var scroll = view.Add<ScrollView>(scroll => scroll.Content = content);
        var cell = Area("cell", content, 100, 100, 600, 600);
        cell.Add(dragsItself ? new DragListener { Notes = notes, Passes = passes } : new Listener { Notes = notes });
        var from = cell.Centre - new Vector2(x, y) / 2;
        driver.Drag(from, from + new Vector2(x, y));

        Assert.Equal(expected.Split('|'), notes.Where(static note => note is not ("enter" or "exit")).Distinct());
        Assert.Equal(y > 0 && (passes || !dragsItself), scroll.Position.Y > -1450);
        driver.AssertNoErrors();
    }

    [Fact]
    public void What_is_dragged_can_be_dropped_on_another()
    {
        Area("tile", null, 0, 0, 100, 100).Add<DragListener>();
        Area("slot", null, 500, 0, 100, 100).Add<Listener>(listener => listener.Notes = notes);
        driver.DragOnto(driver.Find("tile"), driver.Find("slot"));
        Assert.Equal(["enter", "drop"], notes);
    }

    [Fact]
    public void The_right_button_passes_by_those_who_are_written_for_fingers()
    {
        var ground = Area("ground", null, 0, 0, 400, 400);
        ground.Add<MapListener>(map => map.Notes = notes);
        var cell = Area("cell", ground, 0, 0, 100, 100);
        cell.Add<Listener>(listener => listener.Notes = notes);
        driver.RightPress(cell);
        Assert.Equal(["enter", "ground Right"], notes);
    }

    [Fact]
    public void Closed_input_lets_go_of_everything_and_opens_with_the_last_who_closed_it()
    {
        var cell = Area("cell", null, 0, 0, 100, 100);
        cell.Add<Listener>(listener => listener.Notes = notes);
        World.Input.PointerPressed(cell.Centre);
        World.Input.KeyPressed(Key.A);
        driver.Step();
        Assert.True(World.Input.Mouse.IsHeld() && World.Input.IsHeld(Key.A));

        var popup = World.Show(new Node("popup"));
        World.Input.Close(popup);
        World.Input.Close("test");
        World.Input.Close("test");
        Assert.False(World.Input.Mouse.IsHeld());
        World.Input.PointerReleased(cell.Centre);
        driver.Step();
        driver.Press(cell.Centre);
        driver.Press(Key.B);
        Assert.Equal(["enter", "down 1", "up 1", "exit"], notes);

        World.Input.Open("test");
        World.Input.Open("test");
        Assert.True(World.Input.IsClosed);
        popup.Destroy();
        Assert.False(World.Input.IsClosed);
        driver.Press(cell);
        Assert.Equal("click 1", notes[^1]);

        // A handler may close the input while it is being called.
        var trap = Area("trap", cell, 0, 0, 50, 50);
        var pressed = trap.Add<Button>();
        trap.Add<Closer>();
        World.Input.PointerPressed(trap.Centre);
        driver.Step();
        Assert.True(World.Input.IsClosed && !pressed.Held);
        World.Input.Open("closer");
        driver.MoveTo(trap.Centre);
        driver.MoveTo(new Vector2(900, 900));
        Assert.True(World.Input.IsClosed);
        driver.AssertNoErrors();
    }

    [Fact]
    public void Idle_time_counts_deeds_not_mere_movement()
    {
        driver.StepSeconds(5);
        driver.MoveTo(new Vector2(500, 500));
        driver.MoveTo(new Vector2(600, 500));
        Assert.True(World.Input.IdleSeconds > 5);
        foreach (
            Action deed in (Action[])
                [() => driver.Press(new Vector2(9, 9)), () => driver.Scroll(World.Root, 1), () => driver.Press(Key.Left), () => World.Input.IdleSeconds = 0]
        )
        {
            World.Input.IdleSeconds = 100;
            Assert.Equal(100, World.Input.IdleSeconds, 3);
            deed();
            Assert.True(World.Input.IdleSeconds < 0.1);
        }
    }

    [Fact]
    public void Two_fingers_are_told_apart()
    {
        var cell = Area("cell", null, 0, 0, 1000, 1000);
        cell.Add<DragListener>(listener => listener.Notes = notes);
        World.Input.PointerPressed(new Vector2(100, 1500), id: 1);
        World.Input.PointerPressed(new Vector2(500, 1500), id: 2);
        driver.Step();
        World.Input.PointerMoved(new Vector2(90, 1500), 1);
        World.Input.PointerMoved(new Vector2(540, 1500), 2);
        driver.Step();
        Assert.Equal([-10, 40], World.Input.Pointers.Where(static pointer => pointer.IsFinger).Select(static finger => finger.Delta.X));
        World.Input.PointerReleased(new Vector2(90, 1500), id: 1);
        World.Input.PointerLost(2);
        driver.Step();
        Assert.Equal(["enter", "down 1", "enter", "down 1", "drag", "up 1", "click 1", "exit", "up 1", "drag end", "exit"], notes);
        driver.Step();
        Assert.Same(World.Input.Mouse, Assert.Single(World.Input.Pointers));
        // The second finger can tap twice while the first one is lifted elsewhere.
        World.Input.PointerPressed(new Vector2(500, 1500), id: 3);
        driver.Step();
        Assert.Equal("down 2", notes[^1]);
    }

    private Node Area(string name, Node? parent, float left, float top, float width, float height)
    {
        var node = Node.At(name, null, left, top, width, height);
        node.Add<HitArea>();
        return World.Show(node, parent);
    }

    private class Listener : Component, IPointerDown, IPointerUp, IPointerClick, IPointerEnter, IPointerExit, IDrop
    {
        public List<string> Notes { get; set; } = [];

        public void OnPointerDown(PointerEvent pointer) => Notes.Add($"down {pointer.ClickCount}");

        public void OnPointerUp(PointerEvent pointer) => Notes.Add($"up {pointer.ClickCount}");

        public void OnPointerClick(PointerEvent pointer) => Notes.Add($"click {pointer.ClickCount}");

        public void OnPointerEnter(PointerEvent pointer) => Notes.Add("enter");

        public void OnPointerExit(PointerEvent pointer) => Notes.Add("exit");

        public void OnDrop(PointerEvent pointer) => Notes.Add("drop");
    }

    private sealed class DragListener : Listener, IBeginDrag, IDrag, IEndDrag
    {
        public bool Passes { get; init; }

        public void OnBeginDrag(PointerEvent pointer) => pointer.Passed = Passes;

        public void OnDrag(PointerEvent pointer) => Notes.Add("drag");

        public void OnEndDrag(PointerEvent pointer) => Notes.Add("drag end");
    }

    private sealed class MapListener : Component, IPointerClick, IAnyButton
    {
        public List<string> Notes { get; set; } = [];

        public void OnPointerClick(PointerEvent pointer) => Notes.Add($"{Name} {pointer.Button}");
    }

    private sealed class Closer : Component, IPointerDown, IPointerExit
    {
        public void OnPointerDown(PointerEvent pointer) => World.Input.Close("closer");

        public void OnPointerExit(PointerEvent pointer) => World.Input.Close("closer");
    }
}
