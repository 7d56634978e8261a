using System.Text;

namespace Gridwise.Events.PhraseTiles;

/// <summary>A fact that is cut into tiles of up to three letters. The player wins the tiles by solving puzzles, and puts them together.</summary>
public sealed class PhraseWordsPlayableEvent : PieceEvent
{
    private const char Separator = '|';
    private const string Empty = "-";
    private const string Marks = "',.;?";
    private const int LettersPerTile = 3;

    private EventPiece? awarded;

    public override PuzzleEventType Type => PuzzleEventType.PHRASE_WORDS_PLAYABLE;

    public string ActualPhrase { get; private set; } = "";

    /// <summary>The lines of the board, each with the texts of its slots. An underscore stands for a letter.</summary>
    public List<List<string>> Template { get; } = [];

    /// <summary>The correct letters for each slot, in board order.</summary>
    public List<string> TileLetters { get; } = [];

    /// <summary>The letters placed in each slot; null for an empty one.</summary>
    public string?[] Placed { get; private set; } = [];

    public List<string> TilesWaitingToBePlaced { get; private set; } = [];

    /// <summary>Whether another computer's progress was merged since the board was opened.</summary>
    public bool MergedWithCloud { get; set; }

    public int CorrectTiles => Placed.Index().Count(slot => slot.Item == TileLetters[slot.Index]);

    public static string LettersOf(EventPiece piece) => ((LetterTile3)piece).TheLetters;

    /// <summary>Whether a tile with these letters isn't won yet.</summary>
    public bool CanBeWon(string letters) => Pieces.Exists(piece => !piece.Collected && LettersOf(piece) == letters);

    public override int GetPercentageCompleted() => TileLetters.Count == 0 ? 0 : CorrectTiles * 100 / TileLetters.Count;

    public override void Play() => PuzzleEvents.Instance?.Find<Letter3Game>()?.Show(this);

    public override void PrepareReveal(EventCard onCard) => ((Phrase3LetterTilesSuggestion)onCard).SetRevealLetters(awarded!);

    public override void DoRevealAnimation(EventCard onCard, Action onDone) => ((Phrase3LetterTilesSuggestion)onCard).DoRevealAnimation(onDone);

    public override void ShowWelcome() => Greet(Welcome);

    /// <summary>Whether a slot takes a tile: it must be empty and have the right length. Whether the letters are correct only shows at the end.</summary>
    public bool IsDropPermitted(string letters, int slot) =>
        slot >= 0 && slot < Placed.Length && Placed[slot] is null && TileLetters[slot].Length == letters.Length;

    /// <summary>Moves a tile from the tray to a slot.</summary>
    public void PutLettersOnBoard(string letters, int slot)
    {
        if (!IsDropPermitted(letters, slot) || !TilesWaitingToBePlaced.Remove(letters))
            return;
        Placed[slot] = letters;
        Changed();
    }

    public void RemoveLettersFromBoard(int slot)
    {
        if (Placed[slot] is not { } letters)
            return;
        Placed[slot] = null;
        TilesWaitingToBePlaced.Add(letters);
        Changed();
    }

    /// <summary>Moves a tile to another place in the tray. Those between the two places move up.</summary>
    public void MoveInTray(int from, int to)
    {
        if (to == from)
            return;
        var letters = TilesWaitingToBePlaced[from];
        TilesWaitingToBePlaced.RemoveAt(from);
        TilesWaitingToBePlaced.Insert(to, letters);
        Changed();
    }

    protected override void DecompactPuzzleData(byte[] data)
    {
        using var reader = new BinaryReader(new MemoryStream(data));
        ActualPhrase = reader.ReadString().Trim().Replace('\u2019', '\'');
        BuildBoard();
    }

    protected override bool Start(out Error reason)
    {
        reason = Error.Building_Error;
        if (!GetData() || TileLetters.Count == 0)
            return false;
        Placed = new string?[TileLetters.Count];
        TilesWaitingToBePlaced = [];
        return MakePieces(TileLetters.Count, out reason);
    }

    protected override EventPiece MakePiece(int index) => new LetterTile3(index, TileLetters[index]);

    protected override string NameOf(EventPiece piece) => LettersOf(piece);

    protected override void PieceWon(EventPiece piece)
    {
        awarded = piece;
        TilesWaitingToBePlaced.Add(LettersOf(piece));
        Changed();
    }

    protected override void WriteProgress(BinaryWriter writer)
    {
        writer.Write(ActualPhrase);
        writer.Write(string.Join(Separator, TilesWaitingToBePlaced));
        writer.Write(string.Join(Separator, Placed.Select(static letters => letters ?? Empty)));
        var open = Pieces.FindAll(static piece => piece is { Collected: false, PuzzleLocation.issue: not null });
        writer.Write(open.Count);
        foreach (var piece in open)
        {
            writer.Write(LettersOf(piece));
            WritePlace(writer, piece.PuzzleLocation);
        }
        WriteWinners(writer);
    }

    protected override bool DecompactProgressData()
    {
        using var reader = new BinaryReader(new MemoryStream(ProgressData!));
        if (!ReadBoard(reader, out var phrase, out var tray, out var board))
            return false;
        if (phrase != ActualPhrase || board.Length != TileLetters.Count)
            (tray, board) = Carry(tray, board);
        Placed = board;
        TilesWaitingToBePlaced = tray;
        // Tiles that are neither on the board nor in the tray aren't won yet.
        var missing = TakeAway(TileLetters, board.OfType<string>(), out var unknown);
        for (var slot = 0; slot < board.Length; slot++)
            if (board[slot] is { } letters && unknown.Remove(letters))
                board[slot] = null;
        missing = TakeAway(missing, tray, out unknown);
        foreach (var letters in unknown)
            tray.Remove(letters);
        var won = TakeAway(TileLetters, missing, out _);
        Pieces = [.. missing.Concat(won).Select((letters, index) => new LetterTile3(index, letters) { Collected = index >= missing.Count })];
        ReadRest(() =>
        {
            for (var count = reader.ReadInt32(); count > 0; count--)
            {
                var (letters, place) = (reader.ReadString(), ReadPlace(reader));
                if (Pieces.Find(piece => piece is { Collected: false, PuzzleLocation: null } && LettersOf(piece) == letters) is { } piece)
                    piece.PuzzleLocation = place;
            }
            TakeWinners(reader);
        });
        PiecesAreRead();
        CheckForCompletion();
        return true;
    }

    protected override bool DecompactProgressData(byte[] newData)
    {
        using var reader = new BinaryReader(new MemoryStream(newData));
        if (!ReadBoard(reader, out var phrase, out var otherTray, out var otherBoard) || phrase != ActualPhrase || otherBoard.Length != TileLetters.Count)
            return false;
        var changed = false;
        List<string> alike = [];
        ReadRest(() =>
        {
            for (var count = reader.ReadInt32(); count > 0; count--)
                (_, _) = (reader.ReadString(), ReadPlace(reader));
            alike = TakeWinners(reader);
        });
        // Add tiles won only by the other computer to the tray, and then place those it has placed correctly.
        // If there are two equal tiles, the puzzles that won them tell whether both are won.
        var more = TakeAway([.. otherBoard.OfType<string>(), .. otherTray], [.. Placed.OfType<string>(), .. TilesWaitingToBePlaced], out _);
        foreach (var letters in more.Concat(TakeAway(alike, more, out _)))
        {
            if (Pieces.Find(piece => !piece.Collected && LettersOf(piece) == letters) is not { } piece)
                continue;
            Collect(piece);
            changed = true;
            TilesWaitingToBePlaced.Add(letters);
        }
        for (var slot = 0; slot < Placed.Length; slot++)
        {
            var right = TileLetters[slot];
            if (otherBoard[slot] != right || Placed[slot] == right)
                continue;
            // The tile may still lie here where it was wrong.
            if (!TilesWaitingToBePlaced.Remove(right))
            {
                var misplaced = Enumerable.Range(0, Placed.Length).FirstOrDefault(at => Placed[at] == right && TileLetters[at] != right, -1);
                if (misplaced < 0)
                    continue;
                Placed[misplaced] = null;
            }
            if (Placed[slot] is { } wrong)
                TilesWaitingToBePlaced.Add(wrong);
            Placed[slot] = right;
            changed = true;
        }
        // Place the other tiles as they lie there, or the player could tell which of them are wrong.
        // Not while he has the board open, as it would put back what he has just taken off.
        for (var slot = 0; slot < Placed.Length && EventScreen.Open?.ActiveEvent != this; slot++)
        {
            if (otherBoard[slot] is not { } letters || !IsDropPermitted(letters, slot) || !TilesWaitingToBePlaced.Remove(letters))
                continue;
            Placed[slot] = letters;
            changed = true;
        }
        if (changed)
            CheckForCompletion();
        MergedWithCloud |= changed;
        return changed;
    }

    private static List<string> TakeAway(IEnumerable<string> from, IEnumerable<string> taken, out List<string> unknown)
    {
        var left = from.ToList();
        unknown = [.. taken.Where(letters => !left.Remove(letters))];
        return left;
    }

    /// <summary>Transfers the tiles to an updated fact: those that it still has, and others in place of the rest.</summary>
    private (List<string> Tray, string?[] Board) Carry(List<string> tray, string?[] board)
    {
        var left = TileLetters.ToList();
        string?[] placed =
        [
            .. TileLetters.Select(
                (right, slot) => board.ElementAtOrDefault(slot) is { } letters && letters.Length == right.Length && left.Remove(letters) ? letters : null
            ),
        ];
        var loose = TakeAway([.. tray, .. board.OfType<string>()], placed.OfType<string>(), out _);
        var kept = loose.FindAll(left.Remove);
        return ([.. kept, .. left.Take(loose.Count - kept.Count)], placed);
    }

    /// <summary>Returns false if the record belongs to another event.</summary>
    private bool ReadBoard(BinaryReader reader, out string phrase, out List<string> tray, out string?[] board)
    {
        (phrase, tray, board) = ("", [], []);
        if (reader.ReadInt32() != (int)Type)
            return false;
        phrase = reader.ReadString();
        tray = [.. reader.ReadString().Split(Separator, StringSplitOptions.RemoveEmptyEntries)];
        board = [.. reader.ReadString().Split(Separator).Select(static letters => letters is Empty or "" ? null : letters)];
        return true;
    }

    private void Changed()
    {
        CheckForCompletion();
        MarkAsDirty();
        SaveProgress();
    }

    private void CheckForCompletion()
    {
        if (TileLetters.Count > 0 && CorrectTiles == TileLetters.Count)
            Complete();
    }

    /// <summary>Cuts the phrase into tiles. A tile may continue after a blank, but not on the next line.
    /// A punctuation mark belongs to the tile before it.</summary>
    private void BuildBoard()
    {
        Template.Clear();
        TileLetters.Clear();
        foreach (var line in ActualPhrase.TrimEnd('\n').Split('\n'))
        {
            var slots = new List<string>();
            var (letters, template) = (new StringBuilder(), new StringBuilder());
            foreach (var letter in line)
            {
                if (letters.Length == LettersPerTile && (letter == ' ' || char.IsAsciiLetterUpper(letter) || char.IsAsciiDigit(letter)))
                    Close();
                if (char.IsAsciiLetterUpper(letter) || char.IsAsciiDigit(letter))
                {
                    letters.Append(letter);
                    template.Append('_');
                }
                else if (letter == ' ' || Marks.Contains(letter))
                    template.Append(letter);
            }
            if (letters.Length > 0)
                Close();
            // Keep empty lines as lines of the board.
            Template.Add(slots);

            void Close()
            {
                TileLetters.Add(letters.ToString());
                slots.Add(template.ToString());
                letters.Clear();
                template.Clear();
            }
        }
    }

    private sealed class LetterTile3(int index, string letters) : EventPiece(index)
    {
        public string TheLetters => letters;
    }
}
