using Gridwise.Puzzles.Pictures;

namespace Gridwise.Puzzles.PicturePath;

/// <summary>The visible state of a cell, with its animations: empty, the end of a path, a part of a finished path, or a part of the finished picture.</summary>
public sealed class PicturePath_Cell : IGridCell
{
    private const float blackTextThreshold = 0.591f;
    private const float Spins = 0.45f;
    private const float Locks = 0.3f;
    private const float ErrorComes = 0.4f;
    private const float ErrorGoes = 0.3f;
    private const float Turns = 0.6f;

    private Glide spin = new(1);
    private Glide locked;
    private Glide error;
    private Glide turn;
    private Beacon beacon;

    /// <summary>The length of the path that ends here; 0 for all other cells.</summary>
    public int Number { get; private set; }

    /// <summary>The cell's colour in the finished picture, and a version that is visible on paper, which is used while playing.</summary>
    public Color FillColor { get; private set; }

    public Color PlayColor { get; private set; }

    public Color TextColor { get; private set; }

    /// <summary>The colour of the finished path on the cell. Null if there is none.</summary>
    public Color? Fill { get; private set; }

    /// <summary>The sides where the path continues.</summary>
    public (bool Left, bool Top, bool Right, bool Bottom) Joined { get; private set; }

    /// <summary>Whether the cell is confirmed, and so a permanent part of the picture.</summary>
    public bool Locked => locked.Goal > 0;

    public float Merged => locked.Value;

    /// <summary>How far the cell has turned into place. Until its turn comes, it already looks finished.</summary>
    public float Spun => spin.Waiting ? 1 : spin.Value;

    public float Wrong => error.Value;

    public float Turned => turn.Value;

    public Beacon Beacon => beacon;

    /// <summary>Starts to represent another cell, and stops all animations.</summary>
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

    /// <summary>Shows a path on the cell.</summary>
    public void FillIt(Color color, (bool Left, bool Top, bool Right, bool Bottom) joined) => (Fill, Joined) = (color, joined);

    public void UnFillIt()
    {
        Fill = null;
        error.To(0, ErrorGoes);
    }

    /// <summary>Rotates the cell into place, when its path has been finished.</summary>
    public void SpinInFill(float delay)
    {
        spin.Set(0);
        spin.To(1, Spins, delay);
    }

    /// <summary>Makes the cell a part of the picture. It merges with the confirmed cells around it.</summary>
    public void LockIt(bool animate, float delay = 0)
    {
        Fill ??= PlayColor;
        locked.To(1, animate ? Locks : 0, delay);
    }

    /// <summary>Shows that a path can be started here.</summary>
    public void Call() => beacon.Light();

    public bool ShowsError => error.Goal > 0;

    public void ShowError(float delay) => error.To(1, ErrorComes, delay);

    public void Wave(float delay) => turn.To(1, Turns, delay);

    /// <summary>Shows the finished picture without animation.</summary>
    public void Turn() => turn.Set(1);

    public bool Step(float frameTime) => spin.Step(frameTime) | locked.Step(frameTime) | error.Step(frameTime) | turn.Step(frameTime) | beacon.Step(frameTime);
}
