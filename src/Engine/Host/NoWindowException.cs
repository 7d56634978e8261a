namespace Gridwise.Engine;

/// <summary>Thrown if the system has no screen, or can't open a window on it.</summary>
public sealed class NoWindowException(string message) : Exception(message);
