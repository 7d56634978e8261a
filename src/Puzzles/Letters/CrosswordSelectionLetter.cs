using SkiaSharp;

namespace Gridwise.Puzzles.Letters;

/// <summary>A key that enters a letter.</summary>
public class CrosswordSelectionLetter : Graphic, IRaised
{
    /// <summary>The size of the letter relative to the key's height, on the page.</summary>
    public const float LetterShare = 0.7f;

    protected const float Radius = 24;

    private char selectedLetter;
    private float sunk;
    private float letterSize;

    /// <summary>The button component of the same object.</summary>
    public Button Button => field ??= Get<Button>()!;

    /// <summary>The key's letter in capitals. Without a letter, the key is hidden, and setting one doesn't show it again.</summary>
    public char SelectedLetter
    {
        get => selectedLetter;
        set
        {
            Set(ref selectedLetter, char.ToUpperInvariant(value));
            if (selectedLetter == 0)
                Node.Active = false;
        }
    }

    public float LetterSize
    {
        get => letterSize;
        set => Set(ref letterSize, value);
    }

    public bool isInteractable => Button.Interactable;

    public float Edge => 8;

    public float Sunk
    {
        get => sunk;
        set => Set(ref sunk, value);
    }

    protected override float Overhang => Edge;

    public bool IsActive() => Node.Active && selectedLetter != 0;

    /// <summary>Sets whether the key can be pressed, for example because its letter is in use.</summary>
    public void ButtonInteraction(bool on) => Button.Interactable = on;

    protected override void OnPaint(Painter painter, SKSize size)
    {
        PaintGround(painter, size, Theme.Action);
        LetterPaint.Written(painter, selectedLetter, new(size.Width / 2, size.Height / 2), letterSize, Faded(Theme.OnColour));
    }

    /// <summary>Fades a colour if the key is disabled.</summary>
    protected Color Faded(Color color) => isInteractable ? color : Color.Lerp(Theme.Page, color, 0.45f);

    protected void PaintGround(Painter painter, SKSize size, Color color)
    {
        if (sunk < Edge)
            painter.Canvas.DrawRoundRect(0, Edge - sunk, size.Width, size.Height, Radius, Radius, painter.Fill(Theme.ButtonEdge));
        painter.Canvas.DrawRoundRect(0, 0, size.Width, size.Height, Radius, Radius, painter.Fill(Faded(color)));
    }
}
