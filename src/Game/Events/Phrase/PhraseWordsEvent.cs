namespace Gridwise.Events.Phrase;

/// <summary>A fact whose words are won one by one.</summary>
public sealed class PhraseWordsEvent : HiddenPhraseEvent
{
    private const string Marks = ",.;?!";

    public override PuzzleEventType Type => PuzzleEventType.PHRASE_WORDS;

    protected override string[] Split(string phrase) => phrase.Split(' ');

    protected override string Join(IEnumerable<string> parts) => string.Join(' ', parts);

    protected override void Write(BinaryWriter writer, string part) => writer.Write(part);

    protected override string Read(BinaryReader reader) => reader.ReadString();

    protected override string Prepare(string printed)
    {
        var words = string.Concat(printed.Where(static letter => !Marks.Contains(letter))).Replace('\u2019', '\'').ToUpperInvariant();
        return string.Join(' ', words.Split(' ', StringSplitOptions.RemoveEmptyEntries));
    }
}
