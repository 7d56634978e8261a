using System.Text.Encodings.Web;
using System.Text.Json;
using System.Text.Json.Serialization;
using ImGuiNET;

namespace Gridwise.Engine;

/// <summary>Helpers for drawing pages of the developer panel.</summary>
public static unsafe class CP
{
    private static readonly JsonSerializerOptions Line = new()
    {
        Converters = { new JsonStringEnumConverter() },
        Encoder = JavaScriptEncoder.UnsafeRelaxedJsonEscaping,
        IncludeFields = true,
    };

    private static readonly JsonSerializerOptions Indented = new(Line) { WriteIndented = true };

    /// <summary>Draws text, wrapped at the page's width. The GUI's own function would treat each percent sign as a placeholder.</summary>
    public static void Text(string text)
    {
        ImGui.PushTextWrapPos(0);
        ImGui.TextUnformatted(text);
        ImGui.PopTextWrapPos();
    }

    /// <summary>Draws only the visible ones of many rows. All must have the same height.</summary>
    public static void Rows(int count, Action<int> draw)
    {
        var clipper = new ImGuiListClipperPtr(ImGuiNative.ImGuiListClipper_ImGuiListClipper());
        try
        {
            clipper.Begin(count);
            while (clipper.Step())
                for (var row = clipper.DisplayStart; row < clipper.DisplayEnd; row++)
                    draw(row);
        }
        finally
        {
            clipper.Destroy();
        }
    }

    /// <summary>Converts an object to JSON for reading, with enumeration values by name.</summary>
    public static string ObjectToJson(object value, bool pretty) => JsonSerializer.Serialize(value, value.GetType(), pretty ? Indented : Line);
}
