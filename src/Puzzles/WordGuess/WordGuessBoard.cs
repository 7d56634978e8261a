using System.Numerics;
using Gridwise.Puzzles.Letters;
using Gridwise.Rules.WordGuess;
using SkiaSharp;

namespace Gridwise.Puzzles.WordGuess;

/// <summary>Paints all lines of the puzzle.</summary>
public sealed class WordGuessBoard : BoardGraphic<WordGuessLine>, IPointerClick
{
    public const float Width = 1326;

    /// <summary>The space above the first line and beside all lines. It is needed because new letters are enlarged for a moment.</summary>
    public const float Margin = LineGap;

    private const float LargestSquare = 184;
    private const float Gap = 16;
    private const float LineGap = 20;
    private const float Rim = 6;
    private const float Radius = 20;

    private static readonly Color Empty = Color.Bytes(128, 128, 128);
    private static readonly Color Typed = Color.Bytes(4, 147, 223);

    /// <summary>Raised when a square is clicked, with its line and its position there.</summary>
    public event Action<int, int>? Clicked;

    private int Length => Parts.Length == 0 ? 5 : Parts[0].Length;

    private float Square => Math.Min(LargestSquare, MathF.Floor((Width - 2 * Margin + Gap) / Length) - Gap);

    /// <summary>The distance from one line to the next.</summary>
    public float LineStep => Square + LineGap;

    /// <summary>The width of a line.</summary>
    public float LineWidth => Length * (Square + Gap) - Gap;

    /// <summary>The area of the view that the lines use.</summary>
    public SKRect PrintedIn(Vector2 view) => SKRect.Create((view.X - LineWidth) / 2, Margin, LineWidth, view.Y - Margin - LineGap);

    public void Show(WordGuessLine[] lines)
    {
        Parts = lines;
        Repaint();
    }

    public void OnPointerClick(PointerEvent pointer)
    {
        var point = Rect.ToDrawing(pointer.Position);
        var (line, place) = ((int)MathF.Floor((point.Y - Margin) / LineStep), (int)MathF.Floor((point.X - Left) / (Square + Gap)));
        if (line >= 0 && line < Parts.Length && place >= 0 && place < Length)
            Clicked?.Invoke(line, place);
    }

    private float Left => (Rect.Width - LineWidth) / 2;

    protected override void OnPaint(Painter painter, SKSize size)
    {
        for (var line = 0; line < Parts.Length; line++)
        {
            if (Parts[line].Alpha <= 0)
                continue;
            for (var place = 0; place < Length; place++)
            {
                painter.Canvas.Save();
                painter.Canvas.Translate(Left + place * (Square + Gap) + Square / 2 + Parts[line].Offset, Margin + line * LineStep + Square / 2);
                Paint(painter, Parts[line][place], Parts[line].Alpha);
                painter.Canvas.Restore();
            }
        }
    }

    private void Paint(Painter painter, WordGuessCell cell, float alpha)
    {
        var canvas = painter.Canvas;
        canvas.Scale(1 + cell.Swelling, (1 + cell.Swelling) * cell.Height);
        var half = Square / 2;
        if (cell.Mark != GuessMark.Untried)
        {
            canvas.DrawRoundRect(-half, -half, Square, Square, Radius, Radius, painter.Fill(WordGuessColors.Of(cell.Mark).Fade(alpha)));
            LetterPaint.Printed(painter, cell.Letter, default, Square * 0.6f, Color.White.Fade(alpha));
            // The squares of long words are small, so shrink the icon.
            var sign = Math.Min(1, Square / 120);
            WordGuessColors.PaintSign(painter, cell.Mark, half - 28 * sign, half - 30 * sign, 1.2f * sign);
            return;
        }
        canvas.DrawRoundRect(-half, -half, Square, Square, Radius, Radius, painter.Fill(Color.Lerp(Theme.Paper, Theme.Chosen, cell.CursorAlpha).Fade(alpha)));
        if (cell.CursorAlpha < 1)
            canvas.DrawRoundRect(
                Rim / 2 - half,
                Rim / 2 - half,
                Square - Rim,
                Square - Rim,
                Radius - Rim / 2,
                Radius - Rim / 2,
                painter.Stroke((cell.IsBlank ? Empty : Typed).Fade(alpha * (1 - cell.CursorAlpha)), Rim)
            );
        if (cell.Locked)
            LetterPaint.Printed(painter, cell.Letter, default, Square * 0.58f, GameSaveManager.InkColor);
        else
            LetterPaint.Written(painter, cell.Letter, default, Square * 0.74f, GameSaveManager.InkColor);
    }
}
