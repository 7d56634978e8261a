using System.Collections.Concurrent;
using System.Text.Json;
using System.Text.Json.Serialization;

namespace Gridwise.Platform;

/// <summary>Parses JSON that was written by hand, and tells where a mistake is.</summary>
public static class HandwrittenJson
{
    private static readonly ConcurrentDictionary<JsonSerializerOptions, JsonSerializerOptions> StrictForms = [];

    /// <param name="fault">Why the text can't be parsed, or the first unknown name in it, which may be misspelled.</param>
    public static T? Read<T>(string text, out string fault, JsonSerializerOptions? form = null)
        where T : class
    {
        try
        {
            var read = JsonSerializer.Deserialize<T>(text, form);
            fault =
                read is null ? "It is empty."
                : FindUnknown<T>(text, form ?? JsonSerializerOptions.Default) is { } name ? $"No game knows its \"{name}\"."
                : "";
            return read;
        }
        catch (JsonException exception)
        {
            fault = Describe(exception);
            return null;
        }
    }

    public static string Describe(Exception exception) =>
        exception is JsonException { LineNumber: { } line } problem
            ? $"Look at line {line + 1}{(PlaceOf(problem) is { } place ? $", \"{place}\"" : "")}."
            : exception.Message;

    private static string? PlaceOf(JsonException problem) => problem.Path is { Length: > 2 } path ? path[1..].TrimStart('.') : null;

    /// <summary>Parses the text again, but strictly, to find a name that the type doesn't have.</summary>
    private static string? FindUnknown<T>(string text, JsonSerializerOptions form)
    {
        try
        {
            JsonSerializer.Deserialize<T>(
                text,
                StrictForms.GetOrAdd(form, static form => new(form) { UnmappedMemberHandling = JsonUnmappedMemberHandling.Disallow })
            );
            return null;
        }
        catch (JsonException problem)
        {
            return PlaceOf(problem);
        }
    }
}
