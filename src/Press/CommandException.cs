namespace Gridwise.Press;

/// <summary>A command that can't be carried out as it was written; the message tells the person who wrote it why.</summary>
public sealed class CommandException(string message) : Exception(message);
