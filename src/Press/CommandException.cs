namespace Gridwise.Press;

/// <summary>A command that can't be executed. The message explains the reason to the user.</summary>
public sealed class CommandException(string message) : Exception(message);
