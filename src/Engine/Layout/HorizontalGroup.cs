namespace Gridwise.Engine;

/// <summary>Lays its children side by side, from the left.</summary>
public sealed class HorizontalGroup() : LineGroup(LayoutAxis.Horizontal);
