namespace Gridwise.Events.Phrase;

/// <summary>An event with a short fact that is revealed piece by piece.</summary>
public abstract class HiddenPhraseEvent : PieceEvent
{
    private readonly List<string> phrases = [];
    private int activePhrase;
    private string before = "";
    private EventPiece? newest;

    /// <summary>The fact. Parts that aren't revealed yet have their hidden form; see <see cref="PhraseForm"/>.</summary>
    public string Phrase { get; private set; } = "";

    public override bool CardHasResult => true;

    /// <summary>The text that a piece reveals.</summary>
    public static string TextOf(EventPiece piece) => ((PhrasePiece)piece).Text;

    public override void PrepareReveal(EventCard onCard) => ((PhraseSuggestion)onCard).Hold(before);

    public override void DoRevealAnimation(EventCard onCard, Action onDone) => ((PhraseSuggestion)onCard).DoRevealAnimation(newest!, onDone);

    public override string GetDebugData() => Phrase;

    public override void ShowWelcome() => Greet(Welcome);

    /// <summary>Takes over an updated fact, and reveals as many pieces of it.</summary>
    public override void EventDataUpdated(PuzzleEvent updatedVersion)
    {
        base.EventDataUpdated(updatedVersion);
        if (
            Completed
            || updatedVersion is not HiddenPhraseEvent { phrases: var printed }
            || activePhrase >= printed.Count
            || printed[activePhrase] == phrases[activePhrase]
        )
            return;
        CompactProgressData();
        Pieces.ForEach(Collect);
        phrases.Clear();
        phrases.AddRange(printed);
        DecompactProgressData();
        MarkAsDirty();
        SaveProgress();
        UpdatePieces();
    }

    /// <summary>Splits a phrase into the parts that can be hidden, and the text between them.</summary>
    protected abstract string[] Split(string phrase);

    protected abstract string Join(IEnumerable<string> parts);

    protected abstract void Write(BinaryWriter writer, string part);

    protected abstract string Read(BinaryReader reader);

    /// <summary>Converts the printed phrase to the form that the event shows.</summary>
    protected virtual string Prepare(string printed) => printed.ToUpperInvariant();

    protected override void DecompactPuzzleData(byte[] data)
    {
        using var reader = new BinaryReader(new MemoryStream(data));
        phrases.Clear();
        for (int count = reader.ReadByte(); count > 0; count--)
            phrases.Add(Prepare(reader.ReadString()));
    }

    protected override bool Start(out Error reason)
    {
        reason = Error.Building_Error;
        if (!GetData() || phrases.Count == 0)
            return false;
        // Choose the same phrase on all computers, as their progress couldn't be merged otherwise.
        activePhrase = new SeededRandom(ID).Next(phrases.Count);
        Phrase = PhraseForm.Hide(phrases[activePhrase]);
        return MakePieces(Hidden(Phrase).Count(), out reason);
    }

    protected override EventPiece MakePiece(int index)
    {
        var (place, part) = Hidden(Phrase).ElementAt(index);
        return new PhrasePiece(place, PhraseForm.Shown(part));
    }

    /// <summary>Each piece reveals a fixed part of the phrase, so that pieces won on different computers fit together.</summary>
    protected override void PieceWon(EventPiece piece)
    {
        (before, newest) = (Phrase, piece);
        var parts = Split(Phrase);
        parts[piece.Index] = TextOf(piece);
        Phrase = Join(parts);
        CheckForCompletion();
    }

    protected override void WriteProgress(BinaryWriter writer)
    {
        writer.Write(activePhrase);
        writer.Write(Phrase);
        // Also write pieces without a puzzle, as equal pieces are only distinguished by their order.
        var open = Pieces.FindAll(static piece => !piece.Collected);
        writer.Write(open.Count);
        foreach (var piece in open)
        {
            Write(writer, TextOf(piece));
            WritePlace(writer, piece.PuzzleLocation);
        }
    }

    protected override bool DecompactProgressData()
    {
        using var reader = new BinaryReader(new MemoryStream(ProgressData!));
        if (!ReadPhrase(reader, out var index, out var phrase))
            return false;
        if (PhraseForm.Shown(phrase) != phrases[index])
            phrase = Carry(phrase, phrases[index]);
        (activePhrase, Phrase) = (index, phrase);
        var now = Split(phrase);
        Pieces =
        [
            .. Hidden(PhraseForm.Hide(phrase))
                .Select(part => new PhrasePiece(part.Place, PhraseForm.Shown(part.Text)) { Collected = !now[part.Place].Any(PhraseForm.IsHidden) }),
        ];
        var open = Pieces.FindAll(static piece => !piece.Collected);
        ReadRest(() =>
        {
            for (var count = reader.ReadInt32(); count > 0; count--)
            {
                var (part, place) = (Read(reader), ReadPlace(reader));
                if (open.Find(piece => TextOf(piece) == part) is not { } piece)
                    continue;
                piece.PuzzleLocation = place;
                open.Remove(piece);
            }
        });
        PiecesAreRead();
        // The game may have been closed between the last piece and the reward.
        CheckForCompletion();
        return true;
    }

    protected override bool DecompactProgressData(byte[] newData)
    {
        using var reader = new BinaryReader(new MemoryStream(newData));
        if (!ReadPhrase(reader, out var index, out var phrase) || index != activePhrase || PhraseForm.Shown(phrase) != phrases[index])
            return false;
        var (own, other) = (Split(Phrase), Split(phrase));
        var changed = false;
        for (var place = 0; place < own.Length; place++)
        {
            if (!own[place].Any(PhraseForm.IsHidden) || other[place].Any(PhraseForm.IsHidden))
                continue;
            (own[place], changed) = (other[place], true);
            if (Pieces.Find(piece => piece.Index == place) is { } piece)
                Collect(piece);
        }
        Phrase = Join(own);
        CheckForCompletion();
        return changed;
    }

    private IEnumerable<(int Place, string Text)> Hidden(string phrase) => Split(phrase).Index().Where(static part => part.Item.Any(PhraseForm.IsHidden));

    private void CheckForCompletion()
    {
        if (!Phrase.Any(PhraseForm.IsHidden))
            Complete();
    }

    /// <summary>Transfers the progress to an updated phrase: as many parts are revealed as in the old one.</summary>
    private string Carry(string old, string printed)
    {
        var parts = Split(PhraseForm.Hide(printed));
        foreach (var won in Split(old).Where(static part => !part.Any(PhraseForm.IsHidden) && PhraseForm.Hide(part) != part))
        {
            var place = Array.IndexOf(parts, PhraseForm.Hide(won));
            if (place < 0)
                place = Array.FindIndex(parts, static part => part.Any(PhraseForm.IsHidden));
            if (place >= 0)
                parts[place] = PhraseForm.Shown(parts[place]);
        }
        return Join(parts);
    }

    /// <summary>Returns false if the record belongs to another event.</summary>
    private bool ReadPhrase(BinaryReader reader, out int index, out string phrase)
    {
        (index, phrase) = (0, "");
        if (reader.ReadInt32() != (int)Type)
            return false;
        (index, phrase) = (reader.ReadInt32(), reader.ReadString());
        return index >= 0 && index < phrases.Count;
    }

    private sealed class PhrasePiece(int place, string text) : EventPiece(place)
    {
        public string Text => text;
    }
}
