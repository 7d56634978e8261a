using System.Globalization;

namespace Gridwise.Player.Words;

/// <summary>Whole numbers as the player reads them.</summary>
public static class Numbers
{
    private const int FirstPuzzle = 5000;

    // Boards paint hundreds of small ones in a frame.
    private static readonly string[] Small = [.. Enumerable.Range(0, 100).Select(static number => number.ToString(CultureInfo.InvariantCulture))];

    public static string Text(int number) => (uint)number < (uint)Small.Length ? Small[number] : number.ToString(CultureInfo.InvariantCulture);

    /// <summary>With a comma between the thousands.</summary>
    public static string Grouped(int number) => number.ToString("N0", CultureInfo.InvariantCulture);

    /// <summary>The number a puzzle is known by.</summary>
    public static string OfPuzzle(int puzzleID) => "#" + Text(puzzleID + FirstPuzzle);
}
