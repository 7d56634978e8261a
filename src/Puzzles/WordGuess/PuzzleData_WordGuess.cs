using Gridwise.Rules.WordGuess;

namespace Gridwise.Puzzles.WordGuess;

/// <summary>A hidden word, and the player's guesses.</summary>
public sealed class PuzzleData_WordGuess : PuzzleData
{
    private readonly List<string> player_words = [];
    private char[] current_word = [];
    private GuessMark[] letterStatus = new GuessMark[26];
    private bool[] lettersCorrect = [];

    /// <summary>The hidden word in capitals.</summary>
    public string Solution { get; private set; } = "";

    public int PuzzleLength => Solution.Length;

    /// <summary>The guess that is being typed: lower-case letters were revealed, capitals are the player's, and spaces are open.</summary>
    public string CurrentWord => new(current_word);

    /// <summary>Loads the puzzle from its content row and the player's save. False if the content is invalid.</summary>
    public bool Create(string word, int length, byte[]? savedata, int completed)
    {
        if (word.Length != length || length is < Guess.Shortest or > Guess.Longest || !word.All(char.IsAsciiLetterUpper))
            return false;
        Solution = word;
        width = (short)length;
        height = 1;
        Difficulty = PuzzleDifficulty.NotSpecified;
        TakeCompletion(completed);
        Clear();
        RestoreProgress(savedata);
        return true;
    }

    public int GetTurns() => player_words.Count;

    public string? GetLineEntered(int line) => line >= 0 && line < player_words.Count ? player_words[line] : null;

    public GuessMark GetLetterStatus(char letter) => char.IsAsciiLetter(letter) ? letterStatus[char.ToUpperInvariant(letter) - 'A'] : GuessMark.Untried;

    public bool HasPreviouslyFound(int letterPos) => letterPos >= 0 && letterPos < lettersCorrect.Length && lettersCorrect[letterPos];

    /// <summary>Enters a letter, which is permanent if it is locked.</summary>
    public void EnterLetter(int position, char letter, bool locked)
    {
        if (position < 0 || position >= current_word.Length)
            return;
        current_word[position] = locked ? char.ToLowerInvariant(letter) : letter;
        ComputeBlank();
        needsSaving = true;
    }

    /// <summary>Deletes the letters that the player has typed.</summary>
    public void BlankCurrentWord()
    {
        for (var place = 0; place < current_word.Length; place++)
            if (char.IsAsciiLetterUpper(current_word[place]))
                EnterLetter(place, ' ', false);
    }

    /// <summary>Submits the typed word as a guess. True if it is right.</summary>
    public bool Submit()
    {
        var guess = CurrentWord.ToUpperInvariant();
        var marks = Guess.Mark(guess, Solution);
        for (var place = 0; place < marks.Length; place++)
        {
            ref var best = ref letterStatus[guess[place] - 'A'];
            if (marks[place] > best)
                best = marks[place];
            lettersCorrect[place] |= marks[place] == GuessMark.Right;
        }
        player_words.Add(guess);
        Array.Fill(current_word, ' ');
        ComputeBlank();
        needsSaving = true;
        if (guess == Solution)
            Completed = true;
        return Completed;
    }

    public override byte[] GetSave() => new WordGuessSave(Solution, letterStatus, lettersCorrect, player_words, CurrentWord).Write();

    protected override bool TryRestore(byte[] save)
    {
        if (WordGuessSave.Read(save, Solution) is not { } saved)
            return false;
        player_words.AddRange(saved.Guesses);
        (letterStatus, lettersCorrect, current_word) = (saved.Letters, saved.Found, saved.Line.ToCharArray());
        return true;
    }

    public override bool IsBlank() => player_words.Count == 0 && !Array.Exists(current_word, char.IsAsciiLetterUpper);

    public override void ForceCompleted()
    {
        Completed = true;
        Blank = false;
        needsSaving = true;
    }

    /// <summary>Enters the whole word, so that it only has to be submitted.</summary>
    protected override void ClearLastMove() => current_word = Solution.ToCharArray();

    public override void GetProgressForAnalytics(out float filledPercentage, out float errorPercentage)
    {
        filledPercentage = Completed ? 100 : lettersCorrect.Count(static found => found) * 100f / PuzzleLength;
        errorPercentage = 0;
    }

    protected override void PrepareDifficulty()
    {
        if (Difficulty is PuzzleDifficulty.Easy or PuzzleDifficulty.Medium)
            PrepareReveal(Reveal);
    }

    private void Reveal()
    {
        var easy = Difficulty == PuzzleDifficulty.Easy;
        foreach (var letter in Guess.AbsentLetters(ID, Solution, easy ? 12 : 7))
            letterStatus[letter - 'A'] = GuessMark.Absent;
        if (easy)
            EnterLetter(0, Solution[0], true);
        EnterLetter(2, Solution[2], true);
    }

    protected override void Clear()
    {
        player_words.Clear();
        letterStatus = new GuessMark[26];
        lettersCorrect = new bool[PuzzleLength];
        current_word = new string(' ', PuzzleLength).ToCharArray();
    }
}
