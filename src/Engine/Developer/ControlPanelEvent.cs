namespace Gridwise.Engine;

/// <summary>The events that a page of the developer panel is notified of, even if another page is in front.</summary>
public enum ControlPanelEvent
{
    Show = 0,
    Hide = 1,
    ChangePage = 2,
}
