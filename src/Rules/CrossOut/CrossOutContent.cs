using System.Text;

namespace Gridwise.Rules.CrossOut;

/// <summary>Reads and writes the stored grid: two letters per cell, of which the right one is a capital, with commas between the cells.</summary>
public static class CrossOutContent
{
    public const int LargestSide = 7;

    private const char Between = ',';

    public static byte[] Write(IEnumerable<string> cells) => Encoding.UTF8.GetBytes(string.Join(Between, cells));

    /// <summary>Reads the cells row by row, with an empty text where there is no cell. Null if they don't fit a grid of this size.</summary>
    public static string[]? Read(byte[]? data, int width, int height)
    {
        if (data is null || width is < 2 or > LargestSide || height is < 2 or > LargestSide)
            return null;
        var cells = Encoding.UTF8.GetString(data).Split(Between).Select(static cell => cell.Length == 2 ? cell : "").ToArray();
        var makesSense = cells.All(static cell => cell.Length == 0 || cell.All(char.IsAsciiLetter) && char.IsUpper(cell[0]) != char.IsUpper(cell[1]));
        return cells.Length == width * height && makesSense && cells.Any(static cell => cell.Length > 0) ? cells : null;
    }
}
