using Gridwise.Puzzles.Pictures;
using Gridwise.Rules.PictureCross;
using SkiaSharp;

namespace Gridwise.Puzzles.PictureCross;

/// <summary>A clue: the length of a run. With several colours, it has a background in its colour. It is struck out when its run has been drawn.</summary>
public sealed class PCValue : IBoardPart
{
    private const float Swatch = 58;
    private const float SizingTime = 0.2f;
    private const float Shrunk = 0.8f;

    private static readonly SKPath[] strokes =
    [
        .. new[] { "M-27 9C-12 3 6 -1 28 -9", "M-28 -5C-8 2 10 0 27 7", "M-26 12C-10 2 8 2 27 -12", "M-28 2C-14 -6 6 7 28 -3" }.Select(SKPath.ParseSvgPathData),
    ];

    private readonly string text;
    private readonly Color? swatch;
    private readonly Color ink;
    private Glide size = new(1);
    private int stroke = -1;
    private int drawnColor = -1;

    public PCValue(int number, int colorIndex, Color? color)
    {
        ColorIndex = colorIndex;
        text = Numbers.Text(number);
        swatch = colorIndex >= PictureCrossCell.FirstColor ? color : null;
        ink = swatch is { } ground && PictureColors.ShouldTextBeBlack(ground) ? Theme.Ink : Color.White;
    }

    /// <summary>The palette index of the clue's colour, or ink.</summary>
    public int ColorIndex { get; }

    /// <summary>Whether the clue's run has been drawn.</summary>
    public bool Striked { get; private set; }

    public void Strike(bool struck, Random random)
    {
        if (Striked == struck)
            return;
        Striked = struck;
        if (struck)
            stroke = random.Next(strokes.Length);
        Resize();
    }

    /// <summary>Enlarges the clue if it has the selected colour. The index is -1 if no colour is selected, for example with crosses.</summary>
    public void HighlightColorIndex(int colorIndex)
    {
        drawnColor = colorIndex;
        Resize();
    }

    public bool Step(float seconds) => size.Step(seconds);

    /// <summary>Paints the clue around a point, at this scale.</summary>
    /// <param name="fontSize">The font size; 0 to leave out the number.</param>
    /// <param name="pale">Whether the line is complete. All of its clues are then equally pale.</param>
    public void Paint(Painter painter, float x, float y, float scale, bool pale, float fontSize)
    {
        var canvas = painter.Canvas;
        canvas.Save();
        canvas.Translate(x, y);
        canvas.Scale(scale * size.Value);
        var opacity =
            pale ? 0.6f
            : Striked ? 0.5f
            : 1;
        // White numbers couldn't be read on a pale strip.
        var ink = pale && swatch is null ? Theme.Ink : this.ink;
        if (swatch is { } color)
        {
            canvas.DrawRoundRect(-Swatch / 2, -Swatch / 2, Swatch, Swatch, 13, 13, painter.Fill(color.Fade(opacity)));
            if (drawnColor == ColorIndex && !Striked)
                canvas.DrawRoundRect(-Swatch / 2, -Swatch / 2, Swatch, Swatch, 13, 13, painter.Stroke(Color.White.Fade(opacity), 5));
        }
        if (fontSize > 0)
            painter.Write(text, new SKPoint(0, fontSize * 0.35f), fontSize, ink.Fade(opacity), Face.Figtree700);
        if (Striked && fontSize > 0)
        {
            var line = painter.Stroke(ink.Fade(pale ? opacity : 1.6f * opacity), 6);
            line.StrokeCap = SKStrokeCap.Round;
            canvas.DrawPath(strokes[stroke], line);
        }
        canvas.Restore();
    }

    private void Resize()
    {
        if (swatch is not null)
            size.To(Striked || drawnColor != -1 && drawnColor != ColorIndex ? Shrunk : 1, SizingTime);
    }
}
