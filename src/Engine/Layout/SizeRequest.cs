namespace Gridwise.Engine;

/// <summary>The sizes that something requests on one axis: the minimum, the preferred one, and its share of the remaining room.</summary>
public readonly record struct SizeRequest(float Minimum, float Preferred, float Flexible = 0);
