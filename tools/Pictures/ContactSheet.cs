using Gridwise.Press.Pictures;
using SkiaSharp;

namespace Gridwise.Pictures;

/// <summary>Puts pictures with their names on one large sheet, for selecting them.</summary>
public static class ContactSheet
{
    /// <summary>The boards of a picture: in colours and in one colour, as far as they are suitable.</summary>
    public static IReadOnlyList<Board> Boards(StockPicture picture)
    {
        var boards = new List<Board>();
        if (picture.HasColors || picture.IsPainting)
            boards.Add(new(picture.Cells, [.. picture.Colors.Select(color => new SKColor(color.Red, color.Green, color.Blue))]));
        if (!picture.HasInk)
            return boards;

        var ink = new byte[picture.Side, picture.Side];
        for (var row = 0; row < picture.Side; row++)
        {
            for (var column = 0; column < picture.Side; column++)
                ink[row, column] = picture.Ink[row, column] ? (byte)1 : (byte)0;
        }
        boards.Add(new(ink, [new(0x22, 0x33, 0x55)]));
        return boards;
    }

    public static void Save(string file, IReadOnlyList<(string Name, IReadOnlyList<Board> Boards)> entries, int columns, int cell)
    {
        const int label = 16;
        const int gap = 8;
        var width = entries.Max(entry => entry.Boards.Sum(board => cell + gap)) + 8;
        var height = cell + label + gap;
        using var bitmap = new SKBitmap(columns * width, (entries.Count + columns - 1) / columns * height);
        using var canvas = new SKCanvas(bitmap);
        canvas.Clear(SKColors.White);
        using var font = new SKFont(SKTypeface.FromFile(Path.Combine(AppContext.BaseDirectory, "Figtree_600SemiBold.ttf")), 13);
        using var paint = new SKPaint();
        for (var index = 0; index < entries.Count; index++)
        {
            float left = index % columns * width;
            float top = index / columns * height;
            paint.Color = SKColors.Black;
            canvas.DrawText(entries[index].Name, left + 2, top + 12, SKTextAlign.Left, font, paint);
            foreach (var board in entries[index].Boards)
            {
                var size = (float)cell / board.Side;
                paint.Color = new(0xDD, 0xDD, 0xDD);
                canvas.DrawRect(left, top + label, cell, cell, paint);
                for (var row = 0; row < board.Side; row++)
                {
                    for (var column = 0; column < board.Side; column++)
                    {
                        var color = board.Cells[row, column];
                        paint.Color = color == 0 ? SKColors.White : board.Colors[color - 1];
                        canvas.DrawRect(left + column * size, top + label + row * size, size, size, paint);
                    }
                }
                left += cell + gap;
            }
        }
        using var stream = File.Create(file);
        bitmap.Encode(stream, SKEncodedImageFormat.Png, 90);
    }
}
