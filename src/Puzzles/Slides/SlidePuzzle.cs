using Gridwise.Rules.Slides;

namespace Gridwise.Puzzles.Slides;

/// <summary>The base class of puzzles in which letters are slid into a grid. It stores which letter is in each cell.</summary>
public abstract class SlidePuzzle : PuzzleData
{
    public const int Nothing = -1;

    private int[] player = [];
    private bool[] locked = [];

    public SlideGrid Grid { get; private set; } = SlideGrid.Empty;

    /// <summary>The number of letters that the difficulty reveals.</summary>
    protected int FixedAtStart => Cells.Count(IsGivenAway);

    protected IEnumerable<int> Cells => Enumerable.Range(0, player.Length).Where(Grid.IsLetter);

    /// <summary>Whether the chosen difficulty reveals a cell's letter.</summary>
    protected abstract bool IsGivenAway(int cell);

    /// <summary>Whether the player has placed any letters.</summary>
    public bool IsAnyPlaced() => Cells.Any(cell => player[cell] >= 0 && !locked[cell]);

    public override bool IsBlank() => !IsAnyPlaced();

    /// <summary>The index of the letter in a cell.</summary>
    public int GetPlayerData(int cell) => player[cell];

    /// <summary>Whether the letter in a cell was revealed, so that the player can't move it.</summary>
    public bool IsFixed(int cell) => locked[cell];

    /// <summary>The cell with a letter; <see cref="Nothing"/> if it is still outside the grid.</summary>
    public int CellOf(int letter) => Array.IndexOf(player, letter);

    /// <summary>The first suitable letter outside the grid that can move to a cell; <see cref="Nothing"/> if there is none.</summary>
    public int FindWaiting(int cell, Predicate<WaitingLetter> suits)
    {
        for (var letter = 0; letter < Grid.Letters.Count; letter++)
            if (Grid.Leads(letter, cell) && suits(Grid.Letters[letter]) && CellOf(letter) < 0)
                return letter;
        return Nothing;
    }

    /// <summary>A letter outside the grid that is the solution of a cell.</summary>
    public int FindSolution(int cell) => FindWaiting(cell, letter => letter == Grid.NeededAt(cell));

    /// <summary>Moves a letter to a cell, wherever it is. <see cref="Nothing"/> returns the cell's letter to its place outside.</summary>
    public void SetPlayerCell(int cell, int letter, bool isLocked = false)
    {
        AddUndo(false);
        if (letter >= 0 && CellOf(letter) is >= 0 and var left)
            player[left] = Nothing;
        Put(cell, letter, isLocked);
        needsSaving = true;
        puzzleCompleted = 0;
        ComputeBlank();
        if (Cells.All(IsRight))
            Completed = true;
    }

    /// <summary>Whether a cell has a wrong letter, or the right one from the wrong line.</summary>
    public bool IsWrong(int cell) => player[cell] >= 0 && Grid.Letters[player[cell]] != Grid.NeededAt(cell);

    /// <summary>Whether a cell has the right letter, whichever line it comes from.</summary>
    public bool IsRight(int cell) => player[cell] >= 0 && Grid.Letters[player[cell]].Capital == char.ToUpperInvariant(Grid.Solution[cell]);

    public bool IsFull() => Cells.All(cell => player[cell] >= 0);

    protected override void PrepareDifficulty()
    {
        if (FixedAtStart > 0)
            PrepareReveal(() =>
            {
                foreach (var cell in Cells.Where(IsGivenAway))
                    Put(cell, FindSolution(cell), true);
            });
    }

    /// <summary>Returns null if a letter would be in two cells.</summary>
    protected override byte[]? WithHelp(byte[] step, byte[] before, byte[] now) => ChangeStep(base.WithHelp(step, before, now)!, now);

    public override void ForceCompleted()
    {
        Clear();
        foreach (var cell in Cells)
            Put(cell, FindSolution(cell), false);
        Completed = true;
        Blank = false;
        needsSaving = true;
    }

    public override bool IsCompleted() => Cells.All(IsRight);

    protected override void ClearLastMove() => player[Cells.Last()] = Nothing;

    public override void GetProgressForAnalytics(out float filledPercentage, out float errorPercentage)
    {
        var total = Cells.Count();
        filledPercentage = Cells.Count(cell => player[cell] >= 0) * 100f / total;
        errorPercentage = Cells.Count(cell => player[cell] >= 0 && !IsRight(cell)) * 100f / total;
    }

    protected bool Create(SlideGrid grid, byte[]? save, int completed)
    {
        (Grid, width, height) = (grid, (short)grid.Width, (short)grid.Height);
        (player, locked) = (new int[grid.Solution.Length], new bool[grid.Solution.Length]);
        Clear();
        TakeCompletion(completed);
        RestoreProgress(save);
        return true;
    }

    /// <summary>Puts a saved letter into a cell. False if it can't be there.</summary>
    protected bool TryPut(int cell, int letter, bool isLocked)
    {
        if (letter < 0 || letter >= Grid.Letters.Count || !Grid.Leads(letter, cell) || CellOf(letter) >= 0)
            return false;
        Put(cell, letter, isLocked);
        return true;
    }

    private void Put(int cell, int letter, bool isLocked) => (player[cell], locked[cell]) = (letter, isLocked && letter >= 0);

    protected override void Clear()
    {
        Array.Fill(player, Nothing);
        Array.Clear(locked);
    }
}
