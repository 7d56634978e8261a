using System.Globalization;
using System.Runtime.InteropServices;
using Gridwise.Rules;

namespace Gridwise.Press.Pictures;

/// <summary>A picture of the stock with its title. Its one-colour and its coloured puzzle may differ in a few cells, so that both can be solved.
/// Paintings fill the whole square, and are used for neither.</summary>
/// <param name="Title">Shown while the picture is hidden, so it is a hint and not the answer.</param>
/// <param name="Colors">The palette. Cells refer to it by index, counted from 1.</param>
/// <param name="Cells">The coloured picture by row and column; 0 for empty cells.</param>
/// <param name="Ink">The filled cells in the one-colour puzzle.</param>
/// <param name="HasInk">Whether the one-colour puzzle can be solved.</param>
/// <param name="HasColors">Whether the coloured puzzle can be solved.</param>
public sealed record StockPicture(string Title, IReadOnlyList<PaletteColor> Colors, byte[,] Cells, bool[,] Ink, bool HasInk, bool HasColors)
{
    // In the files, each cell is the letter of its colour, which is a capital if the cell is also filled in the one-colour puzzle.
    // These two characters are for cells without a colour.
    private const char Empty = '.';
    private const char EmptyInked = '#';

    private const int SquaresPerLonely = 25;

    private static readonly PaletteColor[] grounds =
    [
        new(0xD9, 0xEB, 0xF8),
        new(0xFD, 0xEE, 0xCB),
        new(0xDC, 0xF1, 0xDD),
        new(0xEA, 0xE0, 0xF5),
        new(0xFB, 0xDF, 0xDA),
    ];

    public int Side => Cells.GetLength(0);

    public bool IsPainting => !HasInk && !HasColors;

    /// <summary>The background colour that contrasts most with the picture's own colours.</summary>
    public PaletteColor Ground =>
        grounds.MaxBy(ground =>
            Colors.Min(color => Math.Abs(ground.Red - color.Red) + Math.Abs(ground.Green - color.Green) + Math.Abs(ground.Blue - color.Blue))
        );

    /// <summary>The finished picture on its background, with one pixel per cell.</summary>
    public byte[] ToPng() => PixelPng.Write(Cells, [Ground, .. Colors]);

    /// <summary>Whether the picture with its background can be divided into areas of one colour, with hardly any single cells.</summary>
    public bool HasAreas { get; } = (HasColors || !HasInk) && AreTogether(Cells);

    /// <summary>The same picture with its empty cells filled by the background colour.</summary>
    public StockPicture OnGround()
    {
        if (IsPainting)
            return this;
        var cells = (byte[,])Cells.Clone();
        foreach (ref var cell in MemoryMarshal.CreateSpan(ref cells[0, 0], cells.Length))
            if (cell == 0)
                cell = (byte)(Colors.Count + 1);
        return this with { Cells = cells, Colors = [.. Colors, Ground] };
    }

    /// <summary>The mirrored picture.</summary>
    public StockPicture Mirrored()
    {
        return this with { Cells = Turn(Cells), Ink = Turn(Ink) };

        T[,] Turn<T>(T[,] cells)
        {
            var turned = new T[Side, Side];
            for (var row = 0; row < Side; row++)
            for (var column = 0; column < Side; column++)
                turned[row, column] = cells[row, Side - 1 - column];
            return turned;
        }
    }

    /// <summary>Reads the lines below a title: the side length, the possible puzzles ("ink", "colours" or both;
    /// "full" for a painting) and the palette, followed by the rows.</summary>
    public static StockPicture Read(string title, string head, ReadOnlySpan<string> rows)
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
                if (char.IsAsciiLetter(cell))
                    cells[row, column] = (byte)(char.ToLowerInvariant(cell) - 'a' + 1);
            }
        }
        return new(title, [.. words.Where(word => word.StartsWith('#')).Select(ReadColor)], cells, ink, words.Contains("ink"), words.Contains("colours"));
    }

    public IEnumerable<string> Write()
    {
        yield return string.Join(' ', [$"{Side}", .. Fitness(), .. Colors.Select(color => $"#{color.Red:X2}{color.Green:X2}{color.Blue:X2}")]);
        for (var row = 0; row < Side; row++)
        {
            yield return string.Concat(
                Enumerable
                    .Range(0, Side)
                    .Select(column =>
                        (Cells[row, column], Ink[row, column]) switch
                        {
                            (0, false) => Empty,
                            (0, true) => EmptyInked,
                            var (color, inked) => (char)((inked ? 'A' : 'a') + color - 1),
                        }
                    )
            );
        }
    }

    private IEnumerable<string> Fitness()
    {
        if (IsPainting)
            yield return "full";
        if (HasInk)
            yield return "ink";
        if (HasColors)
            yield return "colours";
    }

    private static bool AreTogether(byte[,] cells)
    {
        var (side, lonely) = (cells.GetLength(0), 0);
        for (var row = 0; row < side; row++)
        for (var column = 0; column < side; column++)
            lonely +=
                IsAlike(row, column, row - 1, column)
                || IsAlike(row, column, row + 1, column)
                || IsAlike(row, column, row, column - 1)
                || IsAlike(row, column, row, column + 1)
                    ? 0
                    : 1;
        return lonely * SquaresPerLonely <= side * side;

        bool IsAlike(int row, int column, int otherRow, int otherColumn) =>
            otherRow >= 0 && otherColumn >= 0 && otherRow < side && otherColumn < side && cells[row, column] == cells[otherRow, otherColumn];
    }

    private static PaletteColor ReadColor(string text)
    {
        var color = int.Parse(text.AsSpan(1), NumberStyles.HexNumber, CultureInfo.InvariantCulture);
        return new((byte)(color >> 16), (byte)(color >> 8), (byte)color);
    }
}
