using Gridwise.Rules;

namespace Gridwise.Press.Events;

/// <summary>Prints facts as tiles of up to three letters, which are put together line by line.</summary>
public sealed class PrintedPhraseTiles : PrintedEvent
{
    /// <summary>The maximum number of letters per line on the board.</summary>
    private const int LongestLine = 20;

    private const string Section = "tiles";

    public override PuzzleEventType Type => PuzzleEventType.PHRASE_WORDS_PLAYABLE;

    public override DateOnly Since => EventSchedule.First;

    protected override IReadOnlyList<int[]> Months => [.. Fact.All(Section).Select(static fact => ReadMonths(fact.Months))];

    public override EventContent Print(int number)
    {
        var fact = Fact.Of(Section, number);
        var lines = Break(fact.Text.ToUpperInvariant());
        using var data = new MemoryStream();
        using (var writer = new BinaryWriter(data))
            writer.Write(string.Join('\n', lines));
        return new(
            fact.Title,
            fact.Question,
            "Tiles hide in the puzzles of the special issues. Win them by solving, and place them on the board until the sentence is right.",
            lines.Sum(static line => (line.Count(char.IsAsciiLetterOrDigit) + 2) / 3),
            data.ToArray(),
            fact.Text
        );
    }

    private static List<string> Break(string text)
    {
        var lines = new List<string> { "" };
        foreach (var word in text.Split([' ', '\n'], StringSplitOptions.RemoveEmptyEntries))
        {
            if (lines[^1].Length + 1 + word.Length > LongestLine)
                lines.Add("");
            lines[^1] = $"{lines[^1]} {word}".Trim();
        }
        return lines;
    }
}
