using System.Text.Encodings.Web;
using System.Text.Json;

namespace Gridwise.Platform;

/// <summary>A player's answers to a survey, by question. They are stored as a document of the account,
/// whose existence also shows that the survey is completed.</summary>
public static class SurveyAnswers
{
    public const string Folder = "Answers/";

    public const int MostQuestions = 20;
    public const int LongestQuestion = 200;
    public const int LongestAnswer = 2_000;

    /// <summary>Doesn't escape characters unnecessarily, as publishers read the text as it is.</summary>
    private static readonly JsonSerializerOptions Plain = new() { Encoder = JavaScriptEncoder.UnsafeRelaxedJsonEscaping };

    /// <summary>Rejects duplicate keys: a database would see all their values, but this program only the last.</summary>
    private static readonly JsonSerializerOptions Strict = new() { AllowDuplicateProperties = false };

    public static string Write(IReadOnlyDictionary<string, string> answers) => JsonSerializer.Serialize(answers, Plain);

    /// <summary>Whether a text has the right format. A single invalid document would make a publisher's database query fail.</summary>
    public static bool IsReadable(string text)
    {
        try
        {
            return JsonSerializer.Deserialize<Dictionary<string, string?>>(text, Strict) is { Count: <= MostQuestions } answers
                && answers.All(static answer =>
                    answer.Value is { Length: <= LongestAnswer } && answer.Key.Length <= LongestQuestion && IsPrintable(answer.Key) && IsPrintable(answer.Value)
                );
        }
        catch (JsonException)
        {
            return false;
        }
    }

    /// <summary>Whether a text can be printed in a publisher's terminal, which would execute control characters.</summary>
    public static bool IsPrintable(string text) => !text.Any(static sign => char.IsControl(sign) && !char.IsWhiteSpace(sign));
}
