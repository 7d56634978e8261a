using System.Text.Json;

namespace Gridwise.Platform;

/// <summary>What a player writes to the publisher, and all that goes with it. It is a document of the account.</summary>
/// <param name="Log">What happened before, by topic.</param>
public sealed record Letter(string Text, IReadOnlyDictionary<string, string> Facts, IReadOnlyDictionary<string, IReadOnlyList<string>> Log)
{
    public const string Folder = "Letters/";

    public const int LongestText = 10_000;

    private static readonly JsonSerializerOptions Form = new(JsonSerializerOptions.Web) { RespectNullableAnnotations = true, RespectRequiredConstructorParameters = true };

    public string Write() => JsonSerializer.Serialize(this, Form);

    /// <summary>Null for a document that is no letter.</summary>
    public static Letter? Read(string text)
    {
        try
        {
            return JsonSerializer.Deserialize<Letter>(text, Form);
        }
        catch (JsonException)
        {
            return null;
        }
    }
}
