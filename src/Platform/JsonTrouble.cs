using System.Text.Json;

namespace Gridwise.Platform;

/// <summary>Tells somebody who wrote JSON by hand where to look for the mistake.</summary>
public static class JsonTrouble
{
    public static string Tell(Exception exception) => exception is JsonException { LineNumber: { } line, Path: var path }
        ? $"Look at line {line + 1}{(path is { Length: > 2 } ? $", \"{path[1..].TrimStart('.')}\"" : "")}."
        : exception.Message;
}
