using Gridwise.Rules.Words;

namespace Gridwise.Rules.WordGuess;

/// <summary>How a guess is marked, and which letters an easier start rules out.</summary>
public static class Guess
{
    /// <summary>Fewer letters leave nothing to guess, and the dictionary knows no longer words.</summary>
    public const int Shortest = 4, Longest = Lexicon.Longest;

    /// <summary>Marks every letter. One that the word holds once is found once: first where it is right, then from the left.</summary>
    public static GuessMark[] Mark(ReadOnlySpan<char> guess, ReadOnlySpan<char> solution)
    {
        var marks = new GuessMark[solution.Length];
        Span<int> left = stackalloc int[26];
        left.Clear();
        for (var place = 0; place < marks.Length; place++)
        {
            if (guess[place] == solution[place]) marks[place] = GuessMark.Right;
            else left[solution[place] - 'A']++;
        }
        for (var place = 0; place < marks.Length; place++)
            if (marks[place] != GuessMark.Right) marks[place] = left[guess[place] - 'A']-- > 0 ? GuessMark.Elsewhere : GuessMark.Absent;
        return marks;
    }

    /// <summary>Letters that aren't in the word, always the same for a puzzle.</summary>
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
