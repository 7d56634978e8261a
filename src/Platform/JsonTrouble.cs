using System.Text.Json;

namespace Gridwise.Platform;

/// <summary>Reads what somebody wrote by hand as JSON, and tells where to look for the mistake.</summary>
public static class JsonTrouble
{
    /// <param name="fault">Why there is none.</param>
    public static T? Read<T>(string text, out string fault, JsonSerializerOptions? form = null) where T : class
    {
        try
        {
            var read = JsonSerializer.Deserialize<T>(text, form);
            fault = read is null ? "It is empty." : "";
            return read;
        }
        catch (JsonException exception)
        {
            fault = Tell(exception);
            return null;
        }
    }

    public static string Tell(Exception exception) => exception is JsonException { LineNumber: { } line, Path: var path }
        ? $"Look at line {line + 1}{(path is { Length: > 2 } ? $", \"{path[1..].TrimStart('.')}\"" : "")}."
        : exception.Message;
}
