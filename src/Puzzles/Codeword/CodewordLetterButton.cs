using Gridwise.Puzzles.Letters;
using SkiaSharp;

namespace Gridwise.Puzzles.Codeword;

/// <summary>A letter of the alphabet, with the number that it stands for once that is known or guessed.</summary>
public sealed class CodewordLetterButton : CrosswordSelectionLetter
{
    private const float Strip = 40;

    /// <summary>Above the strip, the sizes of written and of printed letters to the room, and to a letter that has the whole key.</summary>
    private const float WrittenRoom = 0.85f, PrintedRoom = 0.675f, PrintedShare = 0.72f;

    private static readonly Color Used = Color.Bytes(116, 185, 224);

    private int number;
    private bool highlighted;

    /// <summary>The number that has this letter; 0 while it is free.</summary>
    public int Value { get => number; private set => Set(ref number, value); }

    /// <summary>Its number is the chosen one.</summary>
    public bool Highlighted { get => highlighted; set => Set(ref highlighted, value); }

    /// <summary>A letter that is known for sure can't be pressed.</summary>
    public void SetNumber(int value, bool isSure)
    {
        Value = value;
        ButtonInteraction(!isSure);
    }

    protected override void OnPaint(Painter painter, SKSize size)
    {
        if (number == 0 && !highlighted)
        {
            base.OnPaint(painter, size);
            return;
        }
        var isSure = !isInteractable;
        PaintGround(painter, size, highlighted ? Theme.Chosen : isSure ? Theme.Action : Used);
        var ink = isSure ? Faded(Theme.OnColour) : Theme.Ink;
        var middle = new SKPoint(size.Width / 2, (size.Height - Strip) / 2);
        var room = size.Height - Strip;
        if (isSure) LetterPaint.Printed(painter, SelectedLetter, middle, Math.Min(PrintedRoom * room, PrintedShare * LetterSize), ink);
        else LetterPaint.Written(painter, SelectedLetter, middle, Math.Min(WrittenRoom * room, LetterSize), ink);
        if (number == 0) return;
        using var strip = new SKRoundRect();
        var foot = new SKRect(0, size.Height - Strip, size.Width, size.Height);
        strip.SetRectRadii(foot, [new(0, 0), new(0, 0), new(Radius, Radius), new(Radius, Radius)]);
        painter.Canvas.DrawRoundRect(strip, painter.Fill(highlighted ? Color.Bytes(120, 60, 0).Fade(0.2f) : Color.Bytes(0, 40, 90).Fade(0.2f)));
        painter.Write(Numbers.Text(number), foot, 30, ink, Face.Figtree600);
    }
}
