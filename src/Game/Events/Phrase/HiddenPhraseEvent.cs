namespace Gridwise.Events.Phrase;

/// <summary>A short fact that comes to light piece by piece.</summary>
public abstract class HiddenPhraseEvent : PieceEvent
{
    private readonly List<string> phrases = [];
    private int activePhrase;
    private string before = "";

    /// <summary>The fact, with what is still hidden in its hidden form.</summary>
    public string Phrase { get; private set; } = "";

    /// <summary>What a piece brings to light.</summary>
    public static string TextOf(EventPiece piece) => ((PhrasePiece)piece).Text;

    public override void PrepareReveal(EventCard onCard) => ((PhraseSuggestion)onCard).Hold(before);

    public override void DoRevealAnimation(EventCard onCard, Action onDone) => ((PhraseSuggestion)onCard).DoRevealAnimation(Phrase, onDone);

    public override string GetDebugData() => Phrase;

    public override void ShowWelcome() => Greet(Welcome);

    /// <summary>Another fact takes the place of the one that is played: as much of it is won.</summary>
    public override void EventDataUpdated(PuzzleEvent updatedVersion)
    {
        base.EventDataUpdated(updatedVersion);
        if (Completed || updatedVersion is not HiddenPhraseEvent { phrases: var printed } || activePhrase >= printed.Count || printed[activePhrase] == phrases[activePhrase]) return;
        CompactProgressData();
        Pieces.ForEach(Collect);
        phrases.Clear();
        phrases.AddRange(printed);
        DecompactProgressData();
        MarkAsDirty();
        SaveProgress();
        UpdatePieces();
    }

    /// <summary>Cuts a phrase into what can be hidden, and what stands between.</summary>
    protected abstract string[] Split(string phrase);

    protected abstract string Join(IEnumerable<string> parts);

    protected abstract void Write(BinaryWriter writer, string part);

    protected abstract string Read(BinaryReader reader);

    /// <summary>The phrase as the event shows it, from the one that was printed.</summary>
    protected virtual string Prepare(string printed) => printed.ToUpperInvariant();

    protected override void DecompactPuzzleData(byte[] data)
    {
        using var reader = new BinaryReader(new MemoryStream(data));
        phrases.Clear();
        for (int count = reader.ReadByte(); count > 0; count--) phrases.Add(Prepare(reader.ReadString()));
    }

    protected override bool Start(out Error reason)
    {
        reason = Error.Building_Error;
        if (!GetData() || phrases.Count == 0) return false;
        // The same one on all computers, or nothing could be united.
        activePhrase = new SeededRandom(ID).Next(phrases.Count);
        Phrase = PhraseForm.Hide(phrases[activePhrase]);
        return MakePieces(Hidden(Phrase).Count(), out reason);
    }

    protected override EventPiece MakePiece(int index)
    {
        var (place, part) = Hidden(Phrase).ElementAt(index);
        return new PhrasePiece(place, PhraseForm.Shown(part));
    }

    /// <summary>A piece brings its own place to light, so that what two computers have won apart fits together.</summary>
    protected override void PieceWon(EventPiece piece)
    {
        before = Phrase;
        var parts = Split(Phrase);
        parts[piece.Index] = TextOf(piece);
        Phrase = Join(parts);
        CheckForCompletion();
    }

    protected override void WriteProgress(BinaryWriter writer)
    {
        writer.Write(activePhrase);
        writer.Write(Phrase);
        // Also those that still wait for a puzzle: of pieces that are alike, the order tells which is which.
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
        if (!ReadPhrase(reader, out var index, out var phrase)) return false;
        if (PhraseForm.Shown(phrase) != phrases[index]) phrase = Carry(phrase, phrases[index]);
        (activePhrase, Phrase) = (index, phrase);
        var now = Split(phrase);
        Pieces = [.. Hidden(PhraseForm.Hide(phrase)).Select(part => new PhrasePiece(part.Place, PhraseForm.Shown(part.Text)) { Collected = !now[part.Place].Any(PhraseForm.IsHidden) })];
        var open = Pieces.FindAll(static piece => !piece.Collected);
        for (var count = reader.ReadInt32(); count > 0; count--)
        {
            var (part, place) = (Read(reader), ReadPlace(reader));
            if (open.Find(piece => TextOf(piece) == part) is not { } piece) continue;
            piece.PuzzleLocation = place;
            open.Remove(piece);
        }
        PiecesAreRead();
        // The window was closed between the last piece and its reward.
        CheckForCompletion();
        return true;
    }

    protected override bool DecompactProgressData(byte[] newData)
    {
        using var reader = new BinaryReader(new MemoryStream(newData));
        if (!ReadPhrase(reader, out var index, out var phrase) || index != activePhrase || PhraseForm.Shown(phrase) != phrases[index]) return false;
        var (own, other) = (Split(Phrase), Split(phrase));
        var changed = false;
        for (var place = 0; place < own.Length; place++)
        {
            if (!own[place].Any(PhraseForm.IsHidden) || other[place].Any(PhraseForm.IsHidden)) continue;
            (own[place], changed) = (other[place], true);
            if (Pieces.Find(piece => piece.Index == place) is { } piece) Collect(piece);
        }
        Phrase = Join(own);
        CheckForCompletion();
        return changed;
    }

    private IEnumerable<(int Place, string Text)> Hidden(string phrase) => Split(phrase).Index().Where(static part => part.Item.Any(PhraseForm.IsHidden));

    private void CheckForCompletion()
    {
        if (!Phrase.Any(PhraseForm.IsHidden)) Complete();
    }

    /// <summary>The content has another phrase now: as much of it is won as there was of the old one.</summary>
    private string Carry(string old, string printed)
    {
        var parts = Split(PhraseForm.Hide(printed));
        foreach (var won in Split(old).Where(static part => !part.Any(PhraseForm.IsHidden) && PhraseForm.Hide(part) != part))
        {
            var place = Array.IndexOf(parts, PhraseForm.Hide(won));
            if (place < 0) place = Array.FindIndex(parts, static part => part.Any(PhraseForm.IsHidden));
            if (place >= 0) parts[place] = PhraseForm.Shown(parts[place]);
        }
        return Join(parts);
    }

    /// <summary>False when the record is another event's.</summary>
    private bool ReadPhrase(BinaryReader reader, out int index, out string phrase)
    {
        (index, phrase) = (0, "");
        if (reader.ReadInt32() != (int)Type) return false;
        (index, phrase) = (reader.ReadInt32(), reader.ReadString());
        return index >= 0 && index < phrases.Count;
    }

    private sealed class PhrasePiece(int place, string text) : EventPiece(place)
    {
        public string Text => text;
    }
}
