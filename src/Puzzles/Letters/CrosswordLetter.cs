namespace Gridwise.Puzzles.Letters;

/// <summary>The visible state of a cell with a letter, for crosswords and similar games. The board paints it.</summary>
public sealed class CrosswordLetter : IGridCell
{
    /// <summary>How a cell is highlighted: not at all, as a part of the selected word, as the one for the next letter,
    /// or as a part of the word where typing would start.</summary>
    public const int Unlit = 0;
    public const int InWord = 1;
    public const int Next = 2;
    public const int Waiting = 3;

    public static readonly Color orangeColor = Theme.Chosen;
    public static readonly Color orangeWhiteColor = Color.Bytes(255, 232, 190);
    public static readonly Color waitingColor = Color.Bytes(255, 244, 224);

    private static readonly Color SettledColor = Color.Bytes(222, 232, 249);

    private const float Comes = 0.4f;
    private const float Leaves = 0.2f;
    private const float PulseTime = 0.5f;

    private Glide highlight;
    private Glide error;
    private Glide paled;
    private Glide arrival = new(1);
    private Glide departure;
    private Glide chosen;
    private Glide pulse;
    private Glide wave;
    private Color ground = Color.White;
    private Color from = Color.White;
    private Color to = Color.White;
    private char playerLetter;

    /// <summary>The seconds in which an error mark appears and disappears, and in which its letter gets its ink back.</summary>
    public (float Comes, float Goes, float Inks) MarkTimes { get; init; } = (0.4f, 0.3f, 0.3f);

    /// <summary>The clue number; 0 for none.</summary>
    public int Number { get; private set; }

    public bool IsBlock { get; private set; }

    /// <summary>Whether the cell is outside the shape of the grid.</summary>
    public bool IsOutside { get; private set; }

    /// <summary>The visible letter; 0 for none.</summary>
    public char PlayerLetter => IsActive ? playerLetter : '\0';

    public bool IsActive { get; private set; }

    /// <summary>The letter to paint, which can be one that was removed and still fades away.</summary>
    public char PaintedLetter => playerLetter;

    public float Opacity => IsActive ? Math.Min(1, 0.4f + 2 * arrival.Value) : departure.Value;

    public LetterForm Form { get; private set; }

    /// <summary>Whether the cell is finished and can't be selected. It has a background of its own.</summary>
    public bool IsSettled { get; private set; }

    public Color Ground => ground;

    public float ErrorAlpha => error.Value;

    /// <summary>How far the letter has lost its ink, to be readable on an error mark.</summary>
    public float Paled => paled.Value;

    /// <summary>The progress from 0 to 1 with which the cell becomes the one for the next letter.</summary>
    public float Chosen => chosen.Value;

    /// <summary>The progress from 0 to 1 with which a new letter appears.</summary>
    public float Arrived => arrival.Value;

    public float Swelling => 0.75f * MathF.Sin(MathF.PI * pulse.Value);

    public float WaveGlow => MathF.Sin(MathF.PI * wave.Value);

    public void MakeBlank(bool transparent) => (IsBlock, IsOutside) = (!transparent, transparent);

    public void SetNumber(int number) => Number = number;

    public void Settle(bool settled)
    {
        IsSettled = settled;
        Hilight(Unlit, false);
    }

    /// <summary>Shows or hides a letter without animation.</summary>
    public void SetPlayerLetterImage(char letter, LetterForm form = LetterForm.Written)
    {
        (playerLetter, Form, IsActive) = (letter, form, letter != 0);
        arrival.Set(1);
        departure.Set(0);
    }

    /// <summary>Shows a new letter with an animation, or lets the old one fade away if it is 0.</summary>
    public void SetLetterAnim(char letter, LetterForm form = LetterForm.Written)
    {
        if (letter == 0)
        {
            departure.Set(IsActive ? 1 : 0);
            IsActive = false;
            departure.To(0, Leaves);
            return;
        }
        SetPlayerLetterImage(letter, form);
        arrival.Set(0);
        arrival.To(1, Comes);
    }

    public void Hilight(int level, bool animate)
    {
        chosen.To(level == Next ? 1 : 0, animate ? Leaves : 0);
        var color = level switch
        {
            Unlit => IsSettled ? SettledColor : Color.White,
            Next => orangeColor,
            Waiting => waitingColor,
            _ => orangeWhiteColor,
        };
        if (color == to)
            return;
        (from, to) = (ground, color);
        highlight.Set(0);
        if (animate)
            highlight.To(1, level == Unlit ? 0.2f : 0.3f);
        else
            ground = to;
    }

    public bool ShowsError => error.Goal > 0;

    public void ShowError(float delay)
    {
        error.To(1, MarkTimes.Comes, delay);
        paled.To(1, MarkTimes.Comes, delay);
    }

    public void HideError()
    {
        error.To(0, MarkTimes.Goes);
        paled.To(0, MarkTimes.Inks);
    }

    /// <summary>Enlarges the letter for a moment.</summary>
    public void letterPulse(float delay) => Start(ref pulse, delay);

    public void Wave(float delay) => Start(ref wave, delay);

    public bool Step(float frameTime)
    {
        var recolored = highlight.Step(frameTime);
        if (recolored)
            ground = Color.Lerp(from, to, highlight.Value);
        return recolored
            | error.Step(frameTime)
            | paled.Step(frameTime)
            | arrival.Step(frameTime)
            | departure.Step(frameTime)
            | chosen.Step(frameTime)
            | pulse.Step(frameTime)
            | wave.Step(frameTime);
    }

    private static void Start(ref Glide glide, float delay)
    {
        glide.Set(0);
        glide.To(1, PulseTime, delay);
    }
}
