using System.Globalization;

namespace Gridwise.Player.Words;

/// <summary>Formats whole numbers for the player.</summary>
public static class Numbers
{
    private const int FirstPuzzle = 5000;

    // Cached, as boards paint hundreds of small numbers in each frame.
    private static readonly string[] Small = [.. Enumerable.Range(0, 100).Select(static number => number.ToString(CultureInfo.InvariantCulture))];

    public static string Text(int number) => (uint)number < (uint)Small.Length ? Small[number] : number.ToString(CultureInfo.InvariantCulture);

    /// <summary>Formats a number with thousands separators.</summary>
    public static string Grouped(int number) => number.ToString("N0", CultureInfo.InvariantCulture);

    /// <summary>The puzzle's number as the player sees it.</summary>
    public static string OfPuzzle(int puzzleID) => "#" + Text(puzzleID + FirstPuzzle);
}
