using Gridwise.Puzzles.Letters;
using Gridwise.Rules.OneClue;
using Gridwise.Rules.Words;

namespace Gridwise.Puzzles.OneClue;

/// <summary>A crossword whose only clue is a picture.</summary>
public sealed class PuzzleData_OneClue : WordPuzzle
{
    /// <summary>The number of wrong letters in a row, and the maximum length of the row including them.</summary>
    private const int Extra = 3;
    private const int LongRow = 11;

    private string cells = "";
    private IReadOnlyList<PlacedAnswer> answers = [];
    private byte[]? picture;

    /// <summary>The clue. Null if the puzzle has no picture.</summary>
    public Texture? Image => field ??= picture is null ? null : Texture.FromBytes(picture);

    /// <summary>Loads the puzzle from its content row and the player's save. False if the content is invalid.</summary>
    public bool Create(byte[]? image, byte[]? grid, byte[]? save, int completed)
    {
        if (OneClueContent.Read(grid) is not { } stored || OneClueContent.Grid(stored) is not { } laid)
            return false;
        (answers, picture, cells) = (stored, image, laid.Cells);
        (width, height) = ((short)laid.Width, (short)(cells.Length / laid.Width));
        Lay([.. answers.Select(answer => answer.RunIn(width))], cells.Length);
        TakeCompletion(completed);
        RestoreProgress(save);
        return true;
    }

    public override bool IsOutside(int cell) => cells[cell] == OneClueContent.NoCell;

    public override char GetSolutionLetter(int cell) => char.ToUpperInvariant(cells[cell]);

    /// <summary>The number of words in an answer, and their lengths.</summary>
    public (int Words, string Lengths) GetWordDescription(WordRun word)
    {
        var words = answers[PlaceOf(word)].Text.Split(' ');
        return (words.Length, string.Join(", ", words.Select(static part => Numbers.Text(part.Length))));
    }

    public override string RowFor(WordRun word)
    {
        var (answer, text) = (answers[PlaceOf(word)], SolutionOf(word));
        var random = new SeededRandom(answer.X * answer.Y * text[0]);
        var row = text.ToList();
        for (var extra = 0; extra < Extra && (extra == 0 || row.Count <= LongRow); extra++)
        {
            // The first wrong letter is a vowel, unless the word contains them all.
            var letter = extra == 0 ? "AEIO"[random.Next(4)] : text[0];
            while (row.Contains(letter))
                letter = (char)('A' + random.Next(25));
            row.Add(letter);
        }
        var mixed = LetterRow.Mix([.. row], text, random);
        return HasOnlyOwnLetters(word) ? LetterRow.Own(mixed, text) : mixed;
    }

    protected override int RowLength(int letters) => Math.Max(letters + 1, Math.Min(letters + Extra, LongRow + 1));

    protected override bool IsPrinted(int cell) => char.IsAsciiLetterLower(cells[cell]);

    /// <summary>At easy, the first letter of every answer is revealed; at medium, the letters where two answers cross.</summary>
    protected override bool IsGivenAway(int cell) =>
        Difficulty switch
        {
            PuzzleDifficulty.Easy => Words.Any(word => word.Start == cell),
            PuzzleDifficulty.Medium => WordsThrough(cell) > 1,
            _ => false,
        };

    /// <summary>Only answers that were found or bought count as progress.</summary>
    public override bool IsBlank() => !Words.Any(word => IsWordCorrect(word) && !word.Cells.All(cell => IsPrinted(cell) || IsGivenAway(cell)));

    public override void GetProgressForAnalytics(out float filledPercentage, out float errorPercentage)
    {
        filledPercentage = Words.Count(IsWordCorrect) * 100f / Words.Count;
        errorPercentage = 0;
    }

    // Saving: two bits for each answer, whether it was found and whether wrong letters were removed; then the answers with letters that were paid for,
    // and which these are

    private int FlagBytes => (2 * Words.Count + 7) / 8;

    public override byte[] GetSave()
    {
        var flags = new byte[FlagBytes];
        var paid = new List<byte> { 0 };
        foreach (var (place, word) in Words.Index())
        {
            if (IsWordCorrect(word))
                flags[place / 4] |= (byte)(0x80 >> place % 4 * 2);
            if (BareWords.Contains(word))
                flags[place / 4] |= (byte)(0x40 >> place % 4 * 2);
            byte[] letters =
            [
                .. word
                    .Cells.Index()
                    .Where(letter => permanentData[letter.Item] == Revealed && !IsGivenAway(letter.Item))
                    .Select(static letter => (byte)letter.Index),
            ];
            if (letters.Length == 0)
                continue;
            paid[0]++;
            paid.AddRange([(byte)place, (byte)letters.Length, .. letters]);
        }
        return [.. flags, .. paid];
    }

    protected override bool TryRestore(byte[] save)
    {
        if (save.Length <= FlagBytes)
            return false;
        GiveAway();
        var at = FlagBytes;
        for (var left = save[at++]; left > 0; left--)
        {
            if (at + 2 > save.Length || save[at] >= Words.Count || at + 2 + save[at + 1] > save.Length)
                return false;
            var word = Words[save[at]];
            foreach (var letter in save.AsSpan(at + 2, save[at + 1]))
                if (letter < word.Cells.Count && !IsPrinted(word.Cells[letter]))
                    permanentData[word.Cells[letter]] = Revealed;
            at += 2 + save[at + 1];
        }
        foreach (var (place, word) in Words.Index())
        {
            if ((save[place / 4] & 0x80 >> place % 4 * 2) != 0)
                SetLetters(word);
            if ((save[place / 4] & 0x40 >> place % 4 * 2) != 0)
                BareWords.Add(word);
        }
        return true;
    }
}
