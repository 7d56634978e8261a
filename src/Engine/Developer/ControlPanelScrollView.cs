using System.Globalization;
using System.Numerics;
using ImGuiNET;

namespace Gridwise.Engine;

/// <summary>A scrollable list of text lines of any length. It follows the last line until the user scrolls up.</summary>
public sealed class ControlPanelScrollView
{
    /// <summary>The maximum line length in characters, as some responses are a single line.</summary>
    private const int LongestLine = 160;

    private readonly List<string> lines = [];

    public IReadOnlyList<string> Lines => lines;

    public void Clear() => lines.Clear();

    public void WriteLine(string text)
    {
        foreach (var line in text.AsSpan().EnumerateLines())
            for (var from = 0; from == 0 || from < line.Length; from += LongestLine)
                lines.Add(line.Slice(from, Math.Min(LongestLine, line.Length - from)).ToString());
    }

    /// <summary>Writes a line with the current time in front.</summary>
    public void Log(string text) => WriteLine(string.Create(CultureInfo.InvariantCulture, $"[{DateTime.Now:HH:mm:ss.fff}] {text}"));

    public void Draw(string name)
    {
        ImGui.BeginChild(name, Vector2.Zero, true, ImGuiWindowFlags.HorizontalScrollbar);
        var atEnd = ImGui.GetScrollY() >= ImGui.GetScrollMaxY();
        CP.Rows(lines.Count, row => ImGui.TextUnformatted(lines[row]));
        if (atEnd)
            ImGui.SetScrollHereY(1);
        ImGui.EndChild();
    }
}
