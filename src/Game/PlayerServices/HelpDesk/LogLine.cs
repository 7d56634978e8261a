namespace Gridwise.PlayerServices;

/// <summary>A line of the log on the letter's page: either a topic, or an event with its time.</summary>
public sealed class LogLine : Component, IUIPoolObject
{
    /// <summary>The length of a date in the log.</summary>
    private const int DateLength = 19;

    public required Text Topic { get; init; }
    public required Text Date { get; init; }
    public required Text Words { get; init; }

    public void Show(string line, bool isTopic)
    {
        // Some lines have no date.
        var words = line.Length > DateLength && line[2] == '/' && line[DateLength] == ' ' ? DateLength : line.Length;
        Topic.Value = isTopic ? line : "";
        Date.Value = isTopic ? "" : line[..words].ReplaceLineEndings(" ");
        Words.Value = isTopic ? "" : line[Math.Min(words + 1, line.Length)..].ReplaceLineEndings(" ");
    }
}
