using Gridwise.Rules.Words;

namespace Gridwise.Puzzles.Letters;

/// <summary>The letters from which a word is written: its own, mixed with others that lead astray.</summary>
public static class LetterRow
{
    /// <summary>Some rows can't help showing a piece of the answer, as when all its letters are equal.</summary>
    private const int MostMixes = 50;

    private const int Extra = 4, LongWord = 8, LongRow = 12;

    /// <summary>How many letters the row of a word has, with those that lead astray.</summary>
    public static int CountFor(int length) => length <= LongWord ? length + Extra : Math.Max(length, LongRow);

    /// <summary>The same for a seed each time it is made.</summary>
    public static string Make(string word, bool onlyOwn, int seed)
    {
        var random = new SeededRandom(seed);
        var row = new char[CountFor(word.Length)];
        for (var i = 0; i < row.Length; i++)
        {
            row[i] = i < word.Length ? word[i] : 'Q';
            // No word would want another Q.
            while (i >= word.Length && row[i] == 'Q') row[i] = (char)('A' + random.Next(26));
        }
        return onlyOwn ? Own(Mix(row, word, random), word) : Mix(row, word, random);
    }

    /// <summary>What is left of a row without the letters that lead astray, in the same order.</summary>
    public static string Own(string row, string word)
    {
        var own = word.ToList();
        return string.Concat(row.Where(own.Remove));
    }

    /// <summary>Mixes the letters from which a word is written, so that they neither tell it nor show a rude one.</summary>
    public static string Mix(char[] row, string word, SeededRandom random)
    {
        for (var mixes = 0; mixes == 0 || mixes < MostMixes && (Spoils(new(row), word) || Spoils(Own(new(row), word), word)); mixes++) random.Mix<char>(row);
        return new(row);
    }

    /// <summary>Whether a row shows a rude word, or so much of the answer that it gives it away.</summary>
    private static bool Spoils(string row, string word)
    {
        var telling = Math.Min(4, word.Length);
        return RudeWords.AreIn(row) || World.CurrentOrNull is not null && PuzzleDataManager.instance?.CheckRudeWords(row) == true || Enumerable.Range(0, word.Length - telling + 1).Any(start => row.Contains(word.Substring(start, telling), StringComparison.Ordinal));
    }
}
