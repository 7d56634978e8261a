using Gridwise.Rules.WordStack;

namespace Gridwise.Events.WordStack;

/// <summary>An event with several stacks of words, played one after the other. Solved puzzles win boxes.
/// Each box uncovers some letters of the first stack that isn't uncovered yet.</summary>
public sealed class WordStackEvent : PieceEvent
{
    private List<StackPuzzle> printed = [];

    public override PuzzleEventType Type => PuzzleEventType.WORDSTACK;

    public List<WordStackPuzzle> Puzzles { get; } = [];

    /// <summary>The index of the current stack.</summary>
    public int activePuzzleIndex => Puzzles.TakeWhile(static puzzle => puzzle.Completed).Count();

    /// <summary>The stack that the last box has uncovered.</summary>
    public WordStackPuzzle? LastCollectedPuzzle { get; private set; }

    protected override bool KeepsStart => true;

    protected override int PiecesOut =>
        PiecesCollected + Puzzles.Where(static puzzle => puzzle.Available).Sum(static puzzle => puzzle.BoxesToPlay - puzzle.BoxesCollected);

    /// <summary>The first stack that still needs boxes, or null.</summary>
    public WordStackPuzzle? GetCollectingPuzzle() =>
        Puzzles.Find(static puzzle => puzzle is { Completed: false, Available: true } && puzzle.BoxesCollected < puzzle.BoxesToPlay);

    /// <summary>The date on which a stack unlocks. Each stack has a number of days, and the next one follows.
    /// For a player who starts late, they follow sooner, so that all fit in before the end.</summary>
    public DateTime GetPuzzleStartDate(int index)
    {
        var inTurn = StartDate.Date.AddDays(Puzzles.Take(index).Sum(static puzzle => puzzle.DurationInDays));
        var latest = EndDate.AddSeconds(1).AddDays(-Puzzles.Skip(index).Sum(static puzzle => puzzle.DurationInDays));
        return inTurn < latest ? inTurn : latest;
    }

    /// <summary>Winning the boxes counts for three quarters, finding the words for the rest.</summary>
    public override int GetPercentageCompleted() =>
        Puzzles.Count == 0
            ? 0
            : (int)(
                Puzzles.Sum(static puzzle =>
                    puzzle.Completed
                        ? 100f
                        : 75f * puzzle.BoxesCollected / puzzle.BoxesToPlay + (puzzle.CanPlay ? 25f * puzzle.WordsFound / puzzle.Words.Count : 0)
                ) / Puzzles.Count
            );

    public override void Play()
    {
        if (Puzzles.Find(static puzzle => puzzle.CanPlay) is { } puzzle)
            Play(puzzle);
        else
            FindPieces();
    }

    public void Play(WordStackPuzzle puzzle) => PuzzleEvents.Instance?.Find<WordStackGame>()?.PlayPuzzle(this, puzzle);

    public override void PrepareReveal(EventCard onCard) => ((WordStackSuggestion)onCard).MakeReadyForReveal();

    public override void DoRevealAnimation(EventCard onCard, Action onDone) => ((WordStackSuggestion)onCard).DoRevealAnimation(onDone);

    public override void ShowWelcome() => Greet(StringTable.Get("stack_welcome"));

    /// <summary>Ignores the new version: a running event keeps its stacks and dates.</summary>
    public override void EventDataUpdated(PuzzleEvent updatedVersion) { }

    public override void Tick()
    {
        base.Tick();
        if (!Unlock())
            return;
        OpenBoxes();
        BindPieces();
        Changed();
        UpdateCard();
    }

    /// <summary>Saves the progress, and finishes the event after its last stack.</summary>
    public void Changed()
    {
        MarkAsDirty();
        if (Puzzles.Count > 0 && Puzzles.TrueForAll(static puzzle => puzzle.Completed))
            Complete();
        SaveProgress();
    }

    protected override void DecompactPuzzleData(byte[] data)
    {
        printed = StackPuzzle.Read(data);
        BuildPuzzles();
    }

    protected override bool Start(out Error reason)
    {
        reason = Error.Building_Error;
        if (!GetData())
            return false;
        BuildPuzzles();
        Unlock();
        return MakePieces(Puzzles.Sum(static puzzle => puzzle.BoxesToPlay), out reason);
    }

    protected override void PieceWon(EventPiece piece) => OpenBoxes();

    protected override void WriteProgress(BinaryWriter writer)
    {
        writer.Write((byte)activePuzzleIndex);
        writer.Write((byte)PiecesCollected);
        writer.Write((byte)Puzzles.Count);
        foreach (var puzzle in Puzzles)
            puzzle.Write(writer);
        var open = Pieces.FindAll(static piece => piece is { Collected: false, PuzzleLocation.issue: not null });
        writer.Write((short)open.Count);
        foreach (var piece in open)
            WritePlace(writer, piece.PuzzleLocation);
        WriteWinners(writer);
    }

    protected override bool DecompactProgressData()
    {
        using var reader = new BinaryReader(new MemoryStream(ProgressData!));
        if (!ReadHead(reader, out var boxes))
            return false;
        FoundPuzzleLocation?[] places = [];
        ReadRest(() =>
        {
            foreach (var puzzle in Puzzles)
                puzzle.Read(reader);
            places = [.. Enumerable.Range(0, reader.ReadInt16()).Select(_ => ReadPlace(reader))];
            TakeWinners(reader);
        });
        Unlock();
        Pieces = [.. Enumerable.Range(0, Puzzles.Sum(static puzzle => puzzle.BoxesToPlay)).Select(MakePiece)];
        CountBoxes(boxes);
        foreach (var (piece, place) in Pieces.Where(static piece => !piece.Collected).Zip(places))
            piece.PuzzleLocation = place;
        PiecesAreRead();
        Changed();
        return true;
    }

    protected override bool DecompactProgressData(byte[] newData)
    {
        using var reader = new BinaryReader(new MemoryStream(newData));
        if (!ReadHead(reader, out var boxes))
            return false;
        var (ours, before) = (PiecesCollected, Puzzles.ConvertAll(static puzzle => puzzle.BoxesCollected));
        var (changed, news) = (new List<WordStackPuzzle>(), 0);
        ReadRest(() =>
        {
            foreach (var puzzle in Puzzles)
                if (puzzle.Merge(reader))
                    changed.Add(puzzle);
            for (var count = reader.ReadInt16(); count > 0; count--)
                ReadPlace(reader);
            news = TakeWinners(reader).Count;
        });
        // All boxes are alike, so compare the puzzles that have won them to find the new ones.
        CountBoxes(Math.Max(boxes, ours + news));
        if (changed.Count == 0 && PiecesCollected == ours)
            return false;
        changed = Puzzles.FindAll(puzzle => changed.Contains(puzzle) || puzzle.BoxesCollected != before[puzzle.Index]);
        Changed();
        PuzzleEvents.Instance?.Find<WordStackGame>()?.PuzzleRemotelyAltered(changed);
        return true;
    }

    private void BuildPuzzles()
    {
        Puzzles.Clear();
        Puzzles.AddRange(printed.Select(static (puzzle, index) => new WordStackPuzzle(puzzle, index)));
    }

    private bool ReadHead(BinaryReader reader, out int boxes)
    {
        boxes = 0;
        if (reader.ReadInt32() != (int)Type)
            return false;
        // Skip the index of the current stack, which follows from the state of all stacks.
        reader.ReadByte();
        boxes = reader.ReadByte();
        return reader.ReadByte() == Puzzles.Count;
    }

    /// <summary>Unlocks all stacks whose date has come. False if there are none.</summary>
    private bool Unlock()
    {
        var come = Puzzles.FindAll(puzzle => !puzzle.Available && !puzzle.Completed && GetPuzzleStartDate(puzzle.Index) <= Now);
        foreach (var puzzle in come)
            puzzle.Available = true;
        return come.Count > 0;
    }

    private int OpenedBoxes => Puzzles.Sum(static puzzle => puzzle.BoxesCollected);

    /// <summary>Sets the total number of boxes won, which is at least the number already opened.</summary>
    private void CountBoxes(int won)
    {
        foreach (var piece in Pieces.Where(static piece => !piece.Collected).Take(Math.Max(won, OpenedBoxes) - PiecesCollected).ToArray())
            Collect(piece);
        OpenBoxes();
    }

    /// <summary>Opens each box for the first stack that needs one.
    /// Two computers together can win more boxes than the unlocked stacks need; the others wait for the next stack.</summary>
    private void OpenBoxes()
    {
        while (OpenedBoxes < PiecesCollected && GetCollectingPuzzle() is { } puzzle)
        {
            puzzle.RevealBlocks();
            LastCollectedPuzzle = puzzle;
        }
    }
}
