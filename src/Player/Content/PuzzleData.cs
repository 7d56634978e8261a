namespace Gridwise.Player.Content;

/// <summary>The model of one puzzle: its grid, the player's progress, and undo. It knows nothing of the view.</summary>
public abstract partial class PuzzleData
{
    /// <summary>The places in <see cref="MarkedErrors"/> are below this.</summary>
    public const int MostErrorPlaces = 512;

    private const int LongestDuration = 0x0FFFFFFF;

    private byte[]? searchedState;

    protected short width;
    protected short height;

    /// <summary>The difficulty (1 to 3) at which the puzzle was completed, or 0 if it isn't completed.</summary>
    protected int puzzleCompleted;

    protected int subType;
    protected internal bool needsSaving;
    protected internal bool puzzleAwarded;
    private int activeDurationSeconds;

    public int ID { get; set; }

    /// <summary>Whether the player has done nothing yet. Cells revealed by the difficulty don't count.</summary>
    public bool Blank { get; set; } = true;

    public PuzzleDifficulty Difficulty { get; set; }

    public int Width => width;
    public int Height => height;
    public int SubType => subType;
    public bool NeedsSaving => needsSaving;

    /// <summary>Things paid for or paid out that the board itself doesn't show, each with its place on the board.</summary>
    public HashSet<(PuzzleNote Note, byte Place)> Notes { get; } = [];

    /// <summary>Whether the player has been shown the errors in the grid and hasn't changed it since.</summary>
    public bool ErrorsAreKnown => searchedState is not null && isSameSave(searchedState, GetSave());

    /// <summary>The places on the board where an error that the player has paid to see is still marked.</summary>
    public IReadOnlyCollection<int> MarkedErrors
    {
        get => [.. Notes.Where(IsErrorMark).Select(static note => note.Place + (note.Note == PuzzleNote.ErrorMarked ? 0 : 256))];
        set
        {
            Notes.RemoveWhere(IsErrorMark);
            Notes.UnionWith(value.Select(static place => (place < 256 ? PuzzleNote.ErrorMarked : PuzzleNote.ErrorMarkedFrom256, (byte)place)));
        }
    }

    public bool DifficultyChosen => Difficulty != PuzzleDifficulty.NotSpecified;
    public int Duration
    {
        get => activeDurationSeconds;
        set => activeDurationSeconds = value;
    }

    public bool Completed
    {
        get => puzzleCompleted > 0;
        set =>
            puzzleCompleted =
                !value ? 0
                : Difficulty is PuzzleDifficulty.Easy or PuzzleDifficulty.Medium or PuzzleDifficulty.Hard ? (int)Difficulty
                : 3;
    }

    /// <summary>Progress as one number, as in the save: positive if completed at that difficulty, negative if in progress at it.</summary>
    public int CompletedIncludingDifficulty =>
        puzzleCompleted < 1 ? -(int)Difficulty
        : Difficulty is PuzzleDifficulty.Easy or PuzzleDifficulty.Medium or PuzzleDifficulty.Hard ? (int)Difficulty
        : 1;

    public bool Awarded
    {
        get => puzzleAwarded;
        set
        {
            puzzleAwarded = value;
            needsSaving = true;
        }
    }

    /// <summary>Solves the grid.</summary>
    public abstract void ForceCompleted();

    /// <summary>Undoes one of the moves that solved the grid.</summary>
    protected abstract void ClearLastMove();

    /// <summary>Removes all of the player's input.</summary>
    protected abstract void Clear();

    /// <summary>Prepares the cells that the difficulty reveals, through <see cref="PrepareReveal"/>. Called on an empty grid.</summary>
    protected abstract void PrepareDifficulty();

    /// <summary>Restores what <see cref="GetSave"/> returned into an empty grid; false if the data is invalid.</summary>
    protected abstract bool TryRestore(byte[] save);

    /// <summary>Whether the grid has no input from the player.</summary>
    public abstract bool IsBlank();

    /// <summary>The player's state of the grid, for the save and for undo.</summary>
    public abstract byte[]? GetSave();

    /// <summary>How much of the grid is filled, and how much of it wrongly, in percent.</summary>
    public abstract void GetProgressForAnalytics(out float filledPercentage, out float errorPercentage);

    public virtual void SaveCompleted() => needsSaving = false;

    /// <summary>Restarts the puzzle at the current difficulty, and prepares the cells that it reveals.</summary>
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

    /// <summary>Restores a saved state. If it is damaged, the puzzle starts over.</summary>
    public virtual void restoreSave(byte[]? bytes)
    {
        if (bytes is null)
            return;
        MarkedErrors = [];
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
        if (activeDurationSeconds < LongestDuration)
            activeDurationSeconds++;
    }

    /// <summary>Restarts the puzzle at another difficulty; false if the puzzle can't be played.</summary>
    public virtual bool SetDifficultyLevel(PuzzleDifficulty difficulty)
    {
        Difficulty = difficulty == PuzzleDifficulty.OldVersion_Unknown ? PuzzleDifficulty.Hard : difficulty;
        Restart();
        return true;
    }

    public virtual bool CanReset() => !Blank;

    /// <summary>Solves the grid except for one move, for developers.</summary>
    public void LeaveLastMove()
    {
        ForceCompleted();
        ClearLastMove();
        puzzleCompleted = 0;
        needsSaving = true;
    }

    /// <summary>Call this when the player is shown the errors.</summary>
    public void KnowErrors()
    {
        searchedState = GetSave();
        needsSaving = true;
    }

    /// <summary>Serializes the notes for the save, two bytes each.</summary>
    public byte[] GetNotes()
    {
        var known = ErrorsAreKnown ? (ReadOnlySpan<byte>)[(byte)PuzzleNote.ErrorsKnown, 0] : [];
        return [.. Notes.SelectMany(static note => (byte[])[(byte)note.Note, note.Place]), .. known];
    }

    /// <summary>Restores the notes from a save. Call it after the board has been restored.</summary>
    public void TakeNotes(ReadOnlySpan<byte> saved)
    {
        for (; saved is [> 0 and var note, var place, ..]; saved = saved[2..])
            Notes.Add(((PuzzleNote)note, place));
        if (Notes.Remove((PuzzleNote.ErrorsKnown, 0)))
            searchedState = GetSave();
    }

    public void ForceSave() => needsSaving = true;

    /// <summary>Whether the puzzle is solved. Models that detect the last move themselves don't override this.</summary>
    public virtual bool IsCompleted() => false;

    /// <summary>Called on the move that solves the puzzle.</summary>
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

    /// <summary>True if both are equal, and also if either is null.</summary>
    public static bool isSameSave(byte[]? a, byte[]? b) => a is null || b is null || a.AsSpan().SequenceEqual(b);

    /// <summary>The indexes of the words on the grid for which coins were already paid.</summary>
    protected virtual IEnumerable<int> PaidWords => [];

    /// <summary>Records that coins were paid for these words, so that finding them again after a restart pays nothing.</summary>
    private void NotePaid(IEnumerable<int> words) => Notes.UnionWith(words.Select(static word => (PuzzleNote.WordPaid, (byte)word)));

    /// <summary>Sets difficulty and completion from the number in the save.</summary>
    protected void TakeCompletion(int completion)
    {
        puzzleCompleted = Math.Max(completion, 0);
        if (Math.Abs(completion) <= 3)
            Difficulty = (PuzzleDifficulty)Math.Abs(completion);
    }

    /// <summary>Restores the player's progress into a new grid. Call it after <see cref="TakeCompletion"/>.</summary>
    protected void RestoreProgress(byte[]? save)
    {
        Blank = true;
        if (Completed)
            ForceCompleted();
        else if (save is null && DifficultyChosen)
        {
            // The game was closed after the difficulty was chosen, but before its cells were revealed.
            Restart();
            PerformDifficultyReveal();
        }
        else
            restoreSave(save);
        needsSaving = false;
    }

    private static bool IsErrorMark((PuzzleNote Note, byte Place) note) => note.Note is PuzzleNote.ErrorMarked or PuzzleNote.ErrorMarkedFrom256;

    /// <summary>Restarts a puzzle whose save is damaged, at the same difficulty.</summary>
    private void StartAfresh()
    {
        World.CurrentOrNull?.Log.Warn($"The save of {GetType().Name} {Numbers.OfPuzzle(ID)} is damaged; it starts afresh.");
        Restart();
        PerformDifficultyReveal();
        needsSaving = false;
    }
}
