using SkiaSharp;

namespace Gridwise.Puzzles.WordGuess;

/// <summary>Paints three guesses of a word with a certain length, for the miniature of an untouched puzzle.</summary>
public sealed class WordGuessIcon : Graphic
{
    private const int Guesses = 3;
    private const float LargestStep = 119;

    private int length;

    /// <summary>The number of letters in the word.</summary>
    public int Length
    {
        get => length;
        set => Set(ref length, value);
    }

    protected override void OnPaint(Painter painter, SKSize size)
    {
        var step = Math.Min(LargestStep, size.Width / length);
        var (square, dot, corner) = (0.86f * step, 0.23f * step, 0.18f * step);
        for (var guess = 0; guess < Guesses; guess++)
        for (var place = 0; place < length; place++)
        {
            var (x, y) = (size.Width / 2 + (place - (length - 1) / 2f) * step, size.Height / 2 + (guess - (Guesses - 1) / 2f) * step);
            if (IsRight(guess, place))
                painter.Canvas.DrawRoundRect(x - square / 2, y - square / 2, square, square, corner, corner, painter.Fill(Theme.Action));
            else
                painter.Canvas.DrawCircle(x, y, dot, painter.Fill(Theme.Action));
        }
    }

    /// <summary>Each guess has more right letters than the one before, and the last one has all.</summary>
    private static bool IsRight(int guess, int place) =>
        guess switch
        {
            0 => place % 3 == 1,
            1 => place % 4 != 1,
            _ => true,
        };
}
