using Gridwise.Rules.Slides;

namespace Gridwise.Puzzles.Slides;

/// <summary>A grid and the letters that wait outside of it: which of them lies in which square.</summary>
public abstract class SlidePuzzle : PuzzleData
{
    public const int Nothing = -1;

    private int[] player = [];
    private bool[] locked = [];

    public SlideGrid Grid { get; private set; } = SlideGrid.Empty;

    /// <summary>How many letters the difficulty gives away.</summary>
    protected int FixedAtStart => Cells.Count(IsGivenAway);

    protected IEnumerable<int> Cells => Enumerable.Range(0, player.Length).Where(Grid.IsLetter);

    /// <summary>Whether the chosen difficulty gives a square's letter away.</summary>
    protected abstract bool IsGivenAway(int cell);

    /// <summary>Whether the player has put any letter into the grid by hand.</summary>
    public bool IsAnyPlaced() => Cells.Any(cell => player[cell] >= 0 && !locked[cell]);

    public override bool IsBlank() => !IsAnyPlaced();

    /// <summary>The number of the letter in a square.</summary>
    public int GetPlayerData(int cell) => player[cell];

    /// <summary>The letter in a square was given to the player, who can't move it.</summary>
    public bool IsFixed(int cell) => locked[cell];

    /// <summary>The square that a letter lies in, or <see cref="Nothing"/> while it waits.</summary>
    public int CellOf(int letter) => Array.IndexOf(player, letter);

    /// <summary>The first waiting letter that suits and can be slid into a square; <see cref="Nothing"/> when there is none.</summary>
    public int FindWaiting(int cell, Predicate<WaitingLetter> suits)
    {
        for (var letter = 0; letter < Grid.Letters.Count; letter++)
            if (Grid.Leads(letter, cell) && suits(Grid.Letters[letter]) && CellOf(letter) < 0) return letter;
        return Nothing;
    }

    /// <summary>A waiting letter that solves a square.</summary>
    public int FindSolution(int cell) => FindWaiting(cell, letter => letter == Grid.NeededAt(cell));

    /// <summary>Slides a letter into a square, from wherever it is; <see cref="Nothing"/> sends the one that lies there back.</summary>
    public void SetPlayerCell(int cell, int letter, bool isLocked = false)
    {
        AddUndo(false);
        if (letter >= 0 && CellOf(letter) is >= 0 and var left) player[left] = Nothing;
        Put(cell, letter, isLocked);
        needsSaving = true;
        puzzleCompleted = 0;
        ComputeBlank();
        if (Cells.All(IsRight)) Completed = true;
    }

    /// <summary>Another letter belongs there, or the right one from another line.</summary>
    public bool IsWrong(int cell) => player[cell] >= 0 && Grid.Letters[player[cell]] != Grid.NeededAt(cell);

    /// <summary>The right letter lies there, wherever it came from.</summary>
    public bool IsRight(int cell) => player[cell] >= 0 && Grid.Letters[player[cell]].Capital == char.ToUpperInvariant(Grid.Solution[cell]);

    public bool IsFull() => Cells.All(cell => player[cell] >= 0);

    protected override void PrepareDifficulty()
    {
        if (FixedAtStart > 0) PrepareReveal(() =>
        {
            foreach (var cell in Cells.Where(IsGivenAway)) Put(cell, FindSolution(cell), true);
        });
    }

    /// <summary>No letter lies in two squares.</summary>
    protected override byte[]? WithHelp(byte[] step, byte[] before, byte[] now)
    {
        var (held, letters, given) = (WithChanged(step, before, now), player.ToArray(), locked.ToArray());
        Clear();
        var hasRoom = TryRestore(held);
        (player, locked) = (letters, given);
        return hasRoom ? held : null;
    }

    public override void ForceCompleted()
    {
        Clear();
        foreach (var cell in Cells) Put(cell, FindSolution(cell), false);
        Completed = true;
        Blank = false;
        needsSaving = true;
    }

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

    /// <summary>Puts a saved letter into a square; false when it can't have got there.</summary>
    protected bool TryPut(int cell, int letter, bool isLocked)
    {
        if (letter < 0 || letter >= Grid.Letters.Count || !Grid.Leads(letter, cell) || CellOf(letter) >= 0) return false;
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
