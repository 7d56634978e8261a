using System.Globalization;
using System.Numerics;
using ImGuiNET;

namespace Gridwise.Engine;

/// <summary>Lines of text that a page shows, as many as there may be. It follows the last one until somebody scrolls up.</summary>
public sealed class ControlPanelScrollView
{
    /// <summary>In letters: some answers come as one single line.</summary>
    private const int LongestLine = 160;

    private readonly List<string> lines = [];

    public IReadOnlyList<string> Lines => lines;

    public void Clear() => lines.Clear();

    public void WriteLine(string text)
    {
        foreach (var line in text.AsSpan().EnumerateLines())
            for (var from = 0; from == 0 || from < line.Length; from += LongestLine) lines.Add(line.Slice(from, Math.Min(LongestLine, line.Length - from)).ToString());
    }

    /// <summary>Writes with the time before it.</summary>
    public void Log(string text) => WriteLine(string.Create(CultureInfo.InvariantCulture, $"[{DateTime.Now:HH:mm:ss.fff}] {text}"));

    public void Draw(string name)
    {
        ImGui.BeginChild(name, Vector2.Zero, true, ImGuiWindowFlags.HorizontalScrollbar);
        var atEnd = ImGui.GetScrollY() >= ImGui.GetScrollMaxY();
        CP.Rows(lines.Count, row => ImGui.TextUnformatted(lines[row]));
        if (atEnd) ImGui.SetScrollHereY(1);
        ImGui.EndChild();
    }
}
