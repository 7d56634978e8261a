namespace Gridwise.Engine;

/// <summary>A page of the developer panel: what draws it, and what hears of the panel's coming and going.</summary>
internal sealed class DeveloperPage(string name, string group, Action draw, Action<ControlPanelEvent>? listener)
{
    public string Name => name;

    public string Group => group;

    public Action Draw => draw;

    /// <summary>What went wrong when it was last drawn. It rests until somebody wants another try.</summary>
    public string? Trouble { get; set; }

    /// <summary>The screen that it belonged to is gone.</summary>
    public bool IsOver => draw.Target is Component { Destroyed: true };

    public void Tell(ControlPanelEvent happening) => listener?.Invoke(happening);
}
