using Gridwise.Rules.Words;

namespace Gridwise.Puzzles.Letters;

/// <summary>Crossing words that are found one at a time: which letters the player has for good, and the word under way. Cells are numbered row by row.</summary>
public abstract class WordPuzzle : PuzzleData
{
    /// <summary>Where a letter stands for good: in a word that was found, given away, or printed.</summary>
    public const byte Open = 0, Found = 1, Revealed = 2, Printed = 3;

    private WordRun[][] through = [];

    /// <summary>All words, in the order in which Tab leads through them.</summary>
    public IReadOnlyList<WordRun> Words { get; private set; } = [];

    /// <summary>The word that is being filled in. It isn't saved: letters count once their word is right.</summary>
    public WordEntry? Entry { get; private set; }

    /// <summary>How each cell's letter stands.</summary>
    protected byte[] permanentData { get; private set; } = [];

    /// <summary>The words whose letter rows hold no other letters any more.</summary>
    protected HashSet<WordRun> BareWords { get; } = [];

    protected void Lay(IReadOnlyList<WordRun> words, int cells)
    {
        Words = words;
        through = [.. Enumerable.Range(0, cells).Select(cell => words.Where(word => word.Cells.Contains(cell)).ToArray())];
        permanentData = new byte[cells];
        Clear();
    }

    // The grid

    public bool IsBlank(int cell) => through[cell].Length == 0;

    /// <summary>The desk shows in its place.</summary>
    public abstract bool IsOutside(int cell);

    /// <summary>The clue number of a cell; 0 where it has none.</summary>
    public virtual int GetNumber(int cell) => 0;

    public abstract char GetSolutionLetter(int cell);

    public string SolutionOf(WordRun word) => string.Concat(word.Cells.Select(GetSolutionLetter));

    /// <summary>The word through a cell in one direction, or null.</summary>
    public WordRun? WordAt(int cell, bool across) => through[cell].FirstOrDefault(word => word.Across == across);

    /// <summary>Where a word stands among all words.</summary>
    public int PlaceOf(WordRun word) => Words.Index().First(other => other.Item == word).Index;

    /// <summary>The letters from which a word is written: its own and others, mixed in the same way each time.</summary>
    public abstract string RowFor(WordRun word);

    /// <summary>How many letters the longest of these rows has before the player takes any out.</summary>
    public int LongestRow => Words.Max(word => Difficulty == PuzzleDifficulty.Easy ? word.Cells.Count : RowLength(word.Cells.Count));

    /// <summary>How many letters a word of this length is written from, with those that lead astray.</summary>
    protected abstract int RowLength(int letters);

    // Progress

    public bool letterFound(int cell) => permanentData[cell] != Open;

    public byte letterFoundType(int cell) => permanentData[cell];

    public LetterForm FormOf(int cell) => permanentData[cell] switch { Revealed => LetterForm.Revealed, Printed => LetterForm.Printed, _ => LetterForm.Written };

    public bool IsWordCorrect(WordRun word) => word.Cells.All(letterFound);

    public virtual bool HasOnlyOwnLetters(WordRun word) => BareWords.Contains(word);

    /// <summary>No step leads back behind it, to letters that are gone.</summary>
    public void RemoveExcessLetters(WordRun word)
    {
        BareWords.Add(word);
        ClearUndo();
        needsSaving = true;
    }

    /// <summary>A letter was given away; it stays. No step leads back to where the player had put it.</summary>
    public void Reveal(int cell)
    {
        permanentData[cell] = Revealed;
        ClearUndo();
        MarkAsNeedsSaving();
    }

    /// <summary>The player has a word right: its letters stay, and no step leads back behind it.</summary>
    public void SetFound(WordRun word)
    {
        SetLetters(word);
        Select(null);
        ClearUndo();
        MarkAsNeedsSaving();
        if (Words.All(IsWordCorrect)) Completed = true;
    }

    /// <summary>Begins to fill in a word, or lets go of it. The letters of the one before are lost unless it is right.</summary>
    public void Select(WordRun? word) => Entry = word is null ? null : new(word, letterFound);

    /// <summary>The steps of the word that was under way don't lead back to other words.</summary>
    public override void RemoteSaveChanged(byte[]? saveData, int completed, bool awarded)
    {
        base.RemoteSaveChanged(saveData, completed, awarded);
        if (remotelyChanged) ClearUndo();
    }

    protected override IEnumerable<int> PaidWords => Words.Index().Where(word => IsWordCorrect(word.Item)).Select(static word => word.Index);

    protected override void PrepareDifficulty() => DifficultyRevealAvailable = Difficulty is PuzzleDifficulty.Easy or PuzzleDifficulty.Medium;

    /// <summary>Easy also gives rows without other letters.</summary>
    public override void PerformDifficultyReveal()
    {
        if (!DifficultyRevealAvailable) return;
        Clear();
        GiveAway();
        // What was given away is no progress.
        Blank = true;
        DifficultyRevealAvailable = false;
        needsSaving = true;
    }

    public override void ForceCompleted()
    {
        for (var cell = 0; cell < permanentData.Length; cell++)
            if (!IsBlank(cell) && !IsPrinted(cell)) permanentData[cell] = Found;
        Select(null);
        Completed = true;
        needsSaving = true;
        Blank = false;
    }

    protected override void ClearLastMove() => permanentData[Array.FindLastIndex(permanentData, static code => code == Found)] = Open;

    public override void GetProgressForAnalytics(out float filledPercentage, out float errorPercentage)
    {
        filledPercentage = 100f * permanentData.Count(static code => code == Found) / through.Count(static words => words.Length > 0);
        errorPercentage = 0;
    }

    /// <summary>Whether the difficulty gives a cell's letter away.</summary>
    protected abstract bool IsGivenAway(int cell);

    /// <summary>Whether the puzzle itself shows a cell's letter.</summary>
    protected virtual bool IsPrinted(int cell) => false;

    /// <summary>How many words run through a cell.</summary>
    protected int WordsThrough(int cell) => through[cell].Length;

    /// <summary>Puts the letters of the difficulty where they belong.</summary>
    protected void GiveAway()
    {
        for (var cell = 0; cell < permanentData.Length; cell++)
            if (!IsBlank(cell) && permanentData[cell] == Open && IsGivenAway(cell)) permanentData[cell] = Revealed;
        if (Difficulty == PuzzleDifficulty.Easy) BareWords.UnionWith(Words);
    }

    /// <summary>Takes everything away that the player has.</summary>
    protected override void Clear()
    {
        for (var cell = 0; cell < permanentData.Length; cell++) permanentData[cell] = IsPrinted(cell) ? Printed : Open;
        BareWords.Clear();
        Select(null);
    }

    /// <summary>Puts all letters of a word where they belong.</summary>
    protected void SetLetters(WordRun word)
    {
        foreach (var cell in word.Cells)
            if (permanentData[cell] == Open) permanentData[cell] = Found;
    }

    public override bool IsBlank() => permanentData.All(static code => code is Open or Printed);

    private void MarkAsNeedsSaving()
    {
        needsSaving = true;
        ComputeBlank();
    }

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
}
