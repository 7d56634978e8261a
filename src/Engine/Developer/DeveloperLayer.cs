using System.Numerics;
using ImGuiNET;

namespace Gridwise.Engine;

/// <summary>Windows for those who build the game, drawn above it with an immediate-mode GUI. Hidden until asked for; F12 shows and hides it.</summary>
public sealed class DeveloperLayer
{
    private readonly World world;
    private readonly SortedDictionary<string, Action> pages = new(StringComparer.Ordinal);
    private DeveloperCanvas? canvas;

    internal DeveloperLayer(World world)
    {
        this.world = world;
        Draw = DrawPages;
        Add("Engine", DrawEngine);
    }

    public bool Visible
    {
        get => canvas is { Node.Active: true };
        set
        {
            if (Visible == value) return;
            canvas ??= DeveloperCanvas.Make(world);
            canvas.Node.Active = value;
        }
    }

    /// <summary>The name of the page in front.</summary>
    public string Page { get; set; } = "";

    /// <summary>What is drawn in each frame while it shows: a window with all pages. Sizes are canvas units.</summary>
    internal Action Draw { get; set; }

    /// <summary>Offers a page; the function lays out its controls anew in each frame. The same name again replaces it.</summary>
    public void Add(string page, Action draw) => pages[page] = draw;

    internal void TakeKeys()
    {
        if (world.Input.DeveloperKeyPressed) Visible = !Visible;
    }

    private void DrawPages()
    {
        ImGui.SetNextWindowPos(new Vector2(40, 40), ImGuiCond.FirstUseEver);
        ImGui.SetNextWindowSize(new Vector2(1100, 900), ImGuiCond.FirstUseEver);
        if (ImGui.Begin("Developer"))
        {
            if (!pages.ContainsKey(Page)) Page = pages.Keys.First();
            ImGui.BeginChild("pages", new Vector2(280, 0), true);
            foreach (var name in pages.Keys)
                if (ImGui.Selectable(name, name == Page)) Page = name;
            ImGui.EndChild();
            ImGui.SameLine();
            ImGui.BeginChild("page", default, true);
            pages[Page]();
            ImGui.EndChild();
        }
        ImGui.End();
    }

    private void DrawEngine()
    {
        var clock = world.Clock;
        ImGui.Text($"{1 / Math.Max(clock.SmoothFrameTime, 0.001f):0} frames a second, frame {clock.Frame}");
        ImGui.Text($"{clock.Date:yyyy-MM-dd HH:mm:ss}");
        ImGui.Text($"{CountObjects(world.Root)} objects, {world.Routines.Count} routines");
        ImGui.Text($"{GC.GetTotalMemory(false) >> 20} MB held");
        var scale = clock.Scale;
        if (ImGui.SliderFloat("Time scale", ref scale, 0, 4)) clock.Scale = scale;
        foreach (var error in world.Log.Errors.Reverse().Take(20)) ImGui.TextWrapped(error);
    }

    private static int CountObjects(Node node)
    {
        var count = 1;
        foreach (var child in node.Children) count += CountObjects(child);
        return count;
    }
}
