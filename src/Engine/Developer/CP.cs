using System.Text.Encodings.Web;
using System.Text.Json;
using System.Text.Json.Serialization;
using ImGuiNET;

namespace Gridwise.Engine;

/// <summary>What several pages of the developer panel are drawn with.</summary>
public static unsafe class CP
{
    private static readonly JsonSerializerOptions Line = new() { Converters = { new JsonStringEnumConverter() }, Encoder = JavaScriptEncoder.UnsafeRelaxedJsonEscaping, IncludeFields = true };

    private static readonly JsonSerializerOptions Indented = new(Line) { WriteIndented = true };

    /// <summary>Text in lines as wide as the page. The GUI's own way would take each percent sign for a place to fill in.</summary>
    public static void Text(string text)
    {
        ImGui.PushTextWrapPos(0);
        ImGui.TextUnformatted(text);
        ImGui.PopTextWrapPos();
    }

    /// <summary>Draws those of many rows that can be seen; all are as high as the first.</summary>
    public static void Rows(int count, Action<int> draw)
    {
        var clipper = new ImGuiListClipperPtr(ImGuiNative.ImGuiListClipper_ImGuiListClipper());
        try
        {
            clipper.Begin(count);
            while (clipper.Step())
                for (var row = clipper.DisplayStart; row < clipper.DisplayEnd; row++) draw(row);
        }
        finally
        {
            clipper.Destroy();
        }
    }

    /// <summary>For reading: values of enumerations have their names.</summary>
    public static string ObjectToJson(object value, bool pretty) => JsonSerializer.Serialize(value, value.GetType(), pretty ? Indented : Line);
}
