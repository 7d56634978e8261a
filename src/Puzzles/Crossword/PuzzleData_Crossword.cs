using Gridwise.Puzzles.Letters;
using Gridwise.Rules.Crossword;
using Gridwise.Rules.Words;

namespace Gridwise.Puzzles.Crossword;

/// <summary>A crossword: the solution with its clues, and the player's letters.</summary>
public sealed class PuzzleData_Crossword : WordPuzzle
{
    private byte[] numbers = [];
    private string solution = "";

    /// <summary>The index of each word's clue. Horizontal clues come first.</summary>
    private readonly Dictionary<WordRun, int> clueOf = [];

    public List<Clue> acrossClues { get; private set; } = [];

    public List<Clue> downClues { get; private set; } = [];

    /// <param name="letters">The length as shown after the clue, such as "(3,5)".</param>
    public sealed record Clue(int number, string letters, string text);

    /// <summary>Loads the puzzle from its content row and the player's save. False if the content is invalid.</summary>
    public bool Create(int columns, int rows, byte[]? grid, byte[]? letters, string? across, string? down, byte[]? save, int completed)
    {
        if (CrosswordContent.Read(grid, letters, columns, rows) is not { } stored)
            return false;
        (width, height) = ((short)columns, (short)rows);
        (solution, numbers) = stored;
        Lay(WordRun.Find(columns, rows, cell => CrosswordContent.IsLetter(solution[cell])), solution.Length);
        acrossClues = Read(across);
        downClues = Read(down);
        clueOf.Clear();
        foreach (var word in Words)
        {
            var own = word.Across ? acrossClues : downClues;
            var place = own.FindIndex(clue => clue.number == numbers[word.Start]);
            if (place < 0)
            {
                // Name the clue in the error message, to help whoever publishes the puzzle.
                if (own.Find(static clue => clue.number == 0) is { } unread)
                    throw new InvalidDataException($"Error reading crossword clue {unread.text} (puzzle {Numbers.OfPuzzle(ID)})");
                return false;
            }
            clueOf[word] = word.Across ? place : acrossClues.Count + place;
        }
        TakeCompletion(completed);
        RestoreProgress(save);
        return true;
    }

    public override bool IsOutside(int cell) => solution[cell] == CrosswordContent.Outside;

    public override int GetNumber(int cell) => numbers[cell];

    public override char GetSolutionLetter(int cell) => solution[cell];

    public Clue ClueOf(WordRun word) => word.Across ? acrossClues[clueOf[word]] : downClues[clueOf[word] - acrossClues.Count];

    /// <summary>The word that belongs to a clue.</summary>
    public WordRun? WordOf(Clue clue, bool across) => Words.FirstOrDefault(word => word.Across == across && numbers[word.Start] == clue.number);

    public override string RowFor(WordRun word) =>
        LetterRow.Make(SolutionOf(word), HasOnlyOwnLetters(word), (ID * Height * Width + word.Start) * 2 + (word.Across ? 0 : 1));

    protected override int RowLength(int letters) => LetterRow.CountFor(letters);

    public override bool HasOnlyOwnLetters(WordRun word) => base.HasOnlyOwnLetters(word) || LetterRow.CountFor(word.Cells.Count) == word.Cells.Count;

    /// <summary>At easy, the first letter of every word is revealed; at medium, the letters where two words cross, unless one starts there.</summary>
    protected override bool IsGivenAway(int cell) =>
        Difficulty switch
        {
            PuzzleDifficulty.Easy => GetNumber(cell) != 0,
            PuzzleDifficulty.Medium => GetNumber(cell) == 0 && WordsThrough(cell) == 2,
            _ => false,
        };

    // Saving: a bit for each found letter, one for each clue without additional letters, and one for each revealed letter

    private int Clues => acrossClues.Count + downClues.Count;

    private int SaveLength => (2 * solution.Length + Clues) / 8 + 1;

    public override byte[] GetSave()
    {
        var bare = new bool[Clues];
        foreach (var word in BareWords)
            bare[clueOf[word]] = true;
        IEnumerable<bool> bits = [.. permanentData.Select(static code => code == Found), .. bare, .. permanentData.Select(static code => code == Revealed)];
        var save = new byte[SaveLength];
        foreach (var (place, bit) in bits.Index())
            if (bit)
                save[place / 8] |= (byte)(0x80 >> place % 8);
        return save;
    }

    protected override bool TryRestore(byte[] save)
    {
        if (8 * save.Length < solution.Length + Clues || save.Length > SaveLength)
            return false;
        for (var cell = 0; cell < solution.Length; cell++)
            if (!IsBlank(cell))
                permanentData[cell] =
                    Bit(solution.Length + Clues + cell) ? Revealed
                    : Bit(cell) ? Found
                    : Open;
        BareWords.UnionWith(Words.Where(word => Bit(solution.Length + clueOf[word])));
        // If the revealed letters are missing, at least those of the difficulty are known.
        if (save.Length < SaveLength)
            GiveAway();
        return true;

        bool Bit(int place) => place / 8 < save.Length && (save[place / 8] & 0x80 >> place % 8) != 0;
    }

    private static List<Clue> Read(string? clues) =>
        [.. CrosswordContent.ReadClues(clues).Select(static clue => new Clue(clue.Number, $"({clue.Length})", clue.Text))];
}
