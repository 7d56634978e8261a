using Gridwise.Rules.Words;

namespace Gridwise.Puzzles.Letters;

/// <summary>The base class of puzzles with crossing words that are found one at a time.
/// It stores which cells have their permanent letter, and the selected word. Cells are numbered row by row.</summary>
public abstract class WordPuzzle : PuzzleData
{
    /// <summary>The state of a cell: open, or with a permanent letter because its word was found, or the letter was revealed or given.</summary>
    public const byte Open = 0;
    public const byte Found = 1;
    public const byte Revealed = 2;
    public const byte Printed = 3;

    private WordRun[][] through = [];

    /// <summary>All words in the order in which Tab selects them.</summary>
    public IReadOnlyList<WordRun> Words { get; private set; } = [];

    /// <summary>The word that is being filled in. It isn't saved, as its letters only count once the word is right.</summary>
    public WordEntry? Entry { get; private set; }

    /// <summary>Whether the selected word is complete, and all of its letters are right.</summary>
    public bool IsEntryRight =>
        Entry is { } entry && Enumerable.Range(0, entry.Length).All(place => entry.IsDone(place) || entry[place] == GetSolutionLetter(entry.Word.Cells[place]));

    /// <summary>The state of each cell.</summary>
    protected byte[] permanentData { get; private set; } = [];

    /// <summary>The words whose rows of letters no longer contain wrong ones.</summary>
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

    /// <summary>Whether a cell is outside the shape of the grid.</summary>
    public abstract bool IsOutside(int cell);

    /// <summary>The clue number of a cell; 0 if it has none.</summary>
    public virtual int GetNumber(int cell) => 0;

    public abstract char GetSolutionLetter(int cell);

    public string SolutionOf(WordRun word) => string.Concat(word.Cells.Select(GetSolutionLetter));

    /// <summary>The word through a cell in one direction, or null.</summary>
    public WordRun? WordAt(int cell, bool across) => through[cell].FirstOrDefault(word => word.Across == across);

    /// <summary>The index of a word.</summary>
    public int PlaceOf(WordRun word) => Words.Index().First(other => other.Item == word).Index;

    /// <summary>The letters from which a word is written: its own and some wrong ones, always in the same order.</summary>
    public abstract string RowFor(WordRun word);

    /// <summary>The number of letters in the longest of these rows, before the player removes any.</summary>
    public int LongestRow => Words.Max(word => Difficulty == PuzzleDifficulty.Easy ? word.Cells.Count : RowLength(word.Cells.Count));

    /// <summary>The number of letters in the row of a word with this length, including wrong ones.</summary>
    protected abstract int RowLength(int letters);

    // Progress

    public bool letterFound(int cell) => permanentData[cell] != Open;

    public byte letterFoundType(int cell) => permanentData[cell];

    public LetterForm FormOf(int cell) =>
        permanentData[cell] switch
        {
            Revealed => LetterForm.Revealed,
            Printed => LetterForm.Printed,
            _ => LetterForm.Written,
        };

    public bool IsWordCorrect(WordRun word) => word.Cells.All(letterFound);

    public virtual bool HasOnlyOwnLetters(WordRun word) => BareWords.Contains(word);

    /// <summary>Removes the wrong letters from a word's row.</summary>
    public void RemoveExcessLetters(WordRun word)
    {
        BareWords.Add(word);
        needsSaving = true;
    }

    /// <summary>Reveals a letter permanently.</summary>
    public void Reveal(int cell)
    {
        permanentData[cell] = Revealed;
        MarkAsNeedsSaving();
    }

    /// <summary>Marks a word as found, and makes its letters permanent. This can't be undone.</summary>
    public void SetFound(WordRun word)
    {
        SetLetters(word);
        Select(null);
        ClearUndo();
        MarkAsNeedsSaving();
        if (IsCompleted())
            Completed = true;
    }

    public override bool IsCompleted() => Words.All(IsWordCorrect);

    /// <summary>Selects a word, or none. The letters of the previous word are lost if it isn't found.</summary>
    public void Select(WordRun? word) => Entry = word is null ? null : new(word, letterFound);

    /// <summary>Also clears the undo steps, as they belong to a word that may no longer be selected.</summary>
    public override void RemoteSaveChanged(byte[]? saveData, int completed, bool awarded)
    {
        base.RemoteSaveChanged(saveData, completed, awarded);
        if (remotelyChanged)
            ClearUndo();
    }

    protected override IEnumerable<int> PaidWords => Words.Index().Where(word => IsWordCorrect(word.Item)).Select(static word => word.Index);

    protected override void PrepareDifficulty() => DifficultyRevealAvailable = Difficulty is PuzzleDifficulty.Easy or PuzzleDifficulty.Medium;

    /// <summary>At easy, the rows of letters contain no wrong ones, either.</summary>
    protected override void ShowPrepared()
    {
        Clear();
        GiveAway();
    }

    public override void ForceCompleted()
    {
        for (var cell = 0; cell < permanentData.Length; cell++)
            if (!IsBlank(cell) && !IsPrinted(cell))
                permanentData[cell] = Found;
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

    /// <summary>Whether the difficulty reveals a cell's letter.</summary>
    protected abstract bool IsGivenAway(int cell);

    /// <summary>Whether a cell's letter is given.</summary>
    protected virtual bool IsPrinted(int cell) => false;

    /// <summary>How many words go through a cell.</summary>
    protected int WordsThrough(int cell) => through[cell].Length;

    /// <summary>Reveals the letters of the chosen difficulty.</summary>
    protected void GiveAway()
    {
        for (var cell = 0; cell < permanentData.Length; cell++)
            if (!IsBlank(cell) && permanentData[cell] == Open && IsGivenAway(cell))
                permanentData[cell] = Revealed;
        if (Difficulty == PuzzleDifficulty.Easy)
            BareWords.UnionWith(Words);
    }

    /// <summary>Clears all of the player's progress.</summary>
    protected override void Clear()
    {
        for (var cell = 0; cell < permanentData.Length; cell++)
            permanentData[cell] = IsPrinted(cell) ? Printed : Open;
        BareWords.Clear();
        Select(null);
    }

    /// <summary>Makes all letters of a word permanent.</summary>
    protected void SetLetters(WordRun word)
    {
        foreach (var cell in word.Cells)
            if (permanentData[cell] == Open)
                permanentData[cell] = Found;
    }

    public override bool IsBlank() => permanentData.All(static code => code is Open or Printed);

    private void MarkAsNeedsSaving()
    {
        needsSaving = true;
        ComputeBlank();
    }

    // Undo steps only contain the selected word with its letters, and the next cell.

    protected override byte[] Snapshot()
    {
        if (Entry is not { } entry)
            return [];
        var snapshot = new List<byte> { (byte)PlaceOf(entry.Word), (byte)entry.Next };
        for (var place = 0; place < entry.Length; place++)
            snapshot.Add((byte)entry[place]);
        return [.. snapshot];
    }

    protected override void RestoreSnapshot(byte[]? snapshot)
    {
        // The word may be complete by now, because of letters that were revealed since.
        Select(snapshot is [var word, ..] && !IsWordCorrect(Words[word]) ? Words[word] : null);
        if (Entry is not { } entry)
            return;
        // Letters that were revealed or removed since have no key any more.
        var keys = RowFor(entry.Word).ToCharArray();
        for (var place = 0; place < entry.Length; place++)
            if (entry.IsDone(place) && Array.IndexOf(keys, GetSolutionLetter(entry.Word.Cells[place])) is >= 0 and var used)
                keys[used] = '\0';
        for (var place = 0; place < entry.Length; place++)
        {
            var letter = (char)snapshot![2 + place];
            if (letter == 0 || entry.IsDone(place) || Array.IndexOf(keys, letter) is not (>= 0 and var key))
                continue;
            keys[key] = '\0';
            entry.GoTo(place);
            entry.Put(letter, key);
        }
        entry.GoTo(snapshot![1]);
    }

    /// <summary>Restores the step on the board as it is now. Undo passes over a step that would be the whole word,
    /// or differ from the board only by the next cell.</summary>
    protected override byte[] WithHelp(byte[] step, byte[] before, byte[] now)
    {
        var entry = Entry;
        RestoreSnapshot(step);
        var held = Snapshot();
        var isWhole = IsEntryRight;
        Entry = entry;
        // The second byte is the next cell.
        var isSame = held.Length == now.Length && !held.Where((old, place) => place != 1 && old != now[place]).Any();
        return isWhole || isSame ? now : held;
    }
}
