namespace Gridwise.Events.Phrase;

/// <summary>A short fact that comes to light letter by letter.</summary>
public sealed class PhraseEvent : PieceEvent
{
    private readonly List<string> phrases = [];
    private int activePhrase;
    private string before = "";

    public override PuzzleEventType Type => PuzzleEventType.PHRASE;

    /// <summary>The fact, with what is still hidden in its hidden form.</summary>
    public string Phrase { get; private set; } = "";

    /// <summary>The letter that a piece brings to light.</summary>
    public static char LetterOf(EventPiece piece) => ((Letter)piece).Character;

    public override void PrepareReveal(EventCard onCard) => ((PhraseSuggestion)onCard).Hold(before);

    public override void DoRevealAnimation(EventCard onCard, Action onDone) => ((PhraseSuggestion)onCard).DoRevealAnimation(Phrase, onDone);

    public override void ShowWelcome() => PopupController.Instance?.ShowEvent_WelcomePhrase(Title, Welcome, Instructions, BuildRemainingText());

    protected override void DecompactPuzzleData(byte[] data)
    {
        using var reader = new BinaryReader(new MemoryStream(data));
        phrases.Clear();
        for (int count = reader.ReadByte(); count > 0; count--) phrases.Add(reader.ReadString());
    }

    protected override bool Start(out Error reason)
    {
        reason = Error.Building_Error;
        if (!GetData() || phrases.Count == 0) return false;
        activePhrase = World.Current.Random.Next(phrases.Count);
        Phrase = PhraseForm.Hide(phrases[activePhrase]);
        return MakePieces(Phrase.Count(PhraseForm.IsHidden), out reason);
    }

    protected override EventPiece MakePiece(int index) => new Letter(index, PhraseForm.Shown(Phrase.Where(PhraseForm.IsHidden).ElementAt(index)));

    protected override void PieceWon(EventPiece piece)
    {
        before = Phrase;
        var letters = Phrase.ToCharArray();
        // Any of the places that wait for this letter.
        int[] places = [.. Enumerable.Range(0, letters.Length).Where(place => letters[place] == PhraseForm.Hide(LetterOf(piece)))];
        if (places.Length > 0) letters[places[World.Current.Random.Next(places.Length)]] = LetterOf(piece);
        Phrase = new(letters);
        if (!Phrase.Any(PhraseForm.IsHidden)) Complete();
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
            writer.Write(LetterOf(piece));
            WritePlace(writer, piece.PuzzleLocation);
        }
        writer.Flush();
        ProgressData = stream.ToArray();
    }

    protected override bool DecompactProgressData()
    {
        using var reader = new BinaryReader(new MemoryStream(ProgressData!));
        if (!ReadPhrase(reader, out var index, out var phrase)) return false;
        (activePhrase, Phrase) = (index, phrase);
        var all = PhraseForm.Shown(phrase).Count(char.IsAsciiLetterOrDigit);
        List<EventPiece> hidden = [.. phrase.Where(PhraseForm.IsHidden).Select((letter, place) => new Letter(place, PhraseForm.Shown(letter)))];
        for (var count = reader.ReadInt32(); count > 0; count--)
        {
            var (letter, place) = (reader.ReadChar(), ReadPlace(reader));
            if (hidden.Find(piece => piece.PuzzleLocation is null && LetterOf(piece) == letter) is { } piece) piece.PuzzleLocation = place;
        }
        Pieces = [.. hidden, .. Enumerable.Range(hidden.Count, all - hidden.Count).Select(static place => new Letter(place, ' ') { Collected = true })];
        PiecesAreRead();
        return true;
    }

    protected override bool DecompactProgressData(byte[] newData)
    {
        using var reader = new BinaryReader(new MemoryStream(newData));
        if (!ReadPhrase(reader, out var index, out var phrase) || index != activePhrase) return false;
        var changed = false;
        for (var place = 0; place < phrase.Length; place++)
        {
            if (PhraseForm.IsHidden(phrase[place]) || phrase[place] == Phrase[place]) continue;
            changed = true;
            Phrase = Phrase.Remove(place, 1).Insert(place, phrase[place].ToString());
            if (Pieces.Find(piece => !piece.Collected && LetterOf(piece) == phrase[place]) is not { } piece) continue;
            piece.Collected = true;
            piece.Tile?.RemoveFromScene(true);
            piece.Tile = null;
        }
        if (changed && !Phrase.Any(PhraseForm.IsHidden)) Complete();
        return changed;
    }

    /// <summary>False when the record is another event's, or the content now has another phrase.</summary>
    private bool ReadPhrase(BinaryReader reader, out int index, out string phrase)
    {
        (index, phrase) = (0, "");
        if (reader.ReadInt32() != (int)Type) return false;
        (index, phrase) = (reader.ReadInt32(), reader.ReadString());
        return index >= 0 && index < phrases.Count && PhraseForm.Shown(phrase) == phrases[index].ToUpperInvariant();
    }

    private sealed class Letter(int index, char character) : EventPiece(index)
    {
        public char Character => character;
    }
}
