/*
 * Tests buttons, keyboard focus, sliders, toggles, tweens and curves. Apart from the curves, which
 * are plain calculations, each test builds nodes in the driver's world, sends input or starts a
 * movement, steps frames and reads the state back. xUnit makes a new instance for each test, so
 * the driver and its world are not shared between tests. Within a test the steps build on each
 * other: focus, pointer position and recorded presses carry over to the later assertions.
 */
using System.Numerics;
using Gridwise.Engine.Testing;

namespace Gridwise.Engine.Tests;

public sealed class ControlTests : IDisposable
{
    private readonly Driver driver = new();

    private World World => driver.World;

    public void Dispose() => driver.Dispose();

    [Fact]
    public void A_button_sinks_in_the_next_frame_and_fades_back()
    {
        var clicks = 0;
        var node = World.Show(Node.At("Play", null, 100, 100, 300, 120));
        var panel = node.Add<Panel>(panel => panel.Edge = 8);
        var button = node.Add<Button>(button => button.Tints = Tints.Default with { FadeTime = 0.2f });
        button.Clicked += () => clicks++;

        driver.MoveTo(node.Centre);
        // This is one whole FadeTime, so the tint under the pointer, 1.04, is reached before the
        // press.
        driver.StepSeconds(0.2);
        Assert.Equal(1.04f, panel.Tint.R, 3);
        World.Input.PointerPressed(node.Centre);
        driver.Step();
        // The pressed tint is there after a single frame, without a fade. The panel sinks by its
        // whole Edge, and since Y points up, the node's content shifts by -8.
        Assert.Equal((0.94f, 8, -8), (panel.Tint.R, panel.Sunk, node.Rect.Shift.Y));
        World.Input.PointerReleased(node.Centre);
        driver.Step();
        Assert.Equal((0, 0, 1), (panel.Sunk, node.Rect.Shift.Y, clicks));
        // Position and click change at once, but the tint must still be on its way from 0.94 to
        // 1.04, as one frame is only a small part of the fade.
        Assert.InRange(panel.Tint.R, 0.941f, 1.03f);
        driver.StepSeconds(0.2);
        Assert.Equal(1.04f, panel.Tint.R, 3);

        button.Interactable = false;
        driver.StepSeconds(0.2);
        // A button that can't be used stays sunk by its whole Edge and turns paler.
        Assert.Equal((0.45f, 8), (panel.Tint.A, panel.Sunk));
        driver.Press("Play");
        // Now the button itself is usable again and only the group forbids it. Either switch alone
        // must block a press, so clicks stays at 1.
        node.Add<CanvasGroup>(group => group.Interactable = false);
        button.Interactable = true;
        driver.Press("Play");
        Assert.Equal(1, clicks);
    }

    [Fact]
    public void Tab_goes_from_control_to_control_and_keys_press_them()
    {
        var pressed = "";
        // This local function hides the engine's type of the same name, which is why keys are
        // written as Engine.Key in this test.
        Node Key(string name, float left)
        {
            var node = World.Show(Node.At(name, null, left, 100, 100, 100));
            node.Add<HitArea>();
            node.Add<Button>().Clicked += () => pressed += name;
            node.Add<Shortcut>(shortcut => shortcut.Character = name[0]);
            return node;
        }
        Key("a", 100);
        Key("b", 300);
        var covered = Key("c", 500);
        // Covers c, from 500 to 600, but not b, which ends at 400. It has no button, so it can't
        // take the focus itself.
        var cover = World.Show(Node.At("cover", null, 450, 50, 300, 300));
        cover.Add<HitArea>();

        // Nothing has the focus yet, so Space presses nothing. Then Tab and Enter press a, Tab and
        // Space press b, and the third Tab skips the covered c and returns to a. Shift and Tab
        // lead back from a to b, again past c.
        driver.Press(Engine.Key.Space);
        driver.Press(Engine.Key.Tab);
        driver.Press(Engine.Key.Enter);
        driver.Press(Engine.Key.Tab);
        driver.Press(Engine.Key.Space);
        driver.Press(Engine.Key.Tab);
        driver.Press(Engine.Key.Enter);
        driver.Press(Engine.Key.Tab, Engine.Key.Shift);
        Assert.Equal("b", World.Focus.Current?.Name);
        Assert.Equal("aba", pressed);

        // The covered c ignores its shortcut, while A presses a despite the capital. That adds
        // "ab", and c answers only once the cover has gone.
        driver.Type("cAb");
        cover.Destroy();
        driver.Type("c");
        Assert.Equal("abaabc", pressed);
        // A press with the pointer takes the focus from b and doesn't give it to the pressed
        // control.
        driver.Press(covered);
        Assert.Null(World.Focus.Current);
        driver.AssertNoErrors();
    }

    [Fact]
    public void Tab_stops_once_at_a_list_and_the_arrows_lead_through_it()
    {
        // a a b
        // c d b
        var list = World.Show(Node.At("list", null, 0, 100, 300, 200));
        list.Add<ArrowList>();
        Key("a", list, 0, 0, 200, 100);
        Key("b", list, 200, 0, 100, 200);
        Key("c", list, 0, 100, 100, 100);
        Key("d", list, 100, 100, 100, 100);
        // This lies above the list but is shown after it, and the first Tab goes to the list.
        Key("before", null, 0, 0, 300, 90);
        Key("after", null, 0, 400, 300, 90);
        var way = "";
        foreach (
            var key in new[]
            {
                Engine.Key.Tab,
                Engine.Key.Down,
                Engine.Key.Right,
                Engine.Key.Right,
                Engine.Key.Right,
                Engine.Key.Left,
                Engine.Key.Up,
                Engine.Key.Tab,
                Engine.Key.Up,
                Engine.Key.Tab,
                Engine.Key.Tab,
            }
        )
        {
            driver.Press(key);
            way += $"{World.Focus.Current?.Name} ";
        }
        // Right from b, at the edge, goes on to c in the next row, and Left leads back from c to
        // b. Up changes nothing on "before", which is outside the list. The last Tab enters the
        // list again at a.
        Assert.Equal("a c d b c b a before before after a ", way);

        void Key(string name, Node? parent, float left, float top, float width, float height)
        {
            var node = Node.At(name, parent, left, top, width, height);
            if (parent is null)
                World.Show(node);
            node.Add<HitArea>();
            node.Add<Button>();
        }
    }

    [Fact]
    public void Tab_goes_down_a_list_that_scrolls_and_comes_back_to_it_after_a_popup()
    {
        var content = Node.At("content", null, 0, 0, 300, 800);
        // The first card is drawn on top, so it is the last child.
        content.FirstOnTop = true;
        // Card 7 is added first and card 0 last, yet Tab must begin with card 0, so the focus
        // can't simply follow the order of the children.
        foreach (var card in Enumerable.Range(0, 8).Reverse())
            Key($"card {card}", content, card * 100);
        // Only 250 of the 800 units are visible, so card 2 is cut off and the cards after it are
        // out of sight until the view scrolls.
        var view = World.Show(Node.At("view", null, 100, 100, 300, 250));
        content.SetParent(view);
        view.Add<ScrollView>(scroll => scroll.Content = content);
        for (var card = 0; card < 8; card++)
        {
            driver.Press(Engine.Key.Tab);
            // Gives the view time to scroll before the next Tab.
            driver.StepSeconds(0.5);
            Assert.Equal($"card {card}", World.Focus.Current?.Name);
        }

        // Covers the whole view, so only the popup's own button is left for Tab.
        var popup = World.Show(Node.At("popup", null, 0, 0, 900, 900));
        popup.Add<HitArea>();
        Key("yes", popup, 0);
        driver.Press(Engine.Key.Tab);
        Assert.Equal("yes", World.Focus.Current?.Name);
        popup.Active = false;
        // The focus returns in the next frame, without another key, to the card that had it before
        // the popup.
        driver.Step();
        Assert.Equal("card 7", World.Focus.Current?.Name);
        driver.AssertNoErrors();

        static void Key(string name, Node parent, float top)
        {
            var node = Node.At(name, parent, 0, top, 300, 90);
            node.Add<HitArea>();
            node.Add<Button>();
        }
    }

    [Fact]
    public void Enter_takes_what_a_popup_offers_and_not_what_it_covers()
    {
        var pressed = "";
        Node Key(string name, float left)
        {
            var node = World.Show(Node.At(name, null, left, 100, 100, 100));
            node.Add<HitArea>();
            node.Add<Button>(button => button.AnswersEnter = name == "yes").Clicked += () => pressed += name;
            return node;
        }
        Key("tile", 100);
        // The tile has the focus when the popup covers it, so the first Enter could wrongly press
        // it.
        driver.Press(Engine.Key.Tab);
        var popup = World.Show(Node.At("popup", null, 0, 0, 900, 900));
        popup.Add<HitArea>();
        Key("no", 300);
        var yes = Key("yes", 500);

        // No control of the popup has the focus yet, so Enter goes to the button with
        // AnswersEnter. After Tab, "no" has the focus and takes precedence over "yes".
        driver.Press(Engine.Key.Enter);
        driver.Press(Engine.Key.Tab);
        driver.Press(Engine.Key.Enter);
        // With "yes" hidden and the focus cleared, nothing answers Enter, and the uncovered part
        // of the text stays "yesno".
        yes.Active = false;
        World.Focus.Current = null;
        driver.Press(Engine.Key.Enter);
        Assert.Equal("yesno", pressed);
        driver.AssertNoErrors();
    }

    [Fact]
    public void A_slider_follows_the_pointer_and_a_toggle_flips()
    {
        var track = World.Show(Node.At("track", null, 100, 100, 400, 40));
        track.Add<HitArea>();
        var handle = new Node("handle", track);
        var told = new List<float>();
        var slider = track.Add<Slider>(slider => slider.Handle = handle);
        slider.Changed += told.Add;
        // The track runs from 100 to 500. Pressing its centre already gives 0.5, and the last
        // point, far beyond the end, is limited to 1. The height of the pointer doesn't matter.
        driver.Drag(track.Centre, track.Centre + new Vector2(5, 0), track.Centre + new Vector2(900, 300));
        // Holds only if each value is reported once and in rising order.
        Assert.Equal(told.Distinct().Order(), told);
        Assert.Equal((0.5f, 1), (told[0], told[^1]));
        Assert.Equal(500, handle.Rect.WorldPosition.X);
        driver.Drag(track.Centre, track.Centre - new Vector2(80, 0));
        // 80 of 400 units to the left of the centre is 0.5 - 0.2.
        Assert.Equal(0.3f, slider.Value, 0.001f);

        var box = World.Show(Node.At("box", null, 100, 300, 100, 100));
        box.Add<HitArea>();
        var mark = new Node("mark", box);
        var toggle = box.Add<Toggle>(toggle => toggle.Mark = mark);
        // Adding the toggle, which starts off, must hide the mark before anything is pressed.
        Assert.False(mark.Active);
        driver.Press(box);
        Assert.True(toggle.On && mark.Active);
    }

    [Fact]
    public void A_tween_opens_closes_and_can_turn_back_on_its_way()
    {
        var notes = new List<string>();
        var target = World.Show(new Node("panel"));
        var tween = World
            .Show(new Node("tween"))
            .Add<Tween>(tween =>
            {
                tween.Target = target;
                tween.Duration = 0.5f;
                tween.ClosedPosition = new Vector2(-100, 0);
                tween.ClosedAlpha = 0;
            });
        tween.OpenDone += () => notes.Add("open");
        tween.CloseDone += () => notes.Add("closed");
        // Jumps to the closed state without raising CloseDone, or "closed" would be noted twice
        // below. The test adds no CanvasGroup, so the tween has to provide it.
        tween.Set(false);
        Assert.Equal((-100, 0), (target.Rect.X, target.Get<CanvasGroup>()!.Alpha));

        tween.Play();
        driver.StepSeconds(0.25);
        Assert.Equal(-50, target.Rect.X, 0);
        // Play turns back from halfway, instead of jumping to an end or starting again.
        tween.Play();
        driver.StepSeconds(0.1);
        Assert.InRange(target.Rect.X, -80, -55);
        // That makes 0.3 s since the turn. It is enough although Duration is 0.5, because only the
        // 0.25 s already run have to be undone. The opening never finished, so "open" is not
        // noted.
        driver.StepSeconds(0.2);
        Assert.Equal(["closed"], notes);
        tween.Open();
        driver.StepSeconds(0.55);
        Assert.Equal(["closed", "open"], notes);
        Assert.Equal((0, 1), (target.Rect.X, target.Get<CanvasGroup>()!.Alpha));
    }

    [Fact]
    public void Curves_run_through_their_keys()
    {
        // Times outside the keys take the value of the nearest end. Between them, 0.25 gives 3 *
        // 0.25² - 2 * 0.25³ = 0.15625.
        Assert.Equal([0, 0.15625f, 0.5f, 1, 1], new[] { -1, 0.25f, 0.5f, 1, 2 }.Select(Curve.Smooth.At));
        Assert.Equal([0.25f, 0.75f], new[] { 0.25f, 0.75f }.Select(Curve.Linear.At));
        // The middle key arrives with slope 1 and leaves with slope -1; the outer ones are flat.
        // At 1, halfway through a stretch of length 2, that gives (1 + 3) / 2 - 2 * 1 / 8 = 1.75,
        // and at 3 it gives (3 + 0) / 2 - 2 * 1 / 8 = 1.25.
        var bump = new Curve(new(0, 1), new(2, 3, 1, -1), new(4, 0));
        Assert.Equal([1, 1.75f, 3, 1.25f, 0], new[] { 0, 1, 2, 3, 4f }.Select(bump.At));
    }
}
