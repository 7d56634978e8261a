using Gridwise.Puzzles.Pictures;

namespace Gridwise.Puzzles.PictureBlock;

/// <summary>The visible state of a cell, with its animations. Most cells are empty; others show the size of their block.</summary>
public sealed class GridNumber : IGridCell
{
    private const float blackTextThreshold = 0.53f;
    private const float Fades = 0.2f;
    private const float ErrorComes = 0.4f;
    private const float ErrorGoes = 0.3f;
    private const float Turns = 0.6f;

    /// <summary>The opacity of a number whose rectangle has the right size.</summary>
    private const float minAlpha = 0.7f;

    private Glide shown = new(1);
    private Glide error;
    private Glide turn;
    private Beacon beacon;
    private Color plain;
    private Color onBlock;

    /// <summary>The size of the block; 0 for an empty cell.</summary>
    public int Number { get; private set; }

    /// <summary>The block's colour in the finished picture, and a version that is visible on paper, which is used while playing.</summary>
    public Color Color { get; private set; }

    public Color PlayColor { get; private set; }

    /// <summary>Whether the number is inside a rectangle.</summary>
    public bool ShowingBlock { get; set; }

    /// <summary>The number's opacity, which is also used for its scale.</summary>
    public float Shown => shown.Value;

    public float Wrong => error.Value;

    /// <summary>The progress with which the finished picture changes to its final colours.</summary>
    public float Turned => turn.Value;

    public Beacon Beacon => beacon;

    public Color TextColor => ShowingBlock ? onBlock : plain;

    /// <summary>Starts to represent another cell, and stops all animations.</summary>
    public void Setup(int number, Color color)
    {
        (Number, Color, PlayColor, ShowingBlock) = (number, color, PictureColors.OnPaper(color), false);
        (plain, onBlock) = (PictureColors.Readable(color), PictureColors.ShouldTextBeBlack(PlayColor, blackTextThreshold) ? Theme.Ink : Theme.OnColour);
        shown.Set(1);
        error.Set(0);
        turn.Set(0);
        beacon = default;
    }

    /// <summary>Shows whether the rectangle around the number has the right size.</summary>
    public void Filled(bool full, bool animate) => shown.To(full ? minAlpha : 1, animate ? Fades : 0);

    /// <summary>Hides the number, as its block is finished.</summary>
    public void FadeOut(bool animate) => shown.To(0, animate ? Fades : 0);

    /// <summary>Shows that a rectangle can be started here.</summary>
    public void Call() => beacon.Light();

    public bool ShowsError => error.Goal > 0;

    public void ShowError(float delay) => error.To(1, ErrorComes, delay);

    public void HideErrors() => error.To(0, ErrorGoes);

    public void Wave(float delay) => turn.To(1, Turns, delay);

    /// <summary>Shows the finished picture without animation.</summary>
    public void Turn() => turn.Set(1);

    public bool Step(float frameTime) => shown.Step(frameTime) | error.Step(frameTime) | turn.Step(frameTime) | beacon.Step(frameTime);
}
