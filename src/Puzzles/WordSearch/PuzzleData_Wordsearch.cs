using Gridwise.Rules.WordSearch;

namespace Gridwise.Puzzles.WordSearch;

/// <summary>Words to be found in a grid of letters: hidden along straight lines, or one after another on the path of a snake. Cells are numbered row by row.</summary>
public sealed class PuzzleData_Wordsearch : PuzzleData
{
    private string grid = "";
    private List<Solution> solutions = [];
    private bool _hiddenUnused;

    /// <summary>A word of the list.</summary>
    public sealed class Solution(HiddenWord word)
    {
        public string Word => word.Word;

        /// <summary>From its first letter to its last.</summary>
        public int[] Cells => word.Cells;

        public int Start => Cells[0];

        public int End => Cells[^1];

        public bool Found { get; internal set; }

        /// <summary>A snake's list names it, but it hasn't been traced yet.</summary>
        public bool Revealed { get; internal set; }
    }

    public string Title { get; private set; } = "";

    /// <summary>The words lie one after another on one path.</summary>
    public bool Snake { get; private set; }

    public int LongestSnakeWord { get; private set; }

    public IReadOnlyList<Solution> Words => solutions;

    /// <summary>The letters of no word are grayed out.</summary>
    public bool HiddenUnusedLetters
    {
        get => _hiddenUnused;
        set
        {
            _hiddenUnused = value;
            Blank = false;
            needsSaving = true;
        }
    }

    /// <summary>Fills the model from its content row and the player's save; false when the content makes no sense.</summary>
    public bool Create(string title, int width, int height, string letters, string words, byte[]? stored, bool snake, byte[]? save, int completed)
    {
        if ((snake ? WordSnakeContent.Read(width, height, letters, words, stored) : WordSearchContent.Read(width, height, letters, words, stored)) is not { } read) return false;
        (Title, grid, Snake) = (title, letters, snake);
        (this.width, this.height) = ((short)width, (short)height);
        solutions = [.. read.Select(static word => new Solution(word))];
        LongestSnakeWord = solutions.Max(static word => word.Cells.Length);
        TakeCompletion(completed);
        RestoreProgress(save);
        return true;
    }

    public char GridLetter(int cell) => grid[cell];

    public bool GridLetterUsed(int cell) => solutions.Exists(word => word.Cells.Contains(cell));

    /// <summary>Whether a cell is marked as the first letter of a word that is still to be found.</summary>
    public bool IsStartMarked(int cell)
    {
        // What an easier start gives shows once it has been given.
        var shown = DifficultyRevealAvailable ? PuzzleDifficulty.Hard : Difficulty;
        if (Snake && shown != PuzzleDifficulty.Easy) return solutions[0].Start == cell && !solutions[0].Found;
        var allMarked = shown == PuzzleDifficulty.Easy ? Snake || Notes.Contains((PuzzleNote.StartsMarked, 0)) : shown == PuzzleDifficulty.Medium;
        return allMarked && solutions.Exists(word => word.Start == cell && !word.Found);
    }

    /// <summary>The open word between two cells, whichever of them is its first.</summary>
    public Solution? WordBetween(int cell, int other) =>
        solutions.Find(word => !word.Found && (word.Start, word.End) is var ends && (ends == (cell, other) || ends == (other, cell)));

    /// <summary>The open word that a path over these cells reads, forwards or backwards.</summary>
    public Solution? WordOn(IReadOnlyList<int> cells)
    {
        string text = TextOn(cells), back = string.Concat(text.Reverse());
        return solutions.Find(word => !word.Found && word.Cells.Length == cells.Count && word.Cells.All(cells.Contains) && TextOn(word.Cells) is var letters && (letters == text || letters == back));
    }

    public string TextOn(IEnumerable<int> cells) => string.Concat(cells.Select(GridLetter));

    /// <summary>The place of a word in the list.</summary>
    public int IndexOf(Solution word) => solutions.IndexOf(word);

    public Solution? GetNextWord(Solution word) => solutions.ElementAtOrDefault(IndexOf(word) + 1);

    /// <summary>Whether a word has paid its coins already, before a restart.</summary>
    public bool HasPaid(Solution word) => Has(PuzzleNote.WordPaid, word);

    public void FoundWord(Solution word)
    {
        word.Found = true;
        Blank = false;
        needsSaving = true;
    }

    /// <summary>Notices the last word.</summary>
    public bool CheckIfCompleted()
    {
        if (!solutions.TrueForAll(static word => word.Found)) return false;
        Completed = true;
        needsSaving = true;
        return true;
    }

    // Help

    /// <summary>Whether a word is open and no helper has shown its last letter yet.</summary>
    public bool CanShowEnd(Solution word) => !word.Found && !Has(PuzzleNote.EndShown, word);

    /// <summary>An open word whose last letter no helper has shown yet; null when there is none.</summary>
    public Solution? GetUnfoundWordEnd(Random random)
    {
        var open = solutions.FindAll(CanShowEnd);
        return open.Count == 0 ? null : open[random.Next(open.Count)];
    }

    public void ShowEnd(Solution word)
    {
        Note(PuzzleNote.EndShown, word);
        needsSaving = true;
    }

    /// <summary>Whether a cell is shown as the last letter of an open word.</summary>
    public bool IsEndShown(int cell) => solutions.Exists(word => word.End == cell && !word.Found && Has(PuzzleNote.EndShown, word));

    /// <summary>The next word to be found: on a snake one that its list doesn't name yet, if there is any.</summary>
    public Solution? GetUnfoundWord() => NextUnnamedWord() ?? solutions.Find(static word => !word.Found);

    /// <summary>The next word that a snake's list doesn't name yet.</summary>
    public Solution? NextUnnamedWord() => Snake ? solutions.Find(static word => word is { Found: false, Revealed: false }) : null;

    /// <summary>Has the list name a word.</summary>
    public void RevealWord(Solution word)
    {
        word.Revealed = true;
        needsSaving = true;
    }

    // The save

    private int SavedBits => Snake ? 2 * solutions.Count : solutions.Count + 1;

    private int SaveLength => Snake ? (solutions.Count + 7) / 4 : (solutions.Count + 8) / 8;

    /// <summary>A bit for each word, from the highest on, and one for the grayed letters; on a snake two bits for each, found and revealed.</summary>
    public override byte[] GetSave()
    {
        var save = new byte[SaveLength];
        var bit = 0;
        foreach (var word in solutions)
        {
            Write(word.Found);
            if (Snake) Write(word is { Revealed: true, Found: false });
        }
        if (!Snake) Write(_hiddenUnused);
        return save;

        void Write(bool value)
        {
            if (value) save[bit / 8] |= (byte)(0x80 >> bit % 8);
            bit++;
        }
    }

    protected override bool TryRestore(byte[] save)
    {
        var bit = 0;
        if (save.Length != SaveLength || Enumerable.Range(SavedBits, 8 * SaveLength - SavedBits).Any(Has)) return false;
        foreach (var word in solutions)
        {
            word.Found = Has(bit++);
            if (Snake) word.Revealed = Has(bit++) && !word.Found;
        }
        _hiddenUnused = !Snake && Has(bit);
        return true;

        bool Has(int place) => (save[place / 8] & 0x80 >> place % 8) != 0;
    }

    public override bool IsBlank() => Snake && !solutions.Exists(static word => word.Found || word.Revealed);

    public override void ForceCompleted()
    {
        foreach (var word in solutions) word.Found = true;
        _hiddenUnused |= !Snake && Difficulty == PuzzleDifficulty.Easy;
        Completed = true;
        Blank = false;
        needsSaving = true;
    }

    protected override void ClearLastMove() => solutions[^1].Found = false;

    public override void Restart()
    {
        Notes.RemoveWhere(static note => note.Note == PuzzleNote.EndShown);
        base.Restart();
    }

    protected override IEnumerable<int> PaidWords => solutions.Where(static word => word.Found).Select(IndexOf);

    protected override void Clear()
    {
        foreach (var word in solutions) word.Found = word.Revealed = false;
        _hiddenUnused = false;
    }

    protected override void PrepareDifficulty()
    {
        if (Snake && Difficulty is PuzzleDifficulty.Easy or PuzzleDifficulty.Medium) PrepareReveal(() => solutions.ForEach(static word => word.Revealed = true));
        // A snake's list begins with its first word.
        else if (Snake) solutions[0].Revealed = true;
        else if (Difficulty == PuzzleDifficulty.Easy)
        {
            Notes.Add((PuzzleNote.StartsMarked, 0));
            PrepareReveal(() =>
            {
                _hiddenUnused = true;
                RevealRandomWords(width <= 9 ? 1 : width <= 11 ? 2 : 3);
            });
        }
        // What it gives are marks on first letters, which no save holds.
        else if (Difficulty == PuzzleDifficulty.Medium) DifficultyRevealAvailable = true;
    }

    public override void GetProgressForAnalytics(out float filledPercentage, out float errorPercentage) =>
        (filledPercentage, errorPercentage) = (solutions.Count(static word => word.Found) * 100f / Math.Max(1, solutions.Count), 0);

    private bool Has(PuzzleNote note, Solution word) => Notes.Contains((note, (byte)IndexOf(word)));

    private void Note(PuzzleNote note, Solution word) => Notes.Add((note, (byte)IndexOf(word)));

    /// <summary>The same words each time.</summary>
    private void RevealRandomWords(int amount)
    {
        var random = new SeededRandom(ID);
        var open = solutions.FindAll(static word => !word.Found);
        for (; amount > 0 && open.Count > 0; amount--)
        {
            var word = open[random.Next(open.Count)];
            word.Found = true;
            open.Remove(word);
        }
    }
}
