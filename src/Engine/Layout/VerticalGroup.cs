namespace Gridwise.Engine;

/// <summary>Arranges its children in a column, from top to bottom.</summary>
public sealed class VerticalGroup() : LineGroup(LayoutAxis.Vertical);
