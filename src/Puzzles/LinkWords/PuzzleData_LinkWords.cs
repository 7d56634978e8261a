using System.Text;
using Gridwise.Rules.LinkWords;
using Gridwise.Rules.Words;

namespace Gridwise.Puzzles.LinkWords;

/// <summary>A puzzle of linked words. Some letters are given, and the player places the others. Cells are numbered row by row.
/// A lower-case letter is permanent, and a capital is the player's.</summary>
public sealed class PuzzleData_LinkWords : PuzzleData
{
    /// <summary>A cell without a letter.</summary>
    public const char Open = ' ';

    private string solution = "";
    private char[] player = [];
    private WordRun[][] through = [];

    public string Title { get; private set; } = "";

    /// <summary>The letters that the player has to place, in the order of their keys.</summary>
    public string InitialLetters { get; private set; } = "";

    /// <summary>All words, horizontal ones first.</summary>
    public IReadOnlyList<WordRun> Words { get; private set; } = [];

    private IEnumerable<int> ToFind => Enumerable.Range(0, player.Length).Where(cell => char.IsAsciiLetterUpper(solution[cell]));

    /// <summary>Loads the puzzle from its content row and the player's save. False if the content is invalid.</summary>
    public bool Create(string? title, int w, int h, string? gridString, byte[]? savedata, int completed)
    {
        if (LinkWordsContent.Read(gridString, w, h) is not { } stored)
            return false;
        (width, height, Title) = ((short)w, (short)h, title ?? "");
        (solution, InitialLetters) = stored;
        Words = WordRun.Find(w, h, IsSquare);
        through = [.. Enumerable.Range(0, solution.Length).Select(cell => Words.Where(word => word.Cells.Contains(cell)).ToArray())];
        Lay();
        TakeCompletion(completed);
        RestoreProgress(savedata);
        return true;
    }

    public bool IsSquare(int cell) => solution[cell] != LinkWordsContent.NoSquare;

    /// <summary>The letter in a cell, or <see cref="Open"/>; 0 if there is no cell.</summary>
    public char GetCell(int cell) => player[cell];

    public bool IsBlank(int cell) => player[cell] == Open;

    /// <summary>Whether a letter was given or revealed, so that the player can't change it.</summary>
    public bool IsLocked(int cell) => char.IsAsciiLetterLower(player[cell]);

    public bool IsPrinted(int cell) => char.IsAsciiLetterLower(solution[cell]);

    public char GetSolution(int cell) => char.ToUpperInvariant(solution[cell]);

    /// <summary>The word through a cell in one direction, or null.</summary>
    public WordRun? WordAt(int cell, bool across) => through[cell].FirstOrDefault(word => word.Across == across);

    public bool IsWordCorrect(WordRun word) => word.Cells.All(cell => !IsBlank(cell) && !IsWrong(cell));

    /// <summary>Whether a cell is in a word that is right, and so is finished.</summary>
    public bool IsInCorrectWord(int cell) => through[cell].Any(IsWordCorrect);

    public bool IsWrong(int cell) => char.IsAsciiLetterUpper(player[cell]) && player[cell] != solution[cell];

    public bool AnythingEntered() => player.Any(char.IsAsciiLetterUpper);

    /// <summary>The number of wrong cells on a full board; -1 if any cell is open.</summary>
    public int IsCompleteWithErrors() => player.Contains(Open) ? -1 : ToFind.Count(IsWrong);

    /// <summary>The letters that the player has placed.</summary>
    public IEnumerable<char> GetEnteredLetters() => ToFind.Where(cell => !IsBlank(cell)).Select(cell => char.ToUpperInvariant(player[cell]));

    /// <summary>Puts a letter into a cell, or removes it with <see cref="Open"/>.</summary>
    public void SetPlayer(int cell, char letter)
    {
        AddUndo(false);
        Put(cell, letter);
    }

    /// <summary>Reveals a cell's letter permanently.</summary>
    public void Reveal(int cell) => Put(cell, char.ToLowerInvariant(solution[cell]));

    public override bool SetDifficultyLevel(PuzzleDifficulty difficulty)
    {
        Lay();
        return base.SetDifficultyLevel(difficulty);
    }

    /// <summary>Removes the player's letters, but not those that were revealed.</summary>
    protected override void Clear()
    {
        foreach (var cell in ToFind)
            if (!IsLocked(cell))
                player[cell] = Open;
    }

    protected override void PrepareDifficulty()
    {
        if (Difficulty is PuzzleDifficulty.Easy or PuzzleDifficulty.Medium)
            PrepareReveal(() =>
            {
                foreach (var cell in ToFind)
                    if (LinkWordsReveal.IsGiven(Difficulty, cell, through[cell]))
                        player[cell] = char.ToLowerInvariant(solution[cell]);
            });
    }

    /// <summary>Returns null if a letter would be used more often than it exists.</summary>
    protected override byte[]? WithHelp(byte[] step, byte[] before, byte[] now)
    {
        var held = base.WithHelp(step, before, now)!;
        var needed = SaveOrder.CountBy(GetSolution).ToDictionary();
        return held.Select(static letter => char.ToUpperInvariant((char)letter))
            .Where(char.IsAsciiLetter)
            .CountBy(static letter => letter)
            .All(letter => letter.Value <= needed.GetValueOrDefault(letter.Key))
            ? held
            : null;
    }

    public override void ForceCompleted()
    {
        foreach (var cell in ToFind)
            player[cell] = solution[cell];
        Completed = true;
        Blank = false;
        needsSaving = true;
    }

    public override bool IsCompleted() => IsCompleteWithErrors() == 0;

    protected override void ClearLastMove() => player[ToFind.Last()] = Open;

    public override void GetProgressForAnalytics(out float filledPercentage, out float errorPercentage)
    {
        var total = ToFind.Count();
        filledPercentage = ToFind.Count(cell => !IsBlank(cell)) * 100f / total;
        errorPercentage = ToFind.Count(IsWrong) * 100f / total;
    }

    // Saving: the letter of each cell, from the last to the first

    private IEnumerable<int> SaveOrder => Enumerable.Range(0, solution.Length).Where(IsSquare).Reverse();

    public override byte[] GetSave() => Encoding.ASCII.GetBytes([.. SaveOrder.Select(GetCell)]);

    protected override bool TryRestore(byte[] save)
    {
        if (save.Length < SaveOrder.Count())
            return false;
        foreach (var (place, cell) in SaveOrder.Index())
        {
            var letter = (char)save[place];
            // Given letters always stay, and revealed letters are always right.
            if (IsPrinted(cell))
                continue;
            player[cell] =
                char.IsAsciiLetterLower(letter) ? char.ToLowerInvariant(solution[cell])
                : char.IsAsciiLetterUpper(letter) ? letter
                : Open;
        }
        return true;
    }

    public override bool IsBlank() => !AnythingEntered();

    /// <summary>Resets the grid to its given letters.</summary>
    private void Lay() =>
        player = [
            .. Enumerable
                .Range(0, solution.Length)
                .Select(cell =>
                    !IsSquare(cell) ? '\0'
                    : IsPrinted(cell) ? solution[cell]
                    : Open
                ),
        ];

    private void Put(int cell, char letter)
    {
        player[cell] = letter;
        ComputeBlank();
        needsSaving = true;
        Completed = IsCompleteWithErrors() == 0;
    }
}
