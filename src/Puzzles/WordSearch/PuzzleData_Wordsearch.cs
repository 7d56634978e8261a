using Gridwise.Rules.WordSearch;

namespace Gridwise.Puzzles.WordSearch;

/// <summary>A word search or word snake: a grid of letters with words to find. They are in straight lines, or one after another on the path of a snake.
/// Cells are numbered row by row.</summary>
public sealed class PuzzleData_Wordsearch : PuzzleData
{
    private string grid = "";
    private List<Solution> solutions = [];
    private bool _hiddenUnused;

    /// <summary>A word of the list.</summary>
    public sealed class Solution(HiddenWord word)
    {
        public string Word => word.Word;

        /// <summary>The cells of the word, from its first letter to its last.</summary>
        public int[] Cells => word.Cells;

        public int Start => Cells[0];

        public int End => Cells[^1];

        public bool Found { get; internal set; }

        /// <summary>Whether a word snake's list shows the word, although it hasn't been found yet.</summary>
        public bool Revealed { get; internal set; }
    }

    public string Title { get; private set; } = "";

    /// <summary>Whether it is a word snake, in which all words are on a single path.</summary>
    public bool Snake { get; private set; }

    public int LongestSnakeWord { get; private set; }

    public IReadOnlyList<Solution> Words => solutions;

    /// <summary>Whether the letters that belong to no word are grey.</summary>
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

    /// <summary>Loads the puzzle from its content row and the player's save. False if the content is invalid.</summary>
    public bool Create(string title, int width, int height, string letters, string words, byte[]? stored, bool snake, byte[]? save, int completed)
    {
        if (
            (snake ? WordSnakeContent.Read(width, height, letters, words, stored) : WordSearchContent.Read(width, height, letters, words, stored))
            is not { } read
        )
            return false;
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

    /// <summary>Whether a cell is marked as the first letter of a word that hasn't been found.</summary>
    public bool IsStartMarked(int cell)
    {
        // The marks of the easier difficulties only appear after the reveal.
        var shown = DifficultyRevealAvailable ? PuzzleDifficulty.Hard : Difficulty;
        if (Snake && shown != PuzzleDifficulty.Easy)
            return solutions[0].Start == cell && !solutions[0].Found;
        var allMarked = shown == PuzzleDifficulty.Easy ? Snake || Notes.Contains((PuzzleNote.StartsMarked, 0)) : shown == PuzzleDifficulty.Medium;
        return allMarked && solutions.Exists(word => word.Start == cell && !word.Found);
    }

    /// <summary>The remaining word between two cells, in either direction.</summary>
    public Solution? WordBetween(int cell, int other) =>
        solutions.Find(word => !word.Found && (word.Start, word.End) is var ends && (ends == (cell, other) || ends == (other, cell)));

    /// <summary>The remaining word that can be read on these cells, forwards or backwards.</summary>
    public Solution? WordOn(IReadOnlyList<int> cells)
    {
        string text = TextOn(cells);
        string back = string.Concat(text.Reverse());
        return solutions.Find(word =>
            !word.Found
            && word.Cells.Length == cells.Count
            && word.Cells.All(cells.Contains)
            && TextOn(word.Cells) is var letters
            && (letters == text || letters == back)
        );
    }

    public string TextOn(IEnumerable<int> cells) => string.Concat(cells.Select(GridLetter));

    /// <summary>The index of a word in the list.</summary>
    public int IndexOf(Solution word) => solutions.IndexOf(word);

    public Solution? GetNextWord(Solution word) => solutions.ElementAtOrDefault(IndexOf(word) + 1);

    /// <summary>Whether a word has already been rewarded, before a restart.</summary>
    public bool HasPaid(Solution word) => Has(PuzzleNote.WordPaid, word);

    public void FoundWord(Solution word)
    {
        word.Found = true;
        Blank = false;
        needsSaving = true;
    }

    public override bool IsCompleted() => solutions.TrueForAll(static word => word.Found);

    // Helpers

    /// <summary>Whether a word hasn't been found, and no helper has shown its last letter.</summary>
    public bool CanShowEnd(Solution word) => !word.Found && !Has(PuzzleNote.EndShown, word);

    /// <summary>A random word that hasn't been found, and whose last letter no helper has shown. Null if there is none.</summary>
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

    /// <summary>Whether a cell is shown as the last letter of a word that hasn't been found.</summary>
    public bool IsEndShown(int cell) => solutions.Exists(word => word.End == cell && !word.Found && Has(PuzzleNote.EndShown, word));

    /// <summary>The next word to find. In a word snake, prefers one that the list doesn't show yet.</summary>
    public Solution? GetUnfoundWord() => NextUnnamedWord() ?? solutions.Find(static word => !word.Found);

    /// <summary>The next word that a word snake's list doesn't show yet.</summary>
    public Solution? NextUnnamedWord() => Snake ? solutions.Find(static word => word is { Found: false, Revealed: false }) : null;

    /// <summary>Shows a word in the list.</summary>
    public void RevealWord(Solution word)
    {
        word.Revealed = true;
        needsSaving = true;
    }

    // Saving

    private int SavedBits => Snake ? 2 * solutions.Count : solutions.Count + 1;

    private int SaveLength => Snake ? (solutions.Count + 7) / 4 : (solutions.Count + 8) / 8;

    /// <summary>A word search has a bit for each word, starting with the highest, and one for the grey letters.
    /// A word snake has two bits per word, for found and shown in the list.</summary>
    public override byte[] GetSave()
    {
        var save = new byte[SaveLength];
        var bit = 0;
        foreach (var word in solutions)
        {
            Write(word.Found);
            if (Snake)
                Write(word is { Revealed: true, Found: false });
        }
        if (!Snake)
            Write(_hiddenUnused);
        return save;

        void Write(bool value)
        {
            if (value)
                save[bit / 8] |= (byte)(0x80 >> bit % 8);
            bit++;
        }
    }

    protected override bool TryRestore(byte[] save)
    {
        var bit = 0;
        if (save.Length != SaveLength || Enumerable.Range(SavedBits, 8 * SaveLength - SavedBits).Any(Has))
            return false;
        foreach (var word in solutions)
        {
            word.Found = Has(bit++);
            if (Snake)
                word.Revealed = Has(bit++) && !word.Found;
        }
        _hiddenUnused = !Snake && Has(bit);
        return true;

        bool Has(int place) => (save[place / 8] & 0x80 >> place % 8) != 0;
    }

    public override bool IsBlank() => Snake && !solutions.Exists(static word => word.Found || word.Revealed);

    public override void ForceCompleted()
    {
        foreach (var word in solutions)
            word.Found = true;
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
        foreach (var word in solutions)
            word.Found = word.Revealed = false;
        _hiddenUnused = false;
    }

    protected override void PrepareDifficulty()
    {
        if (Snake && Difficulty is PuzzleDifficulty.Easy or PuzzleDifficulty.Medium)
            PrepareReveal(() => solutions.ForEach(static word => word.Revealed = true));
        // The list of a word snake starts with the first word.
        else if (Snake)
            solutions[0].Revealed = true;
        else if (Difficulty == PuzzleDifficulty.Easy)
        {
            Notes.Add((PuzzleNote.StartsMarked, 0));
            PrepareReveal(() =>
            {
                _hiddenUnused = true;
                RevealRandomWords(
                    width <= 9 ? 1
                    : width <= 11 ? 2
                    : 3
                );
            });
        }
        // Medium only marks the first letters. These marks don't have to be saved.
        else if (Difficulty == PuzzleDifficulty.Medium)
            DifficultyRevealAvailable = true;
    }

    public override void GetProgressForAnalytics(out float filledPercentage, out float errorPercentage) =>
        (filledPercentage, errorPercentage) = (solutions.Count(static word => word.Found) * 100f / Math.Max(1, solutions.Count), 0);

    private bool Has(PuzzleNote note, Solution word) => Notes.Contains((note, (byte)IndexOf(word)));

    private void Note(PuzzleNote note, Solution word) => Notes.Add((note, (byte)IndexOf(word)));

    /// <summary>Marks random words as found. They are always the same for a puzzle.</summary>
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
