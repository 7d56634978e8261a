namespace Gridwise.PlayerServices;

/// <summary>A line of the log on the letter's sheet: the name of a topic, or when something happened and what.</summary>
public sealed class LogLine : Component, IUIPoolObject
{
    /// <summary>As long as a date in the log.</summary>
    private const int DateLength = 19;

    // Set by the scene.
    public Text Topic { get; set; } = null!;
    public Text Date { get; set; } = null!;
    public Text Words { get; set; } = null!;

    public void Show(string line, bool isTopic)
    {
        Topic.Value = isTopic ? line : "";
        Date.Value = isTopic ? "" : line[..Math.Min(DateLength, line.Length)];
        Words.Value = isTopic ? "" : line[Math.Min(DateLength + 1, line.Length)..].ReplaceLineEndings(" ");
    }
}
