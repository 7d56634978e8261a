using System.Globalization;
using Gridwise.Rules.PictureCross;

namespace Gridwise.Press.Kinds.PictureCross;

/// <summary>A picture of the stock in one size. Its puzzle in one colour and its puzzle in several may differ in a few squares, so that both can be solved.</summary>
/// <param name="Colors">The palette; a cell's number counts from 1.</param>
/// <param name="Cells">The coloured picture by row and column, 0 = empty.</param>
/// <param name="Ink">What is filled in the puzzle of one colour.</param>
/// <param name="HasInk">Whether the puzzle of one colour is fit for print.</param>
/// <param name="HasColors">Whether the coloured puzzle is fit for print.</param>
public sealed record StockBoard(IReadOnlyList<PaletteColor> Colors, byte[,] Cells, bool[,] Ink, bool HasInk, bool HasColors)
{
    // In the file a cell is a letter for its colour, in capitals where it is inked; these two are the empty ones.
    private const char Empty = '.';
    private const char EmptyInked = '#';

    public int Side => Cells.GetLength(0);

    /// <summary>Reads the lines of one board: side, fitness ("ink", "colours" or both) and palette, then its rows.</summary>
    public static StockBoard Read(string head, ReadOnlySpan<string> rows)
    {
        var words = head.Split(' ', StringSplitOptions.RemoveEmptyEntries);
        var side = rows.Length;
        var cells = new byte[side, side];
        var ink = new bool[side, side];
        for (var row = 0; row < side; row++)
        {
            for (var column = 0; column < side; column++)
            {
                var cell = rows[row][column];
                ink[row, column] = cell == EmptyInked || char.IsAsciiLetterUpper(cell);
                if (char.IsAsciiLetter(cell)) cells[row, column] = (byte)(char.ToLowerInvariant(cell) - 'a' + 1);
            }
        }
        return new([.. words.Where(word => word.StartsWith('#')).Select(ReadColor)], cells, ink, words.Contains("ink"), words.Contains("colours"));
    }

    public IEnumerable<string> Write()
    {
        yield return string.Join(' ', [$"{Side}", .. HasInk ? ["ink"] : Array.Empty<string>(), .. HasColors ? ["colours"] : Array.Empty<string>(), .. Colors.Select(color => $"#{color.Red:X2}{color.Green:X2}{color.Blue:X2}")]);
        for (var row = 0; row < Side; row++)
        {
            yield return string.Concat(Enumerable.Range(0, Side).Select(column => (Cells[row, column], Ink[row, column]) switch
            {
                (0, false) => Empty,
                (0, true) => EmptyInked,
                var (color, inked) => (char)((inked ? 'A' : 'a') + color - 1),
            }));
        }
    }

    private static PaletteColor ReadColor(string text)
    {
        var color = int.Parse(text.AsSpan(1), NumberStyles.HexNumber, CultureInfo.InvariantCulture);
        return new((byte)(color >> 16), (byte)(color >> 8), (byte)color);
    }
}
