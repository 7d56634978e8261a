using Gridwise.Rules;

namespace Gridwise.Press.Events;

/// <summary>Prints surprising facts that are revealed letter by letter.</summary>
public sealed class PrintedPhrase : PrintedEvent
{
    private const string Section = "letters";

    public override PuzzleEventType Type => PuzzleEventType.PHRASE;

    public override DateOnly Since => EventSchedule.First;

    protected override IReadOnlyList<int[]> Months => [.. Fact.All(Section).Select(static fact => ReadMonths(fact.Months))];

    public override EventContent Print(int number)
    {
        var fact = Fact.Of(Section, number);
        var letters = fact.Text.TrimEnd('.').ToUpperInvariant();
        return new(
            fact.Title,
            fact.Question,
            "Letters hide in the puzzles of the special issues. Solve a puzzle with a letter on it, and it turns up in the sentence.",
            letters.Count(char.IsAsciiLetterOrDigit),
            Write(letters),
            fact.Text
        );
    }

    /// <summary>Writes the data of an event with a hidden phrase, which is a list of phrases to choose from.</summary>
    internal static byte[] Write(string phrase)
    {
        using var data = new MemoryStream();
        using (var writer = new BinaryWriter(data))
        {
            writer.Write((byte)1);
            writer.Write(phrase);
        }
        return data.ToArray();
    }
}
