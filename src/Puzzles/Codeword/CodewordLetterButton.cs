using Gridwise.Puzzles.Letters;
using SkiaSharp;

namespace Gridwise.Puzzles.Codeword;

/// <summary>A button for a letter, with the number that it is assigned to.</summary>
public sealed class CodewordLetterButton : CrosswordSelectionLetter
{
    private const float Strip = 40;

    /// <summary>The sizes of the player's and of given letters above the strip with the number, relative to the available height,
    /// and to a letter that fills the whole button.</summary>
    private const float WrittenRoom = 0.85f;
    private const float PrintedRoom = 0.675f;
    private const float PrintedShare = 0.72f;

    private static readonly Color Used = Color.Bytes(116, 185, 224);

    private int number;
    private bool highlighted;

    /// <summary>The number that has this letter; 0 if it is free.</summary>
    public int Value
    {
        get => number;
        private set => Set(ref number, value);
    }

    /// <summary>Whether the letter's number is selected.</summary>
    public bool Highlighted
    {
        get => highlighted;
        set => Set(ref highlighted, value);
    }

    /// <summary>Sets the letter's number. If it is certain, the button is disabled.</summary>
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
        PaintGround(
            painter,
            size,
            highlighted ? Theme.Chosen
                : isSure ? Theme.Action
                : Used
        );
        var ink = isSure ? Faded(Theme.OnColour) : Theme.Ink;
        var middle = new SKPoint(size.Width / 2, (size.Height - Strip) / 2);
        var room = size.Height - Strip;
        if (isSure)
            LetterPaint.Printed(painter, SelectedLetter, middle, Math.Min(PrintedRoom * room, PrintedShare * LetterSize), ink);
        else
            LetterPaint.Written(painter, SelectedLetter, middle, Math.Min(WrittenRoom * room, LetterSize), ink);
        if (number == 0)
            return;
        using var strip = new SKRoundRect();
        var foot = new SKRect(0, size.Height - Strip, size.Width, size.Height);
        strip.SetRectRadii(foot, [new(0, 0), new(0, 0), new(Radius, Radius), new(Radius, Radius)]);
        painter.Canvas.DrawRoundRect(strip, painter.Fill(highlighted ? Color.Bytes(120, 60, 0).Fade(0.2f) : Color.Bytes(0, 40, 90).Fade(0.2f)));
        painter.Write(Numbers.Text(number), foot, 30, ink, Face.Figtree600);
    }
}
