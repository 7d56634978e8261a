namespace Gridwise.Puzzles.Bridges;

/// <summary>The visible state of a cell: an island with its number, or water. The board paints it.</summary>
public sealed class BridgesCell : IGridCell
{
    private const float Fades = 0.25f;
    private const float Swells = 0.35f;

    private Glide chosen;
    private Glide complete;
    private Glide error;
    private Glide pulse;
    private Glide wave;
    private bool refused;

    /// <summary>The index of the island; -1 for water.</summary>
    public int Island { get; private set; } = -1;

    /// <summary>The island's number as text.</summary>
    public string Number { get; private set; } = "";

    public float ChosenAlpha => chosen.Value;

    public float CompleteAlpha => complete.Value;

    public float ErrorAlpha => error.Value;

    /// <summary>How red the number is, after the player has tried to build a bridge that the island has no room for.</summary>
    public float RefusedAlpha => refused ? MathF.Sin(MathF.PI * pulse.Value) : 0;

    /// <summary>How much the number is enlarged, as a fraction of its size.</summary>
    public float Swelling => 0.75f * MathF.Sin(MathF.PI * pulse.Value);

    public float WaveGlow => MathF.Sin(MathF.PI * wave.Value);

    public void SetupIsland(int island, int number)
    {
        SetupBridges();
        (Island, Number) = (island, Numbers.Text(number));
    }

    /// <summary>Makes this a cell of water, which bridges can cross.</summary>
    public void SetupBridges()
    {
        (Island, Number) = (-1, "");
        chosen = complete = error = pulse = wave = default;
    }

    public void Highlight(bool show) => chosen.To(show ? 1 : 0, Fades);

    /// <summary>Shows whether the island has all its bridges. One that is marked as wrong waits until the mark is gone.</summary>
    public void ShowComplete(bool show, bool animate)
    {
        if (show && ShowsError)
            return;
        if (show && complete.Goal == 0 && animate)
            Pulse(false);
        complete.To(show ? 1 : 0, animate ? Fades : 0);
    }

    /// <summary>Shows that the island has no room for another bridge.</summary>
    public void PulseNumber() => Pulse(true);

    public bool ShowsError => error.Goal > 0;

    public void ShowError(float delay) => error.To(1, Fades, delay);

    public void HideError(bool animate) => error.To(0, animate ? Fades : 0);

    public void Wave(float delay)
    {
        wave.Set(0);
        wave.To(1, 0.5f, delay);
    }

    public bool Step(float frameTime) =>
        chosen.Step(frameTime) | complete.Step(frameTime) | error.Step(frameTime) | pulse.Step(frameTime) | wave.Step(frameTime);

    private void Pulse(bool inRed)
    {
        refused = inRed;
        pulse.Set(0);
        pulse.To(1, Swells);
    }
}
