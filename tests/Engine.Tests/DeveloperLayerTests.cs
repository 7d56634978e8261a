/*
 * Tests the developer panel, which draws ImGui pages over the game, and above all who gets the
 * input: the page or the game. Each test has its own driver and counts calls on either side. The
 * first one sets Draw itself, the others register pages with Add and switch between them. Made
 * supplies a game button that fills the screen, so a press that gets past the panel is counted.
 */
using System.Numerics;
using Gridwise.Engine.Testing;
using ImGuiNET;

namespace Gridwise.Engine.Tests;

public sealed class DeveloperLayerTests
{
    [Fact]
    public void A_page_is_worked_by_mouse_and_keyboard_while_the_game_beside_it_can_still_be_played()
    {
        using var driver = new Driver();
        var world = driver.World;
        int onPage = 0;
        int inGame = 0;
        var name = "";
        world.Show(Made(() => inGame++));
        world.Developer.Draw = () =>
        {
            // Window and controls have fixed places so that the presses below can aim at them: 100
            // + 100 puts the button at 200 to 400 across and 200 to 260 down, with its centre at
            // (300, 230). The text field starts at (200, 300).
            ImGui.SetNextWindowPos(new Vector2(100, 100));
            ImGui.SetNextWindowSize(new Vector2(600, 400));
            ImGui.Begin("Test");
            ImGui.SetCursorPos(new Vector2(100, 100));
            if (ImGui.Button("Press", new Vector2(200, 60)))
                onPage++;
            ImGui.SetCursorPos(new Vector2(100, 200));
            ImGui.InputText("Name", ref name, 20);
            ImGui.End();
        };
        // Lets the game go on beside the open panel; the press at (1000, 1500) depends on it.
        world.Developer.Holds = false;
        world.Input.KeyPressed(Key.F12);
        driver.Step(3);
        Assert.True(world.Developer.Visible);

        Press(300, 230);
        // The game's button lies under the page's button, too, but must not get the press.
        Assert.Equal((1, 0), (onPage, inGame));
        Press(300, 330);
        world.Input.TextTyped("Ada");
        driver.Step(2);
        // Text typed into the field must not reach the game as well.
        Assert.Equal(("Ada", ""), (name, world.Input.Typed));
        // Selects the whole field, so the next text replaces "Ada" instead of being added to it.
        // Control is then released so that it doesn't affect the typing.
        driver.Press(Key.A, Key.Control);
        world.Input.KeyReleased(Key.Control);
        driver.Type("7 b");
        driver.Step(2);
        Assert.Equal("7 b", name);
        // This is outside the window, which ends at 700 across and 500 down, so the press belongs
        // to the game.
        Press(1000, 1500);
        Assert.Equal((1, 1), (onPage, inGame));

        // The developer panel takes input even while the game's input is closed, so that it can be used to find out why.
        world.Input.Close(world);
        Press(300, 230);
        Press(1000, 1500);
        Assert.Equal((2, 1), (onPage, inGame));
        world.Input.Open(world);

        // A tap is shorter than a frame.
        world.Input.PointerMoved(new Vector2(300, World.Height - 230));
        driver.Step(2);
        // Press and release arrive without a frame between them, and the page must still see one
        // whole click.
        world.Input.PointerPressed(new Vector2(300, World.Height - 230));
        world.Input.PointerReleased(new Vector2(300, World.Height - 230));
        driver.Step(3);
        Assert.Equal((3, 1), (onPage, inGame));

        // One of the panel's buttons may have started something that closes the input.
        world.Input.Close(this);
        world.Input.KeyPressed(Key.F12);
        driver.Step();
        Assert.False(world.Developer.Visible);
        Assert.Empty(world.Log.Errors);

        void Press(float x, float y)
        {
            // ImGui measures from the top and the world from the bottom, hence the flipped height.
            // Frames are stepped after each event so that ImGui sees pointing, pressing and
            // releasing one after the other.
            var point = new Vector2(x, World.Height - y);
            world.Input.PointerMoved(point);
            driver.Step(2);
            world.Input.PointerPressed(point);
            driver.Step(2);
            world.Input.PointerReleased(point);
            driver.Step(2);
        }
    }

    [Fact]
    public void Three_fingers_open_the_panel_and_hold_the_game_until_it_is_hidden()
    {
        using var driver = new Driver();
        var (world, inGame, heard) = (driver.World, 0, new List<ControlPanelEvent>());
        world.Show(Made(() => inGame++));
        world.Developer.Add("Listener", static () => { }, listener: heard.Add);
        // The fingers need different ids to count as held at the same time; they are released only
        // after the panel has opened.
        for (var finger = 1; finger <= 3; finger++)
            world.Input.PointerPressed(new Vector2(200 * finger, 400), id: finger);
        driver.Step(2);
        Assert.True(world.Developer.Visible);
        for (var finger = 1; finger <= 3; finger++)
            world.Input.PointerReleased(new Vector2(200 * finger, 400), id: finger);
        driver.Step(2);

        var now = world.Clock.Now;
        driver.Press(new Vector2(1500, 30));
        driver.Press(Key.A);
        // While the panel holds the game, its clock stands still and neither the press nor the key
        // arrives.
        Assert.Equal((now, 0, false), (world.Clock.Now, inGame, world.Input.WasPressed(Key.A)));
        world.Developer.Page = "Log";
        driver.Press(Key.F12);
        driver.StepSeconds(0.5);
        // The same press that had no effect before now reaches the game.
        driver.Press(new Vector2(1500, 30));
        Assert.True(world.Clock.Now > now);
        Assert.Equal(1, inGame);
        Assert.Equal([ControlPanelEvent.Show, ControlPanelEvent.ChangePage, ControlPanelEvent.Hide], heard);
    }

    [Fact]
    public void A_page_that_breaks_off_leaves_the_others_alone_and_one_whose_screen_has_gone_is_not_called()
    {
        using var driver = new Driver();
        var (panel, broken, sound) = (driver.World.Developer, 0, 0);
        var screen = driver.World.Show(new Node("Screen"));
        // The callback belongs to a component of the screen, so the page has to disappear when the
        // screen is destroyed.
        panel.Add("Screen", screen.Add<Panel>().Repaint);
        panel.Add("Broken", () =>
        {
            broken++;
            // Leaves a child window, a disabled block and an id open when it throws. They have to
            // be closed for it, or the pages drawn later would suffer.
            ImGui.BeginChild("half");
            ImGui.BeginDisabled();
            ImGui.PushID("open");
            // ImGui's native text calls read percent signs as formats, so this message would be
            // garbled if it were passed on as one.
            throw new InvalidOperationException("100 % broken: %s %n");
        });
        panel.Add("Sound", () => sound++);
        panel.Page = "Broken";
        panel.Visible = true;
        driver.Step(5);
        panel.Page = "Sound";
        driver.Step(5);
        // In five frames each, the broken page is called once and then no more, the sound one
        // every time.
        Assert.Equal((1, 5), (broken, sound));
        Assert.Contains("100 % broken", Assert.Single(driver.World.Log.Errors));

        panel.Page = "Screen";
        driver.Step();
        screen.Destroy();
        driver.Step(2);
        Assert.DoesNotContain("Screen", panel.Pages);
        Assert.Single(driver.World.Log.Errors);
    }

    private static Node Made(Action clicked)
    {
        var node = Node.Filling("Whole game");
        node.Add<Panel>();
        node.Add<Button>(button => button.Clicked += clicked);
        return node;
    }
}
