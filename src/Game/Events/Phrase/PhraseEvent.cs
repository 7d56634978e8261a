namespace Gridwise.Events.Phrase;

/// <summary>A fact whose letters and digits are won one by one.</summary>
public sealed class PhraseEvent : HiddenPhraseEvent
{
    public override PuzzleEventType Type => PuzzleEventType.PHRASE;

    /// <summary>The percentage of all characters that can be read, including blanks and marks.</summary>
    public override int GetPercentageCompleted() => Phrase.Length == 0 ? 0 : Phrase.Count(static letter => !PhraseForm.IsHidden(letter)) * 100 / Phrase.Length;

    protected override string[] Split(string phrase) => [.. phrase.Select(static letter => letter.ToString())];

    protected override string Join(IEnumerable<string> parts) => string.Concat(parts);

    protected override void Write(BinaryWriter writer, string part) => writer.Write(part[0]);

    protected override string Read(BinaryReader reader) => reader.ReadChar().ToString();
}
