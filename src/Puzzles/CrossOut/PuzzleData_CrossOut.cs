using Gridwise.Rules.CrossOut;
using Gridwise.Rules.Words;

namespace Gridwise.Puzzles.CrossOut;

/// <summary>A puzzle of cross out: crossing words with two letters in each cell, and the player's selection. Cells are numbered row by row.</summary>
public sealed class PuzzleData_CrossOut : PuzzleData
{
    /// <summary>The saved value of a locked cell, whichever letter is selected.</summary>
    private const int SavedLocked = 3;

    /// <summary>The cells; null where there is none.</summary>
    public Cell?[] Grid { get; private set; } = [];

    public IReadOnlyList<WordRun> Words { get; private set; } = [];

    /// <summary>A cell with two letters, one of which is right.</summary>
    public sealed class Cell(string letters)
    {
        public enum uState
        {
            Not_Selected = 0,
            A_Selected = 1,
            B_Selected = 2,
        }

        public char cA { get; } = char.ToUpperInvariant(letters[0]);

        public char cB { get; } = char.ToUpperInvariant(letters[1]);

        public bool solutionIsA { get; } = char.IsUpper(letters[0]);

        /// <summary>Whether the cell was revealed, so that the player can't change it.</summary>
        public bool Locked { get; set; }

        /// <summary>The letter that the player has selected.</summary>
        public uState UserSelection { get; set; }

        public char Solution => solutionIsA ? cA : cB;

        /// <summary>The letter that the player has selected; 0 if there is none.</summary>
        public char Kept =>
            UserSelection switch
            {
                uState.A_Selected => cA,
                uState.B_Selected => cB,
                _ => '\0',
            };

        public bool IsCorrect => UserSelection == (solutionIsA ? uState.A_Selected : uState.B_Selected);

        public bool IsWrong => UserSelection != uState.Not_Selected && !IsCorrect;

        public void Clear() => (UserSelection, Locked) = (uState.Not_Selected, false);

        /// <summary>Reveals the right letter.</summary>
        public void ForceComplete() => (UserSelection, Locked) = (solutionIsA ? uState.A_Selected : uState.B_Selected, true);
    }

    private IEnumerable<Cell> Letters => Grid.OfType<Cell>();

    /// <summary>Loads the puzzle from its content row and the player's save. False if the content is invalid.</summary>
    public bool Create(int w, int h, byte[]? p, byte[]? save, int completed)
    {
        if (CrossOutContent.Read(p, w, h) is not { } stored)
            return false;
        (width, height) = ((short)w, (short)h);
        Grid = [.. stored.Select(static letters => letters.Length == 0 ? null : new Cell(letters))];
        Words = WordRun.Find(w, h, cell => Grid[cell] is not null);
        TakeCompletion(completed);
        RestoreProgress(save);
        return true;
    }

    /// <summary>Selects a letter of a cell, or none.</summary>
    public void Keep(int cell, Cell.uState letter)
    {
        AddUndo(false);
        Grid[cell]!.UserSelection = letter;
        Changed();
    }

    public void Reveal(int cell)
    {
        Grid[cell]!.ForceComplete();
        Changed();
    }

    /// <summary>Counts the cells with a letter, without one, and with the wrong one.</summary>
    public void CellCompletionStats(out int selected, out int remaining, out int wrong)
    {
        remaining = Letters.Count(static cell => cell.UserSelection == Cell.uState.Not_Selected);
        selected = Letters.Count() - remaining;
        wrong = Letters.Count(static cell => cell.IsWrong);
    }

    protected override void Clear()
    {
        foreach (var cell in Letters)
            cell.Clear();
    }

    protected override void PrepareDifficulty()
    {
        if (Difficulty is PuzzleDifficulty.Easy or PuzzleDifficulty.Medium)
            PrepareReveal(() =>
            {
                foreach (var word in Words)
                {
                    if (Difficulty == PuzzleDifficulty.Easy)
                        Grid[word.Start]!.ForceComplete();
                    Grid[word.Cells[^1]]!.ForceComplete();
                }
            });
    }

    // Saving: two bits per cell, four cells per byte

    public override byte[] GetSave()
    {
        var save = new byte[SaveLength];
        for (var place = 0; place < Grid.Length; place++)
            if (Grid[place] is { } cell)
                save[place / 4] |= (byte)((cell.Locked ? SavedLocked : (int)cell.UserSelection) << 6 - place % 4 * 2);
        return save;
    }

    protected override bool TryRestore(byte[] save)
    {
        if (save.Length != SaveLength)
            return false;
        for (var place = 0; place < Grid.Length; place++)
        {
            if (Grid[place] is not { } cell)
                continue;
            var saved = save[place / 4] >> 6 - place % 4 * 2 & 3;
            if (saved == SavedLocked)
                cell.ForceComplete();
            else
                cell.UserSelection = (Cell.uState)saved;
        }
        return true;
    }

    public override bool IsBlank() => Letters.All(static cell => cell.UserSelection == Cell.uState.Not_Selected);

    public override void ForceCompleted()
    {
        foreach (var cell in Letters)
            cell.ForceComplete();
        Completed = true;
        Blank = false;
        needsSaving = true;
    }

    public override bool IsCompleted() => Letters.All(static cell => cell.IsCorrect);

    protected override void ClearLastMove() => Letters.Last().Clear();

    public override void GetProgressForAnalytics(out float filledPercentage, out float errorPercentage)
    {
        CellCompletionStats(out var selected, out var remaining, out var wrong);
        filledPercentage = selected * 100f / (selected + remaining);
        errorPercentage = wrong * 100f / (selected + remaining);
    }

    protected override int CellBits => 2;

    private int SaveLength => (Grid.Length + 3) / 4;

    private void Changed()
    {
        ComputeBlank();
        needsSaving = true;
        if (Letters.All(static cell => cell.IsCorrect))
            ForceCompleted();
    }
}
