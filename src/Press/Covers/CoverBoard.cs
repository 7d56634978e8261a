using Gridwise.Press.Composer;
using Gridwise.Press.Pictures;
using Gridwise.Rules;
using SkiaSharp;

namespace Gridwise.Press.Covers;

/// <summary>Draws the puzzle on a cover as a small white board.</summary>
public sealed class CoverBoard
{
    private static readonly SKColor ink = new(33, 43, 66);
    private static readonly DrawingSheet signs = DrawingSheet.Load("kinds.svg");

    private readonly Action<SKCanvas, SKRect, CoverTheme> paint;

    private CoverBoard(Action<SKCanvas, SKRect, CoverTheme> paint) => this.paint = paint;

    /// <summary>The board for issues with all kinds.</summary>
    public static CoverBoard Mixed { get; } = new((canvas, place, theme) => Cells(canvas, place, theme, ["7", "A", "X", "O", "3", "W", "E", "X", "5"]));

    public static CoverBoard Of(Shelf shelf) =>
        shelf.Code switch
        {
            "sudo" => new((canvas, place, theme) => Cells(canvas, place, theme, ["5", "", "4", "", "7", "2", "1", "9", ""])),
            "ksud" => new(Cages),
            "noux" => new((canvas, place, theme) => Cells(canvas, place, theme, ["O", "X", "O", "X", "X", "O", "O", "O", "X"])),
            "picx" => new((canvas, place, theme) => Pixels(canvas, place, theme, isColored: false)),
            "pcxc" => new((canvas, place, theme) => Pixels(canvas, place, theme, isColored: true)),
            "vary" => Mixed,
            _ => new((canvas, place, theme) => Sign(canvas, place, Rules.Kinds.Of(shelf.Type).Sign)),
        };

    public void Paint(SKCanvas canvas, SKRect place, CoverTheme theme)
    {
        using var shadow = new SKPaint { IsAntialias = true, Color = new(24, 36, 66, 56) };
        canvas.DrawRoundRect(SKRect.Create(place.Left + 9, place.Top + 15, place.Width, place.Height), 30, 30, shadow);
        using var white = new SKPaint { IsAntialias = true, Color = SKColors.White };
        canvas.DrawRoundRect(place, 30, 30, white);
        paint(canvas, SKRect.Inflate(place, -12, -12), theme);
    }

    private static void Cells(SKCanvas canvas, SKRect place, CoverTheme theme, string[] letters)
    {
        var side = (int)Math.Sqrt(letters.Length);
        var step = place.Width / side;
        using var fill = new SKPaint { IsAntialias = true };
        for (var cell = 0; cell < letters.Length; cell++)
        {
            var box = SKRect.Create(place.Left + cell % side * step + 3, place.Top + cell / side * step + 3, step - 6, step - 6);
            fill.Color = cell % 2 == 0 ? theme.Tint : new(244, 246, 251);
            canvas.DrawRoundRect(box, 15, 15, fill);
            Letter(
                canvas,
                letters[cell],
                box,
                letters[cell] switch
                {
                    "O" => new(0, 120, 190),
                    "X" => new(214, 84, 60),
                    _ => ink,
                }
            );
        }
    }

    private static void Letter(SKCanvas canvas, string letter, SKRect box, SKColor color)
    {
        using var font = new SKFont(CoverFiles.Text, box.Height * 0.75f) { Subpixel = true };
        using var paint = new SKPaint { IsAntialias = true, Color = color };
        canvas.DrawText(letter, box.MidX, box.MidY + box.Height * 0.265f, SKTextAlign.Center, font, paint);
    }

    /// <summary>Draws 3 x 3 cells in dashed cages with their sums.</summary>
    private static void Cages(SKCanvas canvas, SKRect place, CoverTheme theme)
    {
        Cells(canvas, place, theme, ["", "", "", "", "8", "", "6", "", "2"]);
        var step = place.Width / 3;
        using var line = new SKPaint
        {
            IsAntialias = true,
            Color = new(178, 62, 98),
            IsStroke = true,
            StrokeWidth = 6.6f,
            StrokeCap = SKStrokeCap.Round,
            PathEffect = SKPathEffect.CreateDash([15, 12], 0),
        };
        using var font = new SKFont(CoverFiles.Text, 45) { Subpixel = true };
        using var sum = new SKPaint { IsAntialias = true, Color = new(178, 62, 98) };
        foreach (
            var (column, row, width, height, text) in new[] { (0, 0, 2, 1, "12"), (2, 0, 1, 2, "9"), (0, 1, 1, 2, "10"), (1, 1, 1, 1, "8"), (1, 2, 2, 1, "3") }
        )
        {
            var cage = SKRect.Create(place.Left + column * step + 15, place.Top + row * step + 15, width * step - 30, height * step - 30);
            canvas.DrawRoundRect(cage, 12, 12, line);
            using var gap = new SKPaint { Color = (column + row) % 2 == 0 ? theme.Tint : new(244, 246, 251) };
            canvas.DrawRect(SKRect.Create(cage.Left - 6, cage.Top - 6, font.MeasureText(text) + 15, 42), gap);
            canvas.DrawText(text, cage.Left, cage.Top + 30, SKTextAlign.Left, font, sum);
        }
    }

    /// <summary>Draws a picture from the stock. It differs between themes.</summary>
    private static void Pixels(SKCanvas canvas, SKRect place, CoverTheme theme, bool isColored)
    {
        const int Side = 15;
        var pictures = PictureStock.All.Where(picture => picture.Side == Side && (isColored ? picture.HasColors : picture.HasInk)).ToArray();
        var picture = pictures[theme.Number * 7 % pictures.Length];
        var step = place.Width / Side;
        using var fill = new SKPaint { IsAntialias = true };
        for (var y = 0; y < Side; y++)
        {
            for (var x = 0; x < Side; x++)
            {
                fill.Color =
                    isColored && picture.Cells[y, x] > 0 ? Color(picture.Colors[picture.Cells[y, x] - 1])
                    : !isColored && picture.Ink[y, x] ? ink
                    : theme.Tint;
                canvas.DrawRoundRect(SKRect.Create(place.Left + x * step, place.Top + y * step, step - 2.4f, step - 2.4f), 3, 3, fill);
            }
        }

        static SKColor Color(PaletteColor color) => new(color.Red, color.Green, color.Blue);
    }

    private static void Sign(SKCanvas canvas, SKRect place, string name) => signs.Draw(canvas, name, SKRect.Inflate(place, -30, -30), ink);
}
