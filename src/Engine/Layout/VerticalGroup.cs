namespace Gridwise.Engine;

/// <summary>Lays its children below each other, from the top.</summary>
public sealed class VerticalGroup() : LineGroup(LayoutAxis.Vertical);
