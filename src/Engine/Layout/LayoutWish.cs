namespace Gridwise.Engine;

/// <summary>The room something needs at least, would like, and its share of what is left over, along one axis.</summary>
public readonly record struct LayoutWish(float Minimum, float Preferred, float Flexible = 0);
