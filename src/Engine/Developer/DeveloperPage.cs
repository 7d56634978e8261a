namespace Gridwise.Engine;

/// <summary>A page of the developer panel: the function that draws it, and an optional listener for the panel's events.</summary>
internal sealed class DeveloperPage(string name, string group, Action draw, Action<ControlPanelEvent>? listener)
{
    public string Name => name;

    public string Group => group;

    public Action Draw => draw;

    /// <summary>The error that occurred when the page was last drawn. While set, the page isn't drawn again.</summary>
    public string? Trouble { get; set; }

    /// <summary>Whether the component that the page belongs to has been destroyed.</summary>
    public bool IsOver => draw.Target is Component { Destroyed: true };

    public void Notify(ControlPanelEvent happening) => listener?.Invoke(happening);
}
