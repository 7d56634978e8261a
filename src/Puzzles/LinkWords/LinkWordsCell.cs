using Gridwise.Puzzles.Letters;

namespace Gridwise.Puzzles.LinkWords;

/// <summary>The visible state of a cell, with its animations. The board paints it.</summary>
public sealed class LinkWordsCell : IGridCell
{
    private const float SelectTime = 0.15f;
    private const float ComeTime = 0.3f;
    private const float GoTime = 0.15f;
    private const float ErrorTime = 0.4f;

    /// <summary>The seconds for each step of a rotation: a quarter while the cell shrinks, a half, and a quarter while it grows back.</summary>
    private static readonly float[] SpinTimes = [0.2f, 0.4f, 0.2f];

    private Glide selected;
    private Glide correct;
    private Glide error;
    private Glide arrival = new(1);
    private Glide spin;

    /// <summary>The visible letter; 0 if there is no cell.</summary>
    public char Letter { get; private set; }

    public LetterForm Form { get; private set; }

    /// <summary>The progress with which the cell's colour changes to that of the selected cell, of a word that is right, and of an error.</summary>
    public float Selected => selected.Value;
    public float Correct => correct.Value;
    public float Error => error.Value;

    /// <summary>The progress from 0 to 1 with which a letter appears, or what is left of it while it disappears.</summary>
    public float Arrived => arrival.Value;

    /// <summary>The size of the letter. It shrinks to its normal size when it appears, and to nothing when it disappears.</summary>
    public float LetterScale => arrival.Goal > 0 ? 2 - arrival.Value : arrival.Value;

    /// <summary>The progress of a full rotation, from 0 to 1.</summary>
    public float Turn => (Math.Min(spin.Value, 1) + 2 * Math.Clamp(spin.Value - 1, 0, 1) + Math.Max(spin.Value - 2, 0)) / 4;

    /// <summary>The size of the cell, which is smaller while it rotates.</summary>
    public float Scale => 1 - 0.25f * Math.Clamp(Math.Min(spin.Value, SpinTimes.Length - spin.Value), 0, 1);

    public void SetLetter(char letter, LetterForm form, bool animate)
    {
        var isOpen = letter == PuzzleData_LinkWords.Open;
        if (isOpen && animate)
            arrival.To(0, GoTime);
        else if (letter != Letter || arrival.Goal == 0)
        {
            arrival.Set(animate && !isOpen ? 0 : 1);
            if (animate)
                arrival.To(1, ComeTime);
        }
        // Keep the old letter until it has disappeared.
        if (!isOpen || !animate)
            (Letter, Form) = (letter, form);
    }

    /// <summary>Whether the cell is in the word where typing would start.</summary>
    public bool Waits { get; set; }

    public void Select(bool chosen) => selected.To(chosen ? 1 : 0, SelectTime);

    public void LockCorrect(bool isCorrect, bool animate) => correct.To(isCorrect ? 1 : 0, animate ? SelectTime : 0);

    public bool ShowsError => error.Goal > 0;

    public void ShowError(float delay) => error.To(1, ErrorTime, delay);

    public void HideError() => error.To(0, 0.05f);

    public void Wave(float delay)
    {
        spin.Set(0);
        spin.To(1, SpinTimes[0], delay);
    }

    public bool Step(float frameTime)
    {
        var spins = spin.Step(frameTime);
        if (spins && !spin.Moving && spin.Goal < SpinTimes.Length)
            spin.To(spin.Goal + 1, SpinTimes[(int)spin.Goal]);
        return spins | selected.Step(frameTime) | correct.Step(frameTime) | error.Step(frameTime) | arrival.Step(frameTime);
    }
}
