using Gridwise.Rules.Codeword;

namespace Gridwise.Puzzles.Codeword;

/// <summary>A codeword: the number of each cell, and the letters that the player has assigned. The index of a number is the number minus 1.</summary>
public sealed class PuzzleData_Codeword : PuzzleData
{
    /// <summary>Marks a number whose letter was revealed or given, so that the player can't change it.</summary>
    public const byte Revealed = 0x40;
    public const byte Given = 0x80;

    private const byte CodeBits = 0x3F;

    /// <summary>No difficulty reveals so many letters that fewer than these are left to find.</summary>
    private const int FewestOpen = 4;

    private byte[] grid = [];
    private byte[] letterOrder = [];
    private byte[] playerOrder = [];

    /// <summary>The indices of all numbers in the grid.</summary>
    private int[] indices = [];

    /// <summary>How many different numbers there are.</summary>
    public int AmountLetters => indices.Length;

    /// <summary>Loads the puzzle from its content row and the player's save. False if the content is invalid.</summary>
    public bool Create(int w, int h, byte[]? g, byte[]? solution, byte[]? savedata, int completed)
    {
        if (!CodewordContent.MakesSense(g, solution, w, h))
            return false;
        width = (short)w;
        height = (short)h;
        grid = [.. g!];
        letterOrder = [.. solution!];
        indices = [.. grid.Where(static number => number != CodewordContent.Block).Distinct().Order().Select(static number => number - 1)];
        Clear();
        TakeCompletion(completed);
        RestoreProgress(savedata);
        return true;
    }

    /// <summary>The number of a cell; 0 for a block.</summary>
    public int GetCellNumber(int cell) => grid[cell] == CodewordContent.Block ? 0 : grid[cell];

    /// <summary>The letter that is assigned to a number; 0 for none.</summary>
    public char LetterOf(int index) => Code(playerOrder[index]) is > 0 and var code ? (char)('A' + code - 1) : '\0';

    public char GetActualLetter(int index) => (char)('A' + CodewordContent.Letter(letterOrder[index]));

    public bool IsGiven(int index) => (playerOrder[index] & Given) != 0;

    /// <summary>Whether a number's letter is certain, so that the player can't change it.</summary>
    public bool IsSettled(int index) => IsSure(playerOrder[index]);

    public bool IsSolved(int index) => playerOrder[index] != 0;

    /// <summary>Whether each number has a letter.</summary>
    public bool IsFull() => indices.All(IsSolved);

    /// <summary>The number that a letter is assigned to; 0 for none.</summary>
    public int IsAssigned(char letter) => Array.FindIndex(playerOrder, stored => Code(stored) == letter - 'A' + 1) + 1;

    /// <summary>A number whose letter is a vowel that hasn't been assigned yet; 0 for none.</summary>
    public int GetVowel() =>
        indices.LastOrDefault(index => !IsSolved(index) && "AEIOU".Contains(GetActualLetter(index)) && IsAssigned(GetActualLetter(index)) == 0, -1) + 1;

    /// <summary>Whether any letters have been assigned or revealed.</summary>
    public bool IsAnyAssigned() => indices.Any(index => playerOrder[index] != 0 && !IsGiven(index));

    /// <summary>Whether the player has assigned any letters that could be wrong.</summary>
    public bool IsAnyWritten() => indices.Any(index => playerOrder[index] != 0 && !IsSettled(index));

    public bool IsWrong(int index) => playerOrder[index] != 0 && !IsSettled(index) && Code(playerOrder[index]) != Solution(index);

    /// <summary>Whether a letter occurs in the puzzle.</summary>
    public bool IsLetterUsed(char letter) => indices.Any(index => GetActualLetter(index) == letter);

    /// <summary>Assigns a letter to a number, or removes it if it is 0.</summary>
    public void SetPlayer(int index, char letter)
    {
        AddUndo(false);
        playerOrder[index] = (byte)(letter == 0 ? 0 : letter - 'A' + 1);
        Changed();
    }

    /// <summary>Reveals a number's letter permanently.</summary>
    public void Solve(int index)
    {
        playerOrder[index] = (byte)(Solution(index) | Revealed);
        Changed();
    }

    protected override void PrepareDifficulty()
    {
        var few = width <= 5;
        if (Difficulty == PuzzleDifficulty.Medium)
            PrepareReveal(() => revealCells(few ? 2 : 5));
        else if (Difficulty == PuzzleDifficulty.Easy)
            PrepareReveal(() => revealCells(few ? 4 : 10));
    }

    public override byte[] GetSave() => [.. playerOrder];

    protected override bool TryRestore(byte[] save)
    {
        if (save.Length != playerOrder.Length || save.Any(static stored => Code(stored) > CodewordContent.Letters))
            return false;
        playerOrder = [.. save.Select(Normal)];
        return true;
    }

    public override bool IsBlank() => !IsAnyAssigned();

    /// <summary>Returns null if two numbers would have the same letter.</summary>
    protected override byte[]? WithHelp(byte[] step, byte[] before, byte[] now)
    {
        var held = base.WithHelp(step, before, now)!;
        return held.Select(Code).Where(static code => code > 0).CountBy(static code => code).All(static letter => letter.Value == 1) ? held : null;
    }

    public override void ForceCompleted()
    {
        foreach (var index in indices)
            if (!IsGiven(index))
                playerOrder[index] = (byte)Solution(index);
        Completed = true;
        Blank = false;
        needsSaving = true;
    }

    public override bool IsCompleted() => indices.All(index => Code(playerOrder[index]) == Solution(index));

    protected override void ClearLastMove() => playerOrder[indices.Last(index => !IsGiven(index))] = 0;

    public override void GetProgressForAnalytics(out float filledPercentage, out float errorPercentage)
    {
        var open = indices.Where(index => !IsGiven(index)).ToArray();
        filledPercentage = open.Length == 0 ? 0 : open.Count(IsSolved) * 100f / open.Length;
        errorPercentage = open.Length == 0 ? 0 : open.Count(IsWrong) * 100f / open.Length;
    }

    private static int Code(byte stored) => stored & CodeBits;

    private static bool IsSure(byte stored) => (stored & (Given | Revealed)) != 0;

    private int Solution(int index) => CodewordContent.Letter(letterOrder[index]) + 1;

    protected override void Clear() =>
        playerOrder = [
            .. letterOrder.Select((stored, index) => CodewordContent.IsGiven(stored) && indices.Contains(index) ? (byte)(Given | Solution(index)) : (byte)0),
        ];

    /// <summary>Corrects a saved value: given letters always stay, and revealed letters are always right.</summary>
    private byte Normal(byte stored, int index) =>
        !indices.Contains(index) ? (byte)0
        : CodewordContent.IsGiven(letterOrder[index]) ? (byte)(Given | Solution(index))
        : IsSure(stored) ? (byte)(Solution(index) | Revealed)
        : stored;

    private void Changed()
    {
        ComputeBlank();
        needsSaving = true;
        puzzleCompleted = 0;
        if (indices.All(index => Code(playerOrder[index]) == Solution(index)))
            Completed = true;
    }

    /// <summary>Reveals some letters, but never the A, and leaves enough to solve. They are always the same for a puzzle.</summary>
    private void revealCells(int amount)
    {
        var random = new SeededRandom(ID);
        var open = indices.Where(index => !IsGiven(index) && GetActualLetter(index) != 'A').ToList();
        for (amount = Math.Min(amount, indices.Count(index => !IsSolved(index)) - FewestOpen); amount > 0 && open.Count > 0; amount--)
        {
            var place = random.Next(open.Count);
            playerOrder[open[place]] = (byte)(Solution(open[place]) | Revealed);
            open.RemoveAt(place);
        }
    }
}
