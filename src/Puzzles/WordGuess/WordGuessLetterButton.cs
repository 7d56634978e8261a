using Gridwise.Puzzles.Letters;
using Gridwise.Rules.WordGuess;
using SkiaSharp;

namespace Gridwise.Puzzles.WordGuess;

/// <summary>A key of the keyboard. Its colour shows what is known about the letter. If the word doesn't contain it, the key is flat and pale.</summary>
public sealed class WordGuessLetterButton : Graphic, IRaised
{
    private const float Radius = 20;
    private const float ColorTime = 0.1f;

    private static readonly Color DarkGrey = Color.Bytes(64, 64, 64);

    private GuessMark before;
    private Glide change = new(1);
    private float sunk;
    private float letterSize;

    public required char AssignedLetter { get; init; }

    public float LetterSize
    {
        get => letterSize;
        set => Set(ref letterSize, value);
    }

    /// <summary>The button component of the same object.</summary>
    public Button Button => field ??= Get<Button>()!;

    public GuessMark LetterStatus { get; private set; }

    public float Edge => 8;

    public float Sunk
    {
        get => sunk;
        set => Set(ref sunk, value);
    }

    protected override float Overhang => Edge;

    public void SetLetterStatus(GuessMark status)
    {
        if (LetterStatus == status)
            return;
        (before, LetterStatus) = (LetterStatus, status);
        change.Set(0);
        change.To(1, ColorTime);
    }

    protected override void OnFrame()
    {
        if (change.Step(Clock.FrameTime))
            Repaint();
    }

    protected override void OnPaint(Painter painter, SKSize size)
    {
        var isOut = LetterStatus == GuessMark.Absent;
        if (sunk < Edge && !isOut)
            painter.Canvas.DrawRoundRect(0, Edge - sunk, size.Width, size.Height, Radius, Radius, painter.Fill(Theme.ButtonEdge));
        painter.Canvas.DrawRoundRect(
            0,
            0,
            size.Width,
            size.Height,
            Radius,
            Radius,
            painter.Fill(Color.Lerp(Ground(before), Ground(LetterStatus), change.Value))
        );
        LetterPaint.Printed(
            painter,
            AssignedLetter,
            new(size.Width / 2, size.Height / 2),
            letterSize,
            Color.Lerp(Ink(before), Ink(LetterStatus), change.Value)
        );
    }

    private static Color Ground(GuessMark status) => WordGuessColors.Of(status).Fade(status == GuessMark.Absent ? 0.5f : 1);

    private static Color Ink(GuessMark status) => status == GuessMark.Untried ? DarkGrey : Color.White;
}
