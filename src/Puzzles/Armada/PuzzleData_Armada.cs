using Gridwise.Rules.Armada;

namespace Gridwise.Puzzles.Armada;

/// <summary>A puzzle of battleships: the solution, and the player's marks.</summary>
public sealed class PuzzleData_Armada : PuzzleData
{
    public ArmadaMarks Chart { get; private set; } = new(new ArmadaSolution(0, 0, [], []));

    public ArmadaSolution Sea => Chart.Sea;

    /// <summary>Loads the puzzle from its content row and the player's save. False if the content is invalid.</summary>
    public bool Create(int w, int h, byte[]? stored, byte[]? save, int completed)
    {
        if (ArmadaContent.Read(stored, w, h) is not { } sea)
            return false;
        (width, height) = ((short)w, (short)h);
        Chart = new(sea);
        Difficulty = PuzzleDifficulty.NotSpecified;
        TakeCompletion(completed);
        RestoreProgress(save);
        return true;
    }

    protected override void Clear() => Chart.Clear();

    protected override void PrepareDifficulty()
    {
        // Medium reveals no cells, only whether each line has all its boats.
        if (Difficulty == PuzzleDifficulty.Easy)
            PrepareReveal(RevealShore);
        else
            DifficultyRevealAvailable = Difficulty == PuzzleDifficulty.Medium;
    }

    public override byte[] GetSave() => Chart.Write();

    protected override bool TryRestore(byte[] save) => Chart.TryRead(save);

    public override bool IsBlank() => !Enumerable.Range(0, Sea.Count).Any(cell => Chart[cell] != aCellState.Blank && !Chart.IsLocked(cell));

    public override void ForceCompleted()
    {
        for (var cell = 0; cell < Sea.Count; cell++)
            Chart.Mark(cell, Sea.IsBoat(cell));
        Completed = true;
        Blank = false;
        needsSaving = true;
    }

    protected override void ClearLastMove()
    {
        for (var cell = Sea.Count - 1; cell >= 0; cell--)
            if (Chart.Mark(cell, null))
                return;
    }

    public override void GetProgressForAnalytics(out float filledPercentage, out float errorPercentage)
    {
        int open = 0;
        int filled = 0;
        int wrong = 0;
        for (var cell = 0; cell < Sea.Count; cell++)
        {
            if (Sea.IsGiven(cell))
                continue;
            open++;
            if (Chart[cell] != aCellState.Blank)
                filled++;
            if (Chart.IsWrong(cell))
                wrong++;
        }
        filledPercentage = open == 0 ? 0 : filled * 100f / open;
        errorPercentage = open == 0 ? 0 : wrong * 100f / open;
    }

    /// <summary>Marks a cell as boat, as water or, with null, as blank. False if nothing changes.</summary>
    public bool SetPlayerCell(int cell, bool? boat)
    {
        if (!Chart.Mark(cell, boat))
            return false;
        ComputeBlank();
        needsSaving = true;
        return true;
    }

    /// <summary>Whether every cell is marked correctly. Only the stored solution counts, as it is unique.</summary>
    public override bool IsCompleted()
    {
        for (var cell = 0; cell < Sea.Count; cell++)
            if (Chart[cell] == aCellState.Blank || Chart.IsWrong(cell))
                return false;
        return true;
    }

    private void RevealShore()
    {
        for (var cell = 0; cell < Sea.Count; cell++)
            if (cell % width == 0 || cell % width == width - 1 || cell / width == 0 || cell / width == height - 1)
                Chart.Reveal(cell);
    }
}
