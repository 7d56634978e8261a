using Gridwise.Rules.WordGuess;

namespace Gridwise.Puzzles.WordGuess;

/// <summary>The visible state of a square: its letter, and the mark that it got in a guess.</summary>
public sealed class WordGuessCell : IBoardPart
{
    private const float FlipTime = 0.4f;
    private const float PulseTime = 0.3f;
    private const float CursorTime = 0.1f;

    private Glide flip;
    private Glide pulse;
    private Glide cursor;
    private GuessMark mark;

    /// <summary>The letter in capitals; 0 for none.</summary>
    public char Letter { get; private set; }

    /// <summary>Whether the letter was revealed, so that the player can't change it.</summary>
    public bool Locked { get; set; }

    public bool Selected { get; private set; }

    public bool IsBlank => Letter == 0;

    /// <summary>The mark, once the square has turned over far enough to show it.</summary>
    public GuessMark Mark => flip.Value >= 0.5f ? mark : GuessMark.Untried;

    /// <summary>The height of the square while it turns over, as a fraction.</summary>
    public float Height => Math.Max(0.01f, MathF.Abs(1 - 2 * flip.Value));

    /// <summary>How much the square is enlarged, as a fraction of its size.</summary>
    public float Swelling => 0.15f * MathF.Sin(MathF.PI * pulse.Value);

    public float CursorAlpha => cursor.Value;

    public void Setup()
    {
        Locked = Selected = false;
        flip.Set(0);
        pulse.Set(0);
        cursor.Set(0);
        (Letter, mark) = ('\0', GuessMark.Untried);
    }

    public void SetBlank()
    {
        if (!Locked)
            Letter = '\0';
    }

    public void ShowCursor(bool show, bool animate)
    {
        Selected = show;
        cursor.To(show ? 1 : 0, animate ? CursorTime : 0);
    }

    public void EnteredLetter(char letter, bool animate)
    {
        Letter = char.ToUpperInvariant(letter);
        pulse.Set(0);
        if (animate)
            pulse.To(1, PulseTime);
    }

    /// <summary>Turns the square over to show its mark, after an optional delay.</summary>
    public void Show(GuessMark shown, bool animate, float delay)
    {
        mark = shown;
        flip.Set(0);
        flip.To(1, animate ? FlipTime : 0, delay);
    }

    public bool Step(float frameTime) => flip.Step(frameTime) | pulse.Step(frameTime) | cursor.Step(frameTime);
}
