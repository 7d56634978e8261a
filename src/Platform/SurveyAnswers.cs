using System.Text.Encodings.Web;
using System.Text.Json;

namespace Gridwise.Platform;

/// <summary>What a player has answered to a survey: a document of the account, with the answers by the words of their questions. That it is there says that the survey is done.</summary>
public static class SurveyAnswers
{
    public const string Folder = "Answers/";

    public const int MostQuestions = 20, LongestQuestion = 200, LongestAnswer = 2_000;

    /// <summary>Publishers read them as they stand.</summary>
    private static readonly JsonSerializerOptions Plain = new() { Encoder = JavaScriptEncoder.UnsafeRelaxedJsonEscaping };

    /// <summary>A database sees all answers to a question, and a reader here only the last.</summary>
    private static readonly JsonSerializerOptions Strict = new() { AllowDuplicateProperties = false };

    public static string Write(IReadOnlyDictionary<string, string> answers) => JsonSerializer.Serialize(answers, Plain);

    /// <summary>Whether a text has this form. A database gives no answer at all to a question that comes upon one without it.</summary>
    public static bool IsReadable(string text)
    {
        try
        {
            return JsonSerializer.Deserialize<Dictionary<string, string?>>(text, Strict) is { Count: <= MostQuestions } answers
                && answers.All(static answer => answer.Value is { Length: <= LongestAnswer } && answer.Key.Length <= LongestQuestion && !answer.Key.Contains('\0') && !answer.Value.Contains('\0'));
        }
        catch (JsonException)
        {
            return false;
        }
    }
}
