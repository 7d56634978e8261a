namespace Gridwise.Player.Content;

/// <summary>Merges progress from the player's other computers.</summary>
public abstract partial class PuzzleData
{
    /// <summary>Set when the state was replaced by another computer's. The game then redraws the puzzle and clears this.</summary>
    public bool remotelyChanged;

    /// <summary>The state that was last taken over from another computer.</summary>
    private byte[]? takenOver;

    /// <summary>Takes over progress made on another computer. The player can undo that to get back to what was played here.</summary>
    public virtual void RemoteSaveChanged(byte[]? saveData, int completed, bool awarded)
    {
        if (saveData is null && completed <= 0)
        {
            OpenedElsewhere(completed, awarded);
            return;
        }
        var state = GetSave();
        if (completed == 0 && state is not null && isSameSave(state, saveData))
            return;
        // If another puzzle was printed here under this number, the other computer's board doesn't fit, and the player keeps the one begun here.
        if (completed <= 0 && !Blank && !Fits(saveData!))
            return;
        // Solved here, and played again there: what was done here belongs to the game before.
        if (completed <= 0 && Completed)
            MarkAsRestarted();
        int[] paid = [.. PaidWords];
        // Without any move here, undo would only take back the other computer's.
        if (!Blank && (takenOver is null || !isSameSave(state, takenOver)))
            undoBuffer.Add(Snapshot());
        puzzleCompleted = 0;
        puzzleAwarded = awarded;
        if (completed > 0)
        {
            TakeCompletion(completed);
            Clear();
            ForceCompleted();
            Blank = false;
            remotelyChanged = true;
        }
        else
        {
            if (completed >= -3)
                Difficulty = (PuzzleDifficulty)(-completed);
            restoreSave(saveData);
            remotelyChanged = !Blank || !isSameSave(state, GetSave());
        }
        takenOver = GetSave();
        int[] gone = [.. paid.Except(PaidWords)];
        NotePaid(gone);
        needsSaving = gone.Length > 0;
    }

    /// <summary>Whether another computer's save can be restored on this puzzle. Leaves the current state as it is.</summary>
    private bool Fits(byte[] save)
    {
        var (own, step, neededSaving) = (GetSave()!, Snapshot(), needsSaving);
        Clear();
        var fits = TryRestore(save);
        Clear();
        TryRestore(own);
        RestoreSnapshot(step);
        needsSaving = neededSaving;
        return fits;
    }

    /// <summary>Another computer has opened or restarted the puzzle, but nothing was played there yet.
    /// Progress and purchases made here are kept, and saved again.</summary>
    private void OpenedElsewhere(int completed, bool awarded)
    {
        // Solved there and started again since, so the board here belongs to the game before.
        var isReplayed = completed < 0 && awarded && !puzzleAwarded;
        puzzleAwarded = awarded;
        var isBegun = !isReplayed && !Completed && DifficultyChosen && (!Blank || Notes.Count > 0 || Difficulty != PuzzleDifficulty.Hard);
        needsSaving |= isBegun;
        if (isBegun || completed == 0 && !Completed)
            return;
        MarkAsRestarted();
        if (completed < 0)
            SetDifficultyLevel((PuzzleDifficulty)(-completed));
        PerformDifficultyReveal();
        remotelyChanged = true;
        needsSaving = false;
    }
}
