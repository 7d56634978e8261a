namespace Gridwise.Rules.Codeword;

/// <summary>The stored codeword: a number for each cell, and a letter for each number.</summary>
public static class CodewordContent
{
    /// <summary>Marks a cell without a number.</summary>
    public const byte Block = 255;

    /// <summary>Marks a letter that is given.</summary>
    public const byte Given = 0x80;

    public const int LargestSide = 15;
    public const int Letters = 26;

    private const byte LetterBits = 0x3F;

    /// <summary>The letter of a number; 0 is A.</summary>
    public static int Letter(byte stored) => stored & LetterBits;

    public static bool IsGiven(byte stored) => (stored & Given) != 0;

    /// <summary>Whether the stored data fits a grid of this size. Each number in the grid needs a letter of its own.</summary>
    public static bool MakesSense(byte[]? grid, byte[]? solution, int width, int height)
    {
        if (width is < 2 or > LargestSide || height is < 2 or > LargestSide || grid?.Length != width * height || solution?.Length != Letters)
            return false;
        var numbers = grid.Where(number => number != Block).Distinct().ToArray();
        return numbers.Length > 0
            && Array.TrueForAll(numbers, static number => number is > 0 and <= Letters)
            && numbers.Select(number => Letter(solution[number - 1])).Distinct().Count(letter => letter < Letters) == numbers.Length;
    }
}
