using Gridwise.Rules.Words;

namespace Gridwise.Puzzles.Letters;

/// <summary>Creates the letters from which the player writes a word: its own, mixed with some wrong ones.</summary>
public static class LetterRow
{
    /// <summary>The maximum number of attempts to mix a row. Some words can't avoid showing a part of the answer,
    /// for example if all letters are the same.</summary>
    private const int MostMixes = 50;

    private const int Extra = 4;
    private const int LongWord = 8;
    private const int LongRow = 12;

    /// <summary>The number of letters in the row of a word, including the wrong ones.</summary>
    public static int CountFor(int length) => length <= LongWord ? length + Extra : Math.Max(length, LongRow);

    /// <summary>Creates the row for a word. The same seed always gives the same row.</summary>
    public static string Make(string word, bool onlyOwn, int seed)
    {
        var random = new SeededRandom(seed);
        var row = new char[CountFor(word.Length)];
        for (var i = 0; i < row.Length; i++)
        {
            row[i] = i < word.Length ? word[i] : 'Q';
            // A second Q would obviously be a wrong letter.
            while (i >= word.Length && row[i] == 'Q')
                row[i] = (char)('A' + random.Next(26));
        }
        return onlyOwn ? Own(Mix(row, word, random), word) : Mix(row, word, random);
    }

    /// <summary>Removes the wrong letters from a row, and keeps the order of the others.</summary>
    public static string Own(string row, string word)
    {
        var own = word.ToList();
        return string.Concat(row.Where(own.Remove));
    }

    /// <summary>Shuffles the letters, so that they neither reveal the word nor contain a rude one.</summary>
    public static string Mix(char[] row, string word, SeededRandom random)
    {
        for (var mixes = 0; mixes == 0 || mixes < MostMixes && (Spoils(new(row), word) || Spoils(Own(new(row), word), word)); mixes++)
            random.Mix<char>(row);
        return new(row);
    }

    /// <summary>Whether a row contains a rude word, or reveals a large part of the answer.</summary>
    private static bool Spoils(string row, string word)
    {
        var telling = Math.Min(4, word.Length);
        return RudeWords.AreIn(row)
            || World.CurrentOrNull is not null && PuzzleDataManager.instance?.CheckRudeWords(row) == true
            || Enumerable.Range(0, word.Length - telling + 1).Any(start => row.Contains(word.Substring(start, telling), StringComparison.Ordinal));
    }
}
