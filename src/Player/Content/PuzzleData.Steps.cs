namespace Gridwise.Player.Content;

/// <summary>The way back and forth between moves. Cells that the difficulty gives away wait there too, until they are shown.</summary>
public abstract partial class PuzzleData
{
    private const int UndoSteps = 100;

    private readonly List<byte[]?> undoBuffer = [];
    private readonly List<byte[]?> redoBuffer = [];

    /// <summary>Cells wait on the redo history to be given to the player.</summary>
    public bool DifficultyRevealAvailable { get; set; }

    public virtual void ClearUndo()
    {
        undoBuffer.Clear();
        redoBuffer.Clear();
    }

    /// <summary>Whether a step back would change anything: a touch that came to nothing leaves a step that is like the grid itself.</summary>
    public virtual bool CanUndo()
    {
        if (undoBuffer.Count == 0) return false;
        // Of two different steps one at least isn't like the grid. That spares a snapshot in each frame.
        var last = undoBuffer[^1];
        return undoBuffer.Exists(step => !isSameSave(last, step)) || !isSameSave(last, Snapshot());
    }

    public virtual bool CanRedo() => redoBuffer.Count > 0;

    public virtual bool AddUndo(bool force)
    {
        var state = Snapshot();
        if (!force && undoBuffer.Count > 0 && isSameSave(state, undoBuffer[^1])) return false;
        undoBuffer.Add(state);
        if (undoBuffer.Count > UndoSteps) undoBuffer.RemoveAt(0);
        redoBuffer.Clear();
        return true;
    }

    /// <summary>Lets paid help change the grid. What it did stays for good: steps lead back behind it as far as they have room for it.</summary>
    public bool TakeHelp(Func<bool> help)
    {
        var before = Snapshot();
        if (!help()) return false;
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

    public virtual void PerformDifficultyReveal()
    {
        if (!DifficultyRevealAvailable) return;
        Redo();
        ClearUndo();
        Blank = true;
        DifficultyRevealAvailable = false;
    }

    /// <summary>What one step back brings back: the saved state, unless a move is more or less than that.</summary>
    protected virtual byte[]? Snapshot() => GetSave();

    /// <summary>An older step with what help has changed since; null where it has no room for that, as among paths.</summary>
    protected virtual byte[]? WithHelp(byte[] step, byte[] before, byte[] now) => null;

    /// <summary>The same for steps in which each cell has its own bytes.</summary>
    protected static byte[] WithChanged(byte[] step, byte[] before, byte[] now) => [.. step.Select((old, place) => before[place] == now[place] ? old : now[place])];

    protected virtual void RestoreSnapshot(byte[]? snapshot) => restoreSave(snapshot);

    /// <summary>Lets a model prepare the cells it gives away: they wait on the redo history until the reveal is shown.</summary>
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
            if (isSameSave(state, next)) continue;
            RestoreSnapshot(next);
            needsSaving = true;
            to.Add(state);
            return true;
        }
        return false;
    }
}
