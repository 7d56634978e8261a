namespace Gridwise.Rules.Codeword;

/// <summary>How a codeword is stored: a number for each cell, and a letter for each number.</summary>
public static class CodewordContent
{
    /// <summary>A cell without a number.</summary>
    public const byte Block = 255;

    /// <summary>Marks the letter of a number that the puzzle prints.</summary>
    public const byte Given = 0x80;

    public const int LargestSide = 15, Letters = 26;

    private const byte LetterBits = 0x3F;

    /// <summary>A number's letter, 0 for A.</summary>
    public static int Letter(byte stored) => stored & LetterBits;

    public static bool IsGiven(byte stored) => (stored & Given) != 0;

    /// <summary>Whether the blobs of a row belong to a grid of this size whose numbers run from 1 without a gap, each with a letter of its own.</summary>
    public static bool MakesSense(byte[]? grid, byte[]? solution, int width, int height)
    {
        if (width is < 2 or > LargestSide || height is < 2 or > LargestSide || grid?.Length != width * height || solution?.Length != Letters) return false;
        var numbers = grid.Where(number => number != Block).Distinct().Order().ToArray();
        return numbers.Length > 0 && numbers[0] == 1 && numbers[^1] == numbers.Length && numbers.Length <= Letters
            && solution.Take(numbers.Length).Select(Letter).Distinct().Count(letter => letter < Letters) == numbers.Length;
    }
}
