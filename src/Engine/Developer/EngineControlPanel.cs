using ImGuiNET;

namespace Gridwise.Engine;

/// <summary>The page with the frame rate and the numbers of objects, routines and so on.</summary>
internal sealed class EngineControlPanel(World world)
{
    /// <summary>The seconds between two updates. Figures that change in every frame are unreadable, and would have to be repainted each time.</summary>
    private const double Pause = 0.5;

    private double looked;
    private long frame;
    private string figures = "";

    public void Draw()
    {
        var clock = world.Clock;
        if (clock.UnscaledNow - looked > Pause)
        {
            var rate = (clock.Frame - frame) / (clock.UnscaledNow - looked);
            (looked, frame) = (clock.UnscaledNow, clock.Frame);
            figures = $"""
                {rate:0} frames a second, frame {frame}
                {clock.Date:yyyy-MM-dd HH:mm:ss}
                {CountObjects(world.Root)} objects, {world.Routines.Count} routines
                {GC.GetTotalMemory(false) >> 20} MB held
                """;
        }
        CP.Text(figures);
        var scale = clock.Scale;
        if (ImGui.SliderFloat("Time scale", ref scale, 0, 4))
            clock.Scale = scale;
        if (world.Input.IsClosed)
            CP.Text($"All input is shut by {world.Input.Closers}");
        foreach (var error in world.Log.Errors.Reverse().Take(20))
            CP.Text(error);
    }

    private static int CountObjects(Node node)
    {
        var count = 1;
        foreach (var child in node.Children)
            count += CountObjects(child);
        return count;
    }
}
