using Gridwise.Rules;

namespace Gridwise.Press.Events;

/// <summary>Prints longer facts that are revealed word by word.</summary>
public sealed class PrintedPhraseWords : PrintedEvent
{
    private const string Section = "words";

    public override PuzzleEventType Type => PuzzleEventType.PHRASE_WORDS;

    public override DateOnly Since => EventSchedule.First;

    protected override IReadOnlyList<int[]> Months => [.. Fact.All(Section).Select(static fact => ReadMonths(fact.Months))];

    public override EventContent Print(int number)
    {
        var fact = Fact.Of(Section, number);
        return new(
            fact.Title,
            fact.Question,
            "Words hide in the puzzles of the special issues. Solve a puzzle with a word on it, and it takes its place in the sentence.",
            fact.Text.Count(static letter => letter == ' ') + 1,
            PrintedPhrase.Write(fact.Text),
            fact.Text
        );
    }
}
