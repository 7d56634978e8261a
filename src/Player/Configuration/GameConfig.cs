using System.Text.Json;
using ImGuiNET;

namespace Gridwise.Player.Configuration;

/// <summary>Stores groups of settings as JSON by name, and deserializes them on request.</summary>
public sealed class GameConfig : Singleton<GameConfig>
{
    private Dictionary<string, JsonElement> objects = [];
    private string chosen = "";

    /// <summary>A JSON object with one member for each group; set by the scene.</summary>
    public string TextAsset { get; set; } = "{}";

    /// <summary>Deserializes the group with this name, which must exist. Members that the type lacks are ignored.</summary>
    public T CreateGameConfigObject<T>(string key)
        where T : GameConfigObject
    {
        var made = objects[key].Deserialize<T>() ?? throw new JsonException($"{key} is empty.");
        made.Init();
        return made;
    }

    /// <summary>Stores JSON under a new name, and deserializes it.</summary>
    public T CreateGameConfigObject<T>(string name, string text)
        where T : GameConfigObject
    {
        objects.Add(name, JsonSerializer.Deserialize<JsonElement>(text));
        return CreateGameConfigObject<T>(name);
    }

    public void DrawDeveloperPage()
    {
        if (objects.Count == 0)
            CP.Text("There are none.");
        foreach (var name in objects.Keys)
            if (ImGui.RadioButton(name, name == chosen))
                chosen = name;
        if (objects.TryGetValue(chosen, out var settings))
            CP.Text(settings.ToString());
    }

    protected override void OnCreated()
    {
        base.OnCreated();
        objects = JsonSerializer.Deserialize<Dictionary<string, JsonElement>>(TextAsset) ?? [];
    }
}
