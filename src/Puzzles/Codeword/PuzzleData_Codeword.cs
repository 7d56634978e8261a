using Gridwise.Rules.Codeword;

namespace Gridwise.Puzzles.Codeword;

/// <summary>A codeword: a number in each cell, and the letters that the player has found for them. A number's index is one less than itself.</summary>
public sealed class PuzzleData_Codeword : PuzzleData
{
    /// <summary>Marks of a number whose letter the player can't change: it was revealed, or is printed.</summary>
    public const byte Revealed = 0x40, Given = 0x80;

    private const byte CodeBits = 0x3F;

    private byte[] grid = [];
    private byte[] letterOrder = [];
    private byte[] playerOrder = [];

    /// <summary>How many numbers there are.</summary>
    public int AmountLetters { get; private set; }

    /// <summary>Fills the model from its content row and the player's save; false when the content makes no sense.</summary>
    public bool Create(int w, int h, byte[]? g, byte[]? solution, byte[]? savedata, int completed)
    {
        if (!CodewordContent.MakesSense(g, solution, w, h)) return false;
        (width, height, grid, letterOrder) = ((short)w, (short)h, [.. g!], [.. solution!]);
        AmountLetters = grid.Where(static number => number != CodewordContent.Block).Max();
        Clear();
        TakeCompletion(completed);
        RestoreProgress(savedata);
        return true;
    }

    /// <summary>The number of a cell; 0 for a block.</summary>
    public int GetCellNumber(int cell) => grid[cell] == CodewordContent.Block ? 0 : grid[cell];

    /// <summary>The letter that a number has now, from 'A'; 0 for none.</summary>
    public char LetterOf(int index) => Code(playerOrder[index]) is > 0 and var code ? (char)('A' + code - 1) : '\0';

    public char GetActualLetter(int index) => (char)('A' + CodewordContent.Letter(letterOrder[index]));

    public bool IsGiven(int index) => (playerOrder[index] & Given) != 0;

    /// <summary>Its letter is known for sure: the player can't choose it any more.</summary>
    public bool IsSettled(int index) => IsSure(playerOrder[index]);

    public bool IsSolved(int index) => playerOrder[index] != 0;

    /// <summary>Whether each number has a letter.</summary>
    public bool IsFull() => Indices.All(IsSolved);

    /// <summary>The number that has a letter now; 0 for none.</summary>
    public int IsAssigned(char letter) => Array.FindIndex(playerOrder, stored => Code(stored) == letter - 'A' + 1) + 1;

    /// <summary>A number that stands for a vowel nobody has placed yet; 0 for none.</summary>
    public int GetVowel() => Indices.LastOrDefault(index => !IsSolved(index) && "AEIOU".Contains(GetActualLetter(index)) && IsAssigned(GetActualLetter(index)) == 0, -1) + 1;

    /// <summary>Whether the player has any letters, also those that were revealed.</summary>
    public bool IsAnyAssigned() => Indices.Any(index => playerOrder[index] != 0 && !IsGiven(index));

    /// <summary>Whether the player has entered anything that could be wrong.</summary>
    public bool IsAnyWritten() => Indices.Any(index => playerOrder[index] != 0 && !IsSettled(index));

    public bool IsWrong(int index) => playerOrder[index] != 0 && !IsSettled(index) && Code(playerOrder[index]) != Solution(index);

    /// <summary>Whether a letter is in the puzzle at all.</summary>
    public bool IsLetterUsed(char letter) => Indices.Any(index => GetActualLetter(index) == letter);

    /// <summary>Gives a number a letter, or takes it away with 0.</summary>
    public void SetPlayer(int index, char letter)
    {
        AddUndo(false);
        playerOrder[index] = (byte)(letter == 0 ? 0 : letter - 'A' + 1);
        Changed();
    }

    /// <summary>Gives a letter away, for good.</summary>
    public void Solve(int index)
    {
        playerOrder[index] = (byte)(Solution(index) | Revealed);
        Changed();
    }

    protected override void PrepareDifficulty()
    {
        var few = width <= 5;
        if (Difficulty == PuzzleDifficulty.Medium) PrepareReveal(() => revealCells(few ? 2 : 5));
        else if (Difficulty == PuzzleDifficulty.Easy) PrepareReveal(() => revealCells(few ? 4 : 10));
    }

    public override byte[] GetSave() => [.. playerOrder];

    protected override bool TryRestore(byte[] save)
    {
        if (save.Length != playerOrder.Length || save.Any(static stored => Code(stored) > CodewordContent.Letters)) return false;
        playerOrder = [.. save.Select(Normal)];
        return true;
    }

    public override bool IsBlank() => !IsAnyAssigned();

    /// <summary>No two numbers have the same letter.</summary>
    protected override byte[]? WithHelp(byte[] step, byte[] before, byte[] now)
    {
        var held = WithChanged(step, before, now);
        return held.Select(Code).Where(static code => code > 0).CountBy(static code => code).All(static letter => letter.Value == 1) ? held : null;
    }

    public override void ForceCompleted()
    {
        foreach (var index in Indices)
            if (!IsGiven(index)) playerOrder[index] = (byte)Solution(index);
        Completed = true;
        Blank = false;
        needsSaving = true;
    }

    protected override void ClearLastMove() => playerOrder[Indices.Last(index => !IsGiven(index))] = 0;

    public override void GetProgressForAnalytics(out float filledPercentage, out float errorPercentage)
    {
        var open = Indices.Where(index => !IsGiven(index)).ToArray();
        filledPercentage = open.Length == 0 ? 0 : open.Count(IsSolved) * 100f / open.Length;
        errorPercentage = open.Length == 0 ? 0 : open.Count(IsWrong) * 100f / open.Length;
    }

    /// <summary>The indices of all numbers in the grid.</summary>
    private IEnumerable<int> Indices => Enumerable.Range(0, AmountLetters);

    private static int Code(byte stored) => stored & CodeBits;

    private static bool IsSure(byte stored) => (stored & (Given | Revealed)) != 0;

    private int Solution(int index) => CodewordContent.Letter(letterOrder[index]) + 1;

    protected override void Clear() => playerOrder = [.. letterOrder.Select((stored, index) => CodewordContent.IsGiven(stored) && index < AmountLetters ? (byte)(Given | Solution(index)) : (byte)0)];

    /// <summary>What the puzzle prints can't be lost, nor added to, and no letter that was given away is wrong.</summary>
    private byte Normal(byte stored, int index) =>
        index >= AmountLetters ? (byte)0 : CodewordContent.IsGiven(letterOrder[index]) ? (byte)(Given | Solution(index)) : IsSure(stored) ? (byte)(Solution(index) | Revealed) : stored;

    private void Changed()
    {
        ComputeBlank();
        needsSaving = true;
        puzzleCompleted = 0;
        if (Indices.All(index => Code(playerOrder[index]) == Solution(index))) Completed = true;
    }

    /// <summary>Gives letters away, the same for a puzzle each time, and never the A.</summary>
    private void revealCells(int amount)
    {
        var random = new SeededRandom(ID);
        var open = Indices.Where(index => !IsGiven(index) && GetActualLetter(index) != 'A').ToList();
        for (; amount > 0 && open.Count > 0; amount--)
        {
            var place = random.Next(open.Count);
            playerOrder[open[place]] = (byte)(Solution(open[place]) | Revealed);
            open.RemoveAt(place);
        }
    }
}
