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

    public override void ShowWelcome() => PopupController.Instance?.ShowEvent_WelcomePhrase(Title, Welcome, Instructions, BuildRemainingText());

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
        activePhrase = World.Current.Random.Next(phrases.Count);
        Phrase = PhraseForm.Hide(phrases[activePhrase]);
        return MakePieces(Hidden(Phrase).Count(), out reason);
    }

    protected override EventPiece MakePiece(int index) => new PhrasePiece(index, PhraseForm.Shown(Hidden(Phrase).ElementAt(index)));

    protected override void PieceWon(EventPiece piece)
    {
        before = Phrase;
        var parts = Split(Phrase);
        // Any of the places that wait for it.
        int[] places = [.. Enumerable.Range(0, parts.Length).Where(place => parts[place] == PhraseForm.Hide(TextOf(piece)))];
        if (places.Length > 0) parts[places[World.Current.Random.Next(places.Length)]] = TextOf(piece);
        Phrase = Join(parts);
        CheckForCompletion();
    }

    protected override void CompactProgressData()
    {
        using var stream = new MemoryStream();
        using var writer = new BinaryWriter(stream);
        writer.Write((int)Type);
        writer.Write(activePhrase);
        writer.Write(Phrase);
        var open = Pieces.FindAll(static piece => piece is { Collected: false, PuzzleLocation.issue: not null });
        writer.Write(open.Count);
        foreach (var piece in open)
        {
            Write(writer, TextOf(piece));
            WritePlace(writer, piece.PuzzleLocation);
        }
        writer.Flush();
        ProgressData = stream.ToArray();
    }

    protected override bool DecompactProgressData()
    {
        using var reader = new BinaryReader(new MemoryStream(ProgressData!));
        if (!ReadPhrase(reader, out var index, out var phrase)) return false;
        if (PhraseForm.Shown(phrase) != phrases[index]) phrase = Carry(phrase, phrases[index]);
        (activePhrase, Phrase) = (index, phrase);
        List<EventPiece> hidden = [.. Hidden(phrase).Select(static (part, place) => new PhrasePiece(place, PhraseForm.Shown(part)))];
        for (var count = reader.ReadInt32(); count > 0; count--)
        {
            var (part, place) = (Read(reader), ReadPlace(reader));
            if (hidden.Find(piece => piece.PuzzleLocation is null && TextOf(piece) == part) is { } piece) piece.PuzzleLocation = place;
        }
        var all = Hidden(PhraseForm.Hide(phrase)).Count();
        Pieces = [.. hidden, .. Enumerable.Range(hidden.Count, all - hidden.Count).Select(static place => new PhrasePiece(place, "") { Collected = true })];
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
            if (Pieces.Find(piece => !piece.Collected && TextOf(piece) == other[place]) is not { } piece) continue;
            piece.Collected = true;
            piece.Tile?.RemoveFromScene(true);
            piece.Tile = null;
        }
        Phrase = Join(own);
        CheckForCompletion();
        return changed;
    }

    private IEnumerable<string> Hidden(string phrase) => Split(phrase).Where(static part => part.Any(PhraseForm.IsHidden));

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

    private sealed class PhrasePiece(int index, string text) : EventPiece(index)
    {
        public string Text => text;
    }
}
