using System.Text.Json;
using ImGuiNET;

namespace Gridwise.Player.Configuration;

/// <summary>Keeps settings by name as they are written, and makes objects of them for those who ask.</summary>
public sealed class GameConfig : Singleton<GameConfig>
{
    private Dictionary<string, JsonElement> objects = [];
    private string chosen = "";

    /// <summary>An object with a member for each name; set by the scene.</summary>
    public string TextAsset { get; set; } = "{}";

    /// <summary>What is kept under a name that must be there. Members that the object lacks are left out.</summary>
    public T CreateGameConfigObject<T>(string key) where T : GameConfigObject
    {
        var made = objects[key].Deserialize<T>() ?? throw new JsonException($"{key} is empty.");
        made.Init();
        return made;
    }

    /// <summary>Keeps another text under a new name, and reads it.</summary>
    public T CreateGameConfigObject<T>(string name, string text) where T : GameConfigObject
    {
        objects.Add(name, JsonSerializer.Deserialize<JsonElement>(text));
        return CreateGameConfigObject<T>(name);
    }

    public void DrawDeveloperPage()
    {
        if (objects.Count == 0) CP.Text("There are none.");
        foreach (var name in objects.Keys)
            if (ImGui.RadioButton(name, name == chosen)) chosen = name;
        if (objects.TryGetValue(chosen, out var settings)) CP.Text(settings.ToString());
    }

    protected override void OnCreated()
    {
        base.OnCreated();
        objects = JsonSerializer.Deserialize<Dictionary<string, JsonElement>>(TextAsset) ?? [];
    }
}
