namespace Gridwise.Puzzles.Bridges;

/// <summary>The visible bridges between two islands, with their animations. A new bridge grows from both ends.</summary>
public sealed class BridgeSpan : IBoardPart
{
    private const float Builds = 0.2f;
    private const float Reddens = 0.25f;

    private Glide bridges;
    private Glide error;

    /// <summary>The number of bridges, with a fraction while one is being built.</summary>
    public float Bridges => bridges.Value;

    /// <summary>The number of bridges that are shown as wrong.</summary>
    public int Wrong { get; private set; }

    public float ErrorAlpha => error.Value;

    public bool ShowsError => error.Goal > 0;

    public void Show(int count, bool animate) => bridges.To(count, animate ? Builds : 0);

    public void ShowError(int wrong, float delay)
    {
        Wrong = wrong;
        error.To(1, Reddens, delay);
    }

    public void HideError(bool animate) => error.To(0, animate ? Reddens : 0);

    public bool Step(float frameTime) => bridges.Step(frameTime) | error.Step(frameTime);
}
