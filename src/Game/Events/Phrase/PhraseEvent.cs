namespace Gridwise.Events.Phrase;

/// <summary>A fact whose letters and digits are won one by one.</summary>
public sealed class PhraseEvent : HiddenPhraseEvent
{
    public override PuzzleEventType Type => PuzzleEventType.PHRASE;

    protected override string[] Split(string phrase) => [.. phrase.Select(static letter => letter.ToString())];

    protected override string Join(IEnumerable<string> parts) => string.Concat(parts);

    protected override void Write(BinaryWriter writer, string part) => writer.Write(part[0]);

    protected override string Read(BinaryReader reader) => reader.ReadChar().ToString();
}
