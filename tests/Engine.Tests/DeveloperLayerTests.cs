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
        int onPage = 0, inGame = 0;
        var name = "";
        world.Show(Made(() => inGame++));
        world.Developer.Draw = () =>
        {
            ImGui.SetNextWindowPos(new Vector2(100, 100));
            ImGui.SetNextWindowSize(new Vector2(600, 400));
            ImGui.Begin("Test");
            ImGui.SetCursorPos(new Vector2(100, 100));
            if (ImGui.Button("Press", new Vector2(200, 60))) onPage++;
            ImGui.SetCursorPos(new Vector2(100, 200));
            ImGui.InputText("Name", ref name, 20);
            ImGui.End();
        };
        world.Input.KeyPressed(Key.F12);
        driver.Step(3);
        Assert.True(world.Developer.Visible);

        Press(300, 230);
        Assert.Equal((1, 0), (onPage, inGame));
        Press(300, 330);
        world.Input.TextTyped("Ada");
        driver.Step(2);
        Assert.Equal(("Ada", ""), (name, world.Input.Typed));
        Press(1000, 1500);
        Assert.Equal((1, 1), (onPage, inGame));

        // A button of the layer may have begun something that takes no input.
        world.Input.Close(this);
        world.Input.KeyPressed(Key.F12);
        driver.Step();
        Assert.False(world.Developer.Visible);
        Assert.Empty(world.Log.Errors);

        void Press(float x, float y)
        {
            var point = new Vector2(x, World.Height - y);
            world.Input.PointerMoved(point);
            driver.Step(2);
            world.Input.PointerPressed(point);
            driver.Step(2);
            world.Input.PointerReleased(point);
            driver.Step(2);
        }
    }

    private static Node Made(Action clicked)
    {
        var node = Node.Filling("Whole game");
        node.Add<Panel>();
        node.Add<Button>(button => button.Clicked += clicked);
        return node;
    }
}
