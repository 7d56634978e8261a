namespace Gridwise.Player.Content;

/// <summary>The model of one puzzle: its grid, how far the player is, and the way back and forth between moves. It knows no view.</summary>
public abstract partial class PuzzleData
{
    private const int LongestDuration = 0x0FFFFFFF;

    private byte[]? searchedState;

    protected short width, height;

    /// <summary>The difficulty (1 to 3) the puzzle was completed at, 0 while it isn't.</summary>
    protected int puzzleCompleted;

    protected int subType;
    protected internal bool needsSaving, puzzleAwarded;
    private int activeDurationSeconds;

    public int ID { get; set; }

    /// <summary>The player has done nothing yet. What the difficulty gave away doesn't count.</summary>
    public bool Blank { get; set; } = true;

    public PuzzleDifficulty Difficulty { get; set; }

    public int Width => width;
    public int Height => height;
    public int SubType => subType;
    public bool NeedsSaving => needsSaving;

    /// <summary>What was paid for or paid out and isn't to be seen on the board, each with its place there.</summary>
    public HashSet<(PuzzleNote Note, byte Place)> Notes { get; } = [];

    /// <summary>The player has been told what is wrong with the grid, and has written nothing since.</summary>
    public bool ErrorsAreKnown => searchedState is not null && isSameSave(searchedState, GetSave());

    public bool DifficultyChosen => Difficulty != PuzzleDifficulty.NotSpecified;
    public int Duration { get => activeDurationSeconds; set => activeDurationSeconds = value; }

    public bool Completed
    {
        get => puzzleCompleted > 0;
        set => puzzleCompleted = !value ? 0 : Difficulty is PuzzleDifficulty.Easy or PuzzleDifficulty.Medium or PuzzleDifficulty.Hard ? (int)Difficulty : 3;
    }

    /// <summary>Progress as one number, as the save keeps it: above 0 completed at that difficulty, below 0 under way at it.</summary>
    public int CompletedIncludingDifficulty =>
        puzzleCompleted < 1 ? -(int)Difficulty : Difficulty is PuzzleDifficulty.Easy or PuzzleDifficulty.Medium or PuzzleDifficulty.Hard ? (int)Difficulty : 1;

    public bool Awarded
    {
        get => puzzleAwarded;
        set
        {
            puzzleAwarded = value;
            needsSaving = true;
        }
    }

    /// <summary>Puts the grid into its solved state.</summary>
    public abstract void ForceCompleted();

    /// <summary>Takes one of the moves that solved the grid away again.</summary>
    protected abstract void ClearLastMove();

    /// <summary>Empties the grid of what the player has.</summary>
    protected abstract void Clear();

    /// <summary>Makes ready what the difficulty gives away, by <see cref="PrepareReveal"/>. The grid is empty.</summary>
    protected abstract void PrepareDifficulty();

    /// <summary>Reads what <see cref="GetSave"/> wrote into the empty grid; false when it makes no sense.</summary>
    protected abstract bool TryRestore(byte[] save);

    /// <summary>Whether the grid holds nothing of the player's now.</summary>
    public abstract bool IsBlank();

    /// <summary>The player's whole state of the grid, as stored and as kept for undo.</summary>
    public abstract byte[]? GetSave();

    /// <summary>How much is filled, and filled wrongly, in percent.</summary>
    public abstract void GetProgressForAnalytics(out float filledPercentage, out float errorPercentage);

    public virtual void SaveCompleted() => needsSaving = false;

    /// <summary>Back to the start at the current difficulty, with its revealed cells made ready.</summary>
    public virtual void Restart()
    {
        NotePaid(PaidWords);
        Clear();
        ClearUndo();
        DifficultyRevealAvailable = false;
        PrepareDifficulty();
        puzzleCompleted = 0;
        needsSaving = Blank = true;
    }

    /// <summary>Puts a saved state into the grid. A damaged one starts afresh.</summary>
    public virtual void restoreSave(byte[]? bytes)
    {
        if (bytes is null) return;
        Clear();
        if (!TryRestore(bytes))
        {
            StartAfresh();
            return;
        }
        ComputeBlank();
        needsSaving = DifficultyRevealAvailable = false;
    }

    public void ComputeBlank() => Blank = IsBlank();

    public virtual void Tick()
    {
        if (activeDurationSeconds < LongestDuration) activeDurationSeconds++;
    }

    /// <summary>Starts the puzzle over at a difficulty; false when it can't be played.</summary>
    public virtual bool SetDifficultyLevel(PuzzleDifficulty difficulty)
    {
        Difficulty = difficulty == PuzzleDifficulty.OldVersion_Unknown ? PuzzleDifficulty.Hard : difficulty;
        Restart();
        return true;
    }

    public virtual bool CanReset() => !Blank;

    /// <summary>Solves the grid but for one move, for those who build the game.</summary>
    public void LeaveLastMove()
    {
        ForceCompleted();
        ClearLastMove();
        puzzleCompleted = 0;
        needsSaving = true;
    }

    /// <summary>Call it when the player hears what is wrong.</summary>
    public void KnowErrors()
    {
        searchedState = GetSave();
        needsSaving = true;
    }

    /// <summary>The notes as the save keeps them: two bytes for each.</summary>
    public byte[] GetNotes()
    {
        var known = ErrorsAreKnown ? (ReadOnlySpan<byte>)[(byte)PuzzleNote.ErrorsKnown, 0] : [];
        return [.. Notes.SelectMany(static note => (byte[])[(byte)note.Note, note.Place]), .. known];
    }

    /// <summary>Adds the notes of a save. Call it once the board is restored.</summary>
    public void TakeNotes(ReadOnlySpan<byte> saved)
    {
        for (; saved is [> 0 and var note, var place, ..]; saved = saved[2..]) Notes.Add(((PuzzleNote)note, place));
        if (Notes.Remove((PuzzleNote.ErrorsKnown, 0))) searchedState = GetSave();
    }

    public void ForceSave() => needsSaving = true;

    /// <summary>Whether nothing is missing and nothing wrong. Models that notice their last move themselves needn't answer.</summary>
    public virtual bool IsCompleted() => false;

    /// <summary>The last move was made.</summary>
    public virtual void SetCompleted() => Completed = needsSaving = true;

    public void MarkAsCompleted()
    {
        puzzleCompleted = 3;
        puzzleAwarded = true;
        ForceCompleted();
        needsSaving = false;
    }

    public void MarkAsUncomplete()
    {
        Difficulty = PuzzleDifficulty.NotSpecified;
        puzzleCompleted = 0;
        puzzleAwarded = false;
        Restart();
        Notes.Clear();
        needsSaving = false;
    }

    public void MarkAsRestarted()
    {
        Difficulty = PuzzleDifficulty.NotSpecified;
        puzzleCompleted = 0;
        Restart();
        Notes.Clear();
        needsSaving = false;
    }

    /// <summary>True when both are equal, and also when one is missing.</summary>
    public static bool isSameSave(byte[]? a, byte[]? b) => a is null || b is null || a.AsSpan().SequenceEqual(b);

    /// <summary>The words on the grid, by number, that have paid their coins.</summary>
    protected virtual IEnumerable<int> PaidWords => [];

    /// <summary>Words leave the grid, and pay nothing more when they are found again.</summary>
    private void NotePaid(IEnumerable<int> words) => Notes.UnionWith(words.Select(static word => (PuzzleNote.WordPaid, (byte)word)));

    /// <summary>Reads a completion value, as the save keeps it, into the model.</summary>
    protected void TakeCompletion(int completion)
    {
        puzzleCompleted = Math.Max(completion, 0);
        if (Math.Abs(completion) <= 3) Difficulty = (PuzzleDifficulty)Math.Abs(completion);
    }

    /// <summary>Gives a grid that stands at its start what the player has done on it. Call it after <see cref="TakeCompletion"/>.</summary>
    protected void RestoreProgress(byte[]? save)
    {
        Blank = true;
        if (Completed) ForceCompleted();
        else if (save is null && DifficultyChosen)
        {
            // The game ended after the choice of a difficulty, and before it had given its cells away.
            Restart();
            PerformDifficultyReveal();
        }
        else restoreSave(save);
        needsSaving = false;
    }

    /// <summary>Puts a grid whose save is damaged to the start of its difficulty.</summary>
    private void StartAfresh()
    {
        World.CurrentOrNull?.Log.Warn($"The save of {GetType().Name} {Numbers.OfPuzzle(ID)} is damaged; it starts afresh.");
        Restart();
        PerformDifficultyReveal();
        needsSaving = false;
    }
}
