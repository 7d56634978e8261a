using Gridwise.Puzzles.Pictures;

namespace Gridwise.Puzzles.PicturePath;

/// <summary>A cell of picture path as it is seen: paper, an end of a path, a part of a joined one, or of the finished picture.</summary>
public sealed class PicturePath_Cell : IGridCell
{
    private const float blackTextThreshold = 0.591f, Spins = 0.45f, Locks = 0.3f, ErrorComes = 0.4f, ErrorGoes = 0.3f, Turns = 0.6f;

    private Glide spin = new(1), locked, error, turn;
    private Beacon beacon;

    /// <summary>The length of the path that ends here, or 0.</summary>
    public int Number { get; private set; }

    /// <summary>Its color in the finished picture, and the one it has until then, which can be told from paper.</summary>
    public Color FillColor { get; private set; }

    public Color PlayColor { get; private set; }

    public Color TextColor { get; private set; }

    /// <summary>The color of the path that lies on it, while one does.</summary>
    public Color? Fill { get; private set; }

    /// <summary>The sides on which the path goes on: left, top, right and bottom.</summary>
    public (bool Left, bool Top, bool Right, bool Bottom) Joined { get; private set; }

    /// <summary>Part of the picture for good.</summary>
    public bool Locked => locked.Goal > 0;

    public float Merged => locked.Value;

    public float Spun => spin.Value;

    public float Wrong => error.Value;

    public float Turned => turn.Value;

    public Beacon Beacon => beacon;

    /// <summary>Stands for another cell, with nothing on its way.</summary>
    public void Setup(int number, Color color)
    {
        (Number, FillColor, PlayColor, Fill) = (number, color, PictureColors.OnPaper(color), null);
        TextColor = PictureColors.ShouldTextBeBlack(PlayColor, blackTextThreshold) ? Theme.Ink : Theme.OnColour;
        spin.Set(1);
        locked.Set(0);
        error.Set(0);
        turn.Set(0);
        beacon = default;
    }

    /// <summary>Lays a path over it.</summary>
    public void FillIt(Color color, (bool Left, bool Top, bool Right, bool Bottom) joined) => (Fill, Joined) = (color, joined);

    public void UnFillIt()
    {
        Fill = null;
        error.To(0, ErrorGoes);
    }

    /// <summary>Turns into place when a path has reached its other end.</summary>
    public void SpinInFill(float delay)
    {
        spin.Set(0);
        spin.To(1, Spins, delay);
    }

    /// <summary>Becomes part of the picture, and runs together with what is settled around it.</summary>
    public void LockIt(bool animate, float delay = 0)
    {
        Fill ??= PlayColor;
        locked.To(1, animate ? Locks : 0, delay);
    }

    /// <summary>Shows that a path begins here.</summary>
    public void Call() => beacon.Light();

    public void ShowError(float delay) => error.To(1, ErrorComes, delay);

    public void Wave(float delay) => turn.To(1, Turns, delay);

    /// <summary>Shows the finished picture at once.</summary>
    public void Turn() => turn.Set(1);

    public bool Step(float frameTime) => spin.Step(frameTime) | locked.Step(frameTime) | error.Step(frameTime) | turn.Step(frameTime) | beacon.Step(frameTime);
}
