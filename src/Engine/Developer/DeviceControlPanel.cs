using ImGuiNET;

namespace Gridwise.Engine;

/// <summary>The page about the window, whose size can be changed here, and the pointing devices.</summary>
internal sealed class DeviceControlPanel(World world)
{
    /// <summary>The maximum width and height of the window.</summary>
    private const int LargestSide = 16384;

    private int width;
    private int height;

    public void Draw()
    {
        var now = world.Window.Value;
        if (width == 0 && height == 0)
            (width, height) = now;
        ImGui.InputInt("Width", ref width);
        ImGui.InputInt("Height", ref height);
        ImGui.BeginDisabled(width is < 1 or > LargestSide || height is < 1 or > LargestSide);
        if (world.Developer.LeavesBy($"Set resolution to\n{width}x{height}"))
            world.Window.Set(width, height);
        ImGui.EndDisabled();
        CP.Text($"[Screen]\nwidth={now.Width}\nheight={now.Height}\npixels to a unit={world.PixelsPerUnit:0.000}");
        CP.Text($"[Input]\ntouchCount={world.Input.Pointers.Count(static pointer => pointer.IsFinger)}\nidle={world.Input.IdleSeconds:0} s");
        foreach (var pointer in world.Input.Pointers)
        {
            var name = pointer.IsFinger ? $"finger {pointer.Id}" : "mouse";
            var target = world.Developer.FindBelow(pointer.Position)?.Path ?? "nothing";
            CP.Text($"{name}={pointer.Position.X:0}, {pointer.Position.Y:0} on {target}");
        }
    }
}
