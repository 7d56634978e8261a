namespace Gridwise.Player.Content;

/// <summary>Undo and redo. Cells revealed by the difficulty are stored as a redo step until they are shown.</summary>
public abstract partial class PuzzleData
{
    private const int UndoSteps = 100;

    private readonly List<byte[]?> undoBuffer = [];
    private readonly List<byte[]?> redoBuffer = [];

    /// <summary>Whether revealed cells are waiting in the redo history to be shown.</summary>
    public bool DifficultyRevealAvailable { get; set; }

    public virtual void ClearUndo()
    {
        undoBuffer.Clear();
        redoBuffer.Clear();
    }

    /// <summary>Whether undo would change anything. A touch without effect leaves a step that equals the current grid.</summary>
    public virtual bool CanUndo()
    {
        if (undoBuffer.Count == 0)
            return false;
        // If two steps differ, one of them must differ from the grid. Checking that first saves taking a snapshot every frame.
        var last = undoBuffer[^1];
        return undoBuffer.Exists(step => !isSameSave(last, step)) || !isSameSave(last, Snapshot());
    }

    public virtual bool CanRedo() => redoBuffer.Count > 0;

    public virtual bool AddUndo(bool force)
    {
        var state = Snapshot();
        if (!force && undoBuffer.Count > 0 && isSameSave(state, undoBuffer[^1]))
            return false;
        undoBuffer.Add(state);
        if (undoBuffer.Count > UndoSteps)
            undoBuffer.RemoveAt(0);
        redoBuffer.Clear();
        return true;
    }

    /// <summary>Runs paid help, which undo never takes back: its changes are copied into the older undo steps.
    /// A step that can't take them is dropped, with all before it.</summary>
    public bool TakeHelp(Func<bool> help)
    {
        var before = Snapshot();
        if (!help())
            return false;
        var now = Snapshot();
        redoBuffer.Clear();
        for (var place = undoBuffer.Count - 1; place >= 0; place--)
        {
            if (undoBuffer[place] is { } step && before is not null && now is not null && WithHelp(step, before, now) is { } held)
            {
                undoBuffer[place] = held;
                continue;
            }
            undoBuffer.RemoveRange(0, place + 1);
            break;
        }
        return true;
    }

    public virtual bool Undo() => Step(undoBuffer, redoBuffer);

    public virtual bool Redo() => Step(redoBuffer, undoBuffer);

    /// <summary>Shows the cells that the difficulty reveals. They don't count as progress, as that would replace what was played on another computer.
    /// They aren't saved either, as they are always the same.</summary>
    public void PerformDifficultyReveal()
    {
        if (!DifficultyRevealAvailable)
            return;
        var neededSaving = needsSaving;
        ShowPrepared();
        needsSaving = neededSaving;
        Blank = true;
        DifficultyRevealAvailable = false;
    }

    protected virtual void ShowPrepared()
    {
        Redo();
        ClearUndo();
    }

    /// <summary>The state that one undo step restores: the save's bytes, unless a kind overrides it.</summary>
    protected virtual byte[]? Snapshot() => GetSave();

    /// <summary>The number of bits that a step has for each cell.</summary>
    protected virtual int CellBits => 8;

    /// <summary>Copies the cells that help has changed into an older undo step. Returns null if they don't fit in there.</summary>
    protected virtual byte[]? WithHelp(byte[] step, byte[] before, byte[] now)
    {
        byte[] held = [.. step];
        for (var place = 0; place < held.Length; place++)
        {
            // The mask moves from cell to cell within the byte.
            for (var mask = (1 << CellBits) - 1; mask <= byte.MaxValue; mask <<= CellBits)
                if ((before[place] & mask) != (now[place] & mask))
                    held[place] = (byte)(held[place] & ~mask | now[place] & mask);
        }
        return held;
    }

    /// <summary>Restores an older undo step, changes the board, and returns it as a step. Then the board is as it is now again.
    /// Returns null if the older step isn't valid.</summary>
    protected byte[]? ChangeStep(byte[] step, byte[] now, Action? change = null)
    {
        Clear();
        var isValid = TryRestore(step);
        change?.Invoke();
        var changed = GetSave();
        Clear();
        TryRestore(now);
        return isValid ? changed : null;
    }

    protected virtual void RestoreSnapshot(byte[]? snapshot) => restoreSave(snapshot);

    /// <summary>Stores the cells that the difficulty reveals as a redo step, until they are shown.</summary>
    protected void PrepareReveal(Action placeCells)
    {
        AddUndo(true);
        placeCells();
        AddUndo(true);
        Undo();
        DifficultyRevealAvailable = true;
    }

    private bool Step(List<byte[]?> from, List<byte[]?> to)
    {
        var state = Snapshot();
        while (from.Count > 0)
        {
            var next = from[^1];
            from.RemoveAt(from.Count - 1);
            if (isSameSave(state, next))
                continue;
            RestoreSnapshot(next);
            needsSaving = true;
            to.Add(state);
            return true;
        }
        return false;
    }
}
