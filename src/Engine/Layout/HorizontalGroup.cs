namespace Gridwise.Engine;

/// <summary>Arranges its children in a row, from left to right.</summary>
public sealed class HorizontalGroup() : LineGroup(LayoutAxis.Horizontal);
