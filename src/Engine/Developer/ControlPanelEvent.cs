namespace Gridwise.Engine;

/// <summary>What a page of the developer panel can hear of, also while another one is in front.</summary>
public enum ControlPanelEvent { Show = 0, Hide = 1, ChangePage = 2 }
