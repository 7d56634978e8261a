using Gridwise.Games.Letters;
using Gridwise.Rules.Crossword;
using Gridwise.Rules.Words;

namespace Gridwise.Games.Crossword;

/// <summary>A crossword: its words with their clues, and which letters the player has for good. Cells are numbered row by row.</summary>
public sealed class PuzzleData_Crossword : PuzzleData
{
    /// <summary>Where a letter stands for good: in a word that was solved, or given away.</summary>
    public const byte Open = 0, Found = 1, Revealed = 2;

    private byte[] permanentData = [];

    /// <summary>By clue: the letter row of its word holds no other letters any more.</summary>
    private bool[] excessLetterData = [];

    private byte[] numbers = [];
    private string solution = "";
    private WordRun[][] through = [];

    /// <summary>Where each word's clue stands, counted through those across and then those down.</summary>
    private readonly Dictionary<WordRun, int> clueOf = [];

    /// <summary>All words, those across first.</summary>
    public IReadOnlyList<WordRun> Words { get; private set; } = [];

    public List<Clue> acrossClues { get; private set; } = [];

    public List<Clue> downClues { get; private set; } = [];

    /// <summary>The word that is being filled in. It isn't saved: letters count once their word is right.</summary>
    public WordEntry? Entry { get; private set; }

    /// <param name="letters">Its length as a reader finds it behind the clue: "(3,5)".</param>
    public sealed record Clue(int number, string letters, string text);

    /// <summary>Fills the model from its content row and the player's save; false when the content makes no sense.</summary>
    public bool Create(int columns, int rows, byte[]? grid, byte[]? letters, string? across, string? down, byte[]? save, int completed)
    {
        if (CrosswordContent.Read(grid, letters, columns, rows) is not { } stored) return false;
        (width, height) = ((short)columns, (short)rows);
        (solution, numbers) = stored;
        Words = WordRun.Find(columns, rows, cell => !IsBlank(cell));
        through = [.. Enumerable.Range(0, solution.Length).Select(cell => Words.Where(word => word.Cells.Contains(cell)).ToArray())];
        acrossClues = Read(across);
        downClues = Read(down);
        clueOf.Clear();
        foreach (var word in Words)
        {
            var own = word.Across ? acrossClues : downClues;
            var place = own.FindIndex(clue => clue.number == numbers[word.Start]);
            if (place < 0) return false;
            clueOf[word] = word.Across ? place : acrossClues.Count + place;
        }
        permanentData = new byte[solution.Length];
        excessLetterData = new bool[acrossClues.Count + downClues.Count];
        TakeCompletion(completed);
        RestoreProgress(save);
        return true;
    }

    // The grid

    public bool IsBlank(int cell) => !CrosswordContent.IsLetter(solution[cell]);

    public bool IsBlankTransparent(int cell) => solution[cell] == CrosswordContent.Outside;

    /// <summary>The clue number of a cell; 0 where no word begins.</summary>
    public int GetNumber(int cell) => numbers[cell];

    public char GetSolutionLetter(int cell) => solution[cell];

    public string SolutionOf(WordRun word) => string.Concat(word.Cells.Select(GetSolutionLetter));

    /// <summary>The word through a cell in one direction, or null.</summary>
    public WordRun? WordAt(int cell, bool across) => through[cell].FirstOrDefault(word => word.Across == across);

    public Clue ClueOf(WordRun word) => word.Across ? acrossClues[clueOf[word]] : downClues[clueOf[word] - acrossClues.Count];

    /// <summary>Where a word stands among all words.</summary>
    public int PlaceOf(WordRun word) => Words.Index().First(other => other.Item == word).Index;

    /// <summary>The word a clue asks for.</summary>
    public WordRun? WordOf(Clue clue, bool across) => Words.FirstOrDefault(word => word.Across == across && numbers[word.Start] == clue.number);

    // Progress

    public bool letterFound(int cell) => permanentData[cell] != Open;

    public byte letterFoundType(int cell) => permanentData[cell];

    public bool IsWordCorrect(WordRun word) => word.Cells.All(letterFound);

    public bool HasOnlyOwnLetters(WordRun word) => excessLetterData[clueOf[word]] || LetterRow.CountFor(word.Cells.Count, false) == word.Cells.Count;

    /// <summary>No step leads back behind it, to letters that are gone.</summary>
    public void RemoveExcessLetters(WordRun word)
    {
        excessLetterData[clueOf[word]] = true;
        ClearUndo();
        needsSaving = true;
    }

    /// <summary>A letter was given away; it stays.</summary>
    public void Reveal(int cell)
    {
        permanentData[cell] = Revealed;
        MarkAsNeedsSaving();
    }

    /// <summary>The player has a word right: its letters stay, and no step leads back behind it.</summary>
    public void SetFound(WordRun word)
    {
        foreach (var cell in word.Cells)
            if (permanentData[cell] == Open) permanentData[cell] = Found;
        Select(null);
        ClearUndo();
        MarkAsNeedsSaving();
        IsFinished();
    }

    /// <summary>Begins to fill in a word, or lets go of it. The letters of the one before are lost unless it is right.</summary>
    public void Select(WordRun? word) => Entry = word is null ? null : new(word, letterFound);

    private bool IsFinished()
    {
        if (!Words.All(IsWordCorrect)) return false;
        Completed = true;
        return needsSaving = true;
    }

    private void MarkAsNeedsSaving()
    {
        needsSaving = true;
        ComputeBlank();
    }

    private void ComputeBlank() => Blank = permanentData.All(static code => code == Open);

    public override void Restart()
    {
        Array.Clear(permanentData);
        Array.Clear(excessLetterData);
        Select(null);
        ClearUndo();
        DifficultyRevealAvailable = Difficulty is PuzzleDifficulty.Easy or PuzzleDifficulty.Medium;
        puzzleCompleted = 0;
        needsSaving = Blank = true;
    }

    /// <summary>Easy gives the first letter of every word and rows without other letters, Medium the letters where words cross.</summary>
    public override void PerformDifficultyReveal()
    {
        if (!DifficultyRevealAvailable) return;
        for (var cell = 0; cell < solution.Length; cell++)
        {
            var given = Difficulty == PuzzleDifficulty.Easy ? GetNumber(cell) != 0 : Difficulty == PuzzleDifficulty.Medium && isIntersectingLetter(cell);
            permanentData[cell] = given && !IsBlank(cell) ? Revealed : Open;
        }
        if (Difficulty == PuzzleDifficulty.Easy) Array.Fill(excessLetterData, true);
        Select(null);
        // What was given away is no progress.
        Blank = true;
        DifficultyRevealAvailable = false;
        needsSaving = true;
    }

    /// <summary>Two words cross here, and neither begins.</summary>
    public bool isIntersectingLetter(int cell) => GetNumber(cell) == 0 && through[cell].Length == 2;

    public override void ForceCompleted()
    {
        for (var cell = 0; cell < solution.Length; cell++) permanentData[cell] = IsBlank(cell) ? Open : Found;
        Select(null);
        Completed = true;
        needsSaving = true;
        Blank = false;
    }

    protected override void ClearLastMove() => permanentData[solution.AsSpan().LastIndexOfAnyInRange('A', 'Z')] = Open;

    public override void GetProgressForAnalytics(out float filledPercentage, out float errorPercentage)
    {
        var letters = solution.Count(CrosswordContent.IsLetter);
        filledPercentage = 100f * permanentData.Count(static code => code == Found) / letters;
        errorPercentage = 0;
    }

    // Saving: a bit for each found letter, one for each clue without other letters, one for each revealed letter

    public override byte[] GetSave()
    {
        IEnumerable<bool> bits = [.. permanentData.Select(static code => code == Found), .. excessLetterData, .. permanentData.Select(static code => code == Revealed)];
        var save = new byte[SaveLength];
        foreach (var (place, bit) in bits.Index())
            if (bit) save[place / 8] |= (byte)(0x80 >> place % 8);
        return save;
    }

    public override void restoreSave(byte[]? bytes)
    {
        if (bytes is null) return;
        if (bytes.Length == SaveLength)
        {
            for (var cell = 0; cell < solution.Length; cell++)
                permanentData[cell] = IsBlank(cell) ? Open : Bit(solution.Length + excessLetterData.Length + cell) ? Revealed : Bit(cell) ? Found : Open;
            for (var clue = 0; clue < excessLetterData.Length; clue++) excessLetterData[clue] = Bit(solution.Length + clue);
        }
        else World.CurrentOrNull?.Log.Warn($"The save of crossword {ID} is damaged; it starts afresh.");
        Select(null);
        ComputeBlank();
        needsSaving = false;

        bool Bit(int place) => (bytes[place / 8] & 0x80 >> place % 8) != 0;
    }

    private int SaveLength => (2 * solution.Length + excessLetterData.Length) / 8 + 1;

    // Steps back and forth lead through the word under way: which one it is, and its letters with their keys.

    protected override byte[] Snapshot()
    {
        if (Entry is not { } entry) return [];
        var snapshot = new List<byte> { (byte)PlaceOf(entry.Word), (byte)entry.Next };
        for (var place = 0; place < entry.Length; place++) snapshot.AddRange([(byte)entry[place], (byte)entry.KeyAt(place)]);
        return [.. snapshot];
    }

    protected override void RestoreSnapshot(byte[]? snapshot)
    {
        // Letters that were given away since may have finished the word.
        Select(snapshot is [var word, ..] && !IsWordCorrect(Words[word]) ? Words[word] : null);
        if (Entry is not { } entry) return;
        for (var place = 0; place < entry.Length; place++)
        {
            var letter = (char)snapshot![2 + 2 * place];
            if (letter == 0 || entry.IsDone(place)) continue;
            entry.GoTo(place);
            entry.Put(letter, snapshot[3 + 2 * place]);
        }
        entry.GoTo(snapshot![1]);
    }

    private static List<Clue> Read(string? clues) => [.. CrosswordContent.ReadClues(clues).Select(static clue => new Clue(clue.Number, $"({clue.Length})", clue.Text))];
}
