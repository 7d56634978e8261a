using Gridwise.Rules;

namespace Gridwise.Press.Events;

/// <summary>A longer fact that comes to light word by word.</summary>
public sealed class PrintedPhraseWords : PrintedEvent
{
    public override PuzzleEventType Type => PuzzleEventType.PHRASE_WORDS;

    public override EventContent Print(int turn)
    {
        var fact = Fact.Of("words", turn);
        return new(fact.Title, fact.Question, "Words hide in the puzzles of the special issues. Solve a puzzle with a word on it, and it takes its place in the sentence.",
            fact.Text.Count(static letter => letter == ' ') + 1, PrintedPhrase.Write(fact.Text), fact.Text);
    }
}
