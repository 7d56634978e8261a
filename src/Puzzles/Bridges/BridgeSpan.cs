namespace Gridwise.Puzzles.Bridges;

/// <summary>The bridges between two islands as they are seen. They are built from both shores at once.</summary>
public sealed class BridgeSpan : IBoardPart
{
    private const float Builds = 0.2f, Reddens = 0.25f;

    private Glide bridges, error;

    /// <summary>How many stand, with a part for the one that is being built.</summary>
    public float Bridges => bridges.Value;

    /// <summary>How many of them are shown as wrong.</summary>
    public int Wrong { get; private set; }

    public float ErrorAlpha => error.Value;

    public void Show(int count, bool animate) => bridges.To(count, animate ? Builds : 0);

    public void ShowError(int wrong, float delay)
    {
        Wrong = wrong;
        error.To(1, Reddens, delay);
    }

    public void HideError(bool animate) => error.To(0, animate ? Reddens : 0);

    public bool Step(float frameTime) => bridges.Step(frameTime) | error.Step(frameTime);
}
