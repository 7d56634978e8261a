namespace Gridwise.Player.Content;

/// <summary>Progress that another of the player's computers has made.</summary>
public abstract partial class PuzzleData
{
    /// <summary>The state has just been replaced from elsewhere; the game's tick shows it and clears this.</summary>
    public bool remotelyChanged;

    /// <summary>Takes over progress that was changed elsewhere; one undo leads back to what was here.</summary>
    public virtual void RemoteSaveChanged(byte[]? saveData, int completed, bool awarded)
    {
        if (saveData is null && completed <= 0)
        {
            OpenedElsewhere(completed, awarded);
            return;
        }
        var state = GetSave();
        if (completed == 0 && state is not null && isSameSave(state, saveData)) return;
        // Where another puzzle was printed under this number, its board makes no sense here, and what was begun goes on.
        if (completed <= 0 && !Blank && !Fits(saveData!)) return;
        int[] paid = [.. PaidWords];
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
            if (completed >= -3) Difficulty = (PuzzleDifficulty)(-completed);
            restoreSave(saveData);
            remotelyChanged = !Blank || !isSameSave(state, GetSave());
        }
        int[] gone = [.. paid.Except(PaidWords)];
        NotePaid(gone);
        needsSaving = gone.Length > 0;
    }

    /// <summary>Whether a board could be taken over. The one that is here stays.</summary>
    private bool Fits(byte[] save)
    {
        var (own, step, isNew) = (GetSave()!, Snapshot(), needsSaving);
        Clear();
        var fits = TryRestore(save);
        Clear();
        TryRestore(own);
        RestoreSnapshot(step);
        needsSaving = isNew;
        return fits;
    }

    /// <summary>Another computer has opened the puzzle, or a solved one anew, and done nothing on it yet. What was begun or bought here goes on, and is written again.</summary>
    private void OpenedElsewhere(int completed, bool awarded)
    {
        puzzleAwarded = awarded;
        var isBegun = !Completed && DifficultyChosen && (!Blank || Notes.Count > 0 || Difficulty != PuzzleDifficulty.Hard);
        needsSaving |= isBegun;
        if (isBegun || completed == 0 && !Completed) return;
        MarkAsRestarted();
        if (completed < 0) SetDifficultyLevel((PuzzleDifficulty)(-completed));
        PerformDifficultyReveal();
        remotelyChanged = true;
        needsSaving = false;
    }
}
