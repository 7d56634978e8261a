/*
 * Copies those of the log's latest lines that contain the filter text into a scroll view, and
 * draws that view in each frame.
 */
using ImGuiNET;

namespace Gridwise.Engine;

/// <summary>The page with the game's log, optionally filtered by some words.</summary>
internal sealed class DebugLogControlPanel(World world)
{
    private readonly ControlPanelScrollView view = new();
    private string words = "";
    private string soughtBefore = "";
    private long seen = -1;

    public void Draw()
    {
        ImGui.InputText("Only with", ref words, 100);
        if (ImGui.Button("Copy"))
            world.Clipboard.Text = string.Join('\n', view.Lines);
        // Refill only after a new log entry or a changed filter. An empty filter matches every
        // line.
        if (seen != world.Log.Written || words != soughtBefore)
        {
            (seen, soughtBefore) = (world.Log.Written, words);
            view.Clear();
            foreach (var line in world.Log.Latest)
                if (line.Contains(words, StringComparison.OrdinalIgnoreCase))
                    view.WriteLine(line);
        }
        view.Draw("lines");
    }
}
