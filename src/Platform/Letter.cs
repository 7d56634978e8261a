using System.Text.Json;

namespace Gridwise.Platform;

/// <summary>A player's letter to the publisher, with the data that is sent along. It is stored as a document of the account.</summary>
/// <param name="Log">The latest events, by topic.</param>
public sealed record Letter(string Text, IReadOnlyDictionary<string, string> Facts, IReadOnlyDictionary<string, IReadOnlyList<string>> Log)
{
    public const string Folder = "Letters/";

    public const int LongestText = 10_000;

    private static readonly JsonSerializerOptions Form = new(JsonSerializerOptions.Web)
    {
        RespectNullableAnnotations = true,
        RespectRequiredConstructorParameters = true,
    };

    public string Write() => JsonSerializer.Serialize(this, Form);

    /// <summary>Null if the document isn't a valid letter.</summary>
    public static Letter? Read(string text)
    {
        try
        {
            // The options don't refuse null inside the lists.
            return
                JsonSerializer.Deserialize<Letter>(text, Form) is { } letter
                && !letter.Facts.Values.Contains(null!)
                && letter.Log.Values.All(static lines => lines?.Contains(null!) == false)
                ? letter
                : null;
        }
        catch (JsonException)
        {
            return null;
        }
    }
}
