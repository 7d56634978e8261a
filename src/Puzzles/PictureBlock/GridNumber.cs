using Gridwise.Puzzles.Pictures;

namespace Gridwise.Puzzles.PictureBlock;

/// <summary>A cell of picture block as it is seen: most are plain paper, some hold the size of their block.</summary>
public sealed class GridNumber : IGridCell
{
    private const float blackTextThreshold = 0.53f, Fades = 0.2f, ErrorComes = 0.4f, ErrorGoes = 0.3f, Turns = 0.6f;

    /// <summary>A number whose rectangle has the right size steps back.</summary>
    private const float minAlpha = 0.7f;

    private Glide shown = new(1), error, turn;
    private Beacon beacon;
    private Color plain, onBlock;

    /// <summary>The size of its block; 0 on plain cells.</summary>
    public int Number { get; private set; }

    /// <summary>Its color in the finished picture, and the one it has until then, which can be told from paper.</summary>
    public Color Color { get; private set; }

    public Color PlayColor { get; private set; }

    /// <summary>A rectangle lies around it.</summary>
    public bool ShowingBlock { get; set; }

    /// <summary>Its opacity and its scale.</summary>
    public float Shown => shown.Value;

    public float Wrong => error.Value;

    /// <summary>How far the finished picture has come to its true colors.</summary>
    public float Turned => turn.Value;

    public Beacon Beacon => beacon;

    public Color TextColor => ShowingBlock ? onBlock : plain;

    /// <summary>Stands for another cell, with nothing on its way.</summary>
    public void Setup(int number, Color color)
    {
        (Number, Color, PlayColor, ShowingBlock) = (number, color, PictureColors.OnPaper(color), false);
        (plain, onBlock) = (PictureColors.Readable(color), PictureColors.ShouldTextBeBlack(PlayColor, blackTextThreshold) ? Theme.Ink : Theme.OnColour);
        shown.Set(1);
        error.Set(0);
        turn.Set(0);
        beacon = default;
    }

    /// <summary>Shows whether the rectangle around it has the right size.</summary>
    public void Filled(bool full, bool animate) => shown.To(full ? minAlpha : 1, animate ? Fades : 0);

    /// <summary>Its block is settled: the number has done its work.</summary>
    public void FadeOut(bool animate) => shown.To(0, animate ? Fades : 0);

    /// <summary>Shows that a rectangle begins here.</summary>
    public void Call() => beacon.Light();

    public void ShowError(float delay) => error.To(1, ErrorComes, delay);

    public void HideErrors() => error.To(0, ErrorGoes);

    public void Wave(float delay) => turn.To(1, Turns, delay);

    /// <summary>Shows the finished picture at once.</summary>
    public void Turn() => turn.Set(1);

    public bool Step(float frameTime) => shown.Step(frameTime) | error.Step(frameTime) | turn.Step(frameTime) | beacon.Step(frameTime);
}
