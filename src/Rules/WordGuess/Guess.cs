using Gridwise.Rules.Words;

namespace Gridwise.Rules.WordGuess;

/// <summary>Marks the letters of a guess, and chooses the letters that are ruled out at the easier difficulties.</summary>
public static class Guess
{
    /// <summary>The minimum and maximum word length. Shorter words are too easy, and the dictionary has no longer ones.</summary>
    public const int Shortest = 4;
    public const int Longest = Lexicon.Longest;

    /// <summary>Marks the letters of a guess. Each letter of the solution is matched only once: first with a letter in the right place,
    /// then with others from the left.</summary>
    public static GuessMark[] Mark(ReadOnlySpan<char> guess, ReadOnlySpan<char> solution)
    {
        var marks = new GuessMark[solution.Length];
        Span<int> left = stackalloc int[26];
        left.Clear();
        for (var place = 0; place < marks.Length; place++)
        {
            if (guess[place] == solution[place])
                marks[place] = GuessMark.Right;
            else
                left[solution[place] - 'A']++;
        }
        for (var place = 0; place < marks.Length; place++)
            if (marks[place] != GuessMark.Right)
                marks[place] = left[guess[place] - 'A']-- > 0 ? GuessMark.Elsewhere : GuessMark.Absent;
        return marks;
    }

    /// <summary>Chooses letters that aren't in the word. They are always the same for a puzzle.</summary>
    public static IEnumerable<char> AbsentLetters(int puzzleID, string solution, int count)
    {
        var letters = Enumerable.Range('A', 26).Select(letter => (char)letter).Where(letter => !solution.Contains(letter)).ToList();
        var random = new SeededRandom(puzzleID + 5000);
        for (; count > 0 && letters.Count > 0; count--)
        {
            var next = random.Next(letters.Count);
            yield return letters[next];
            letters.RemoveAt(next);
        }
    }
}
