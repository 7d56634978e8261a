namespace Gridwise.Engine;

/// <summary>The system has no screen, or refuses to open a window on it.</summary>
public sealed class NoWindowException(string message) : Exception(message);
