namespace Gridwise.Puzzles.Bridges;

/// <summary>A cell of the bridges board as it is seen: an island with its number, or water. The board paints it.</summary>
public sealed class BridgesCell : IGridCell
{
    private const float Fades = 0.25f, Swells = 0.35f;

    private Glide chosen, complete, error, pulse, wave;
    private bool refused;

    /// <summary>Its island, by number; -1 for water.</summary>
    public int Island { get; private set; } = -1;

    /// <summary>Its number's words.</summary>
    public string Number { get; private set; } = "";

    public float ChosenAlpha => chosen.Value;

    public float CompleteAlpha => complete.Value;

    public float ErrorAlpha => error.Value;

    /// <summary>How red the number is, for a bridge that found no room on its island.</summary>
    public float RefusedAlpha => refused ? MathF.Sin(MathF.PI * pulse.Value) : 0;

    /// <summary>How much larger the number stands than at rest, as a share.</summary>
    public float Swelling => 0.75f * MathF.Sin(MathF.PI * pulse.Value);

    public float WaveGlow => MathF.Sin(MathF.PI * wave.Value);

    public void SetupIsland(int island, int number)
    {
        SetupBridges();
        (Island, Number) = (island, Numbers.Text(number));
    }

    /// <summary>Becomes a cell of water, over which bridges may lead.</summary>
    public void SetupBridges()
    {
        (Island, Number) = (-1, "");
        chosen = complete = error = pulse = wave = default;
    }

    public void Highlight(bool show) => chosen.To(show ? 1 : 0, Fades);

    /// <summary>Its number is met, or no longer.</summary>
    public void ShowComplete(bool show, bool animate)
    {
        if (show && complete.Goal == 0 && animate) Pulse(false);
        complete.To(show ? 1 : 0, animate ? Fades : 0);
    }

    /// <summary>Has no room for another bridge.</summary>
    public void PulseNumber() => Pulse(true);

    public void ShowError(float delay) => error.To(1, Fades, delay);

    public void HideError(bool animate) => error.To(0, animate ? Fades : 0);

    public void Wave(float delay)
    {
        wave.Set(0);
        wave.To(1, 0.5f, delay);
    }

    public bool Step(float frameTime) => chosen.Step(frameTime) | complete.Step(frameTime) | error.Step(frameTime) | pulse.Step(frameTime) | wave.Step(frameTime);

    private void Pulse(bool inRed)
    {
        refused = inRed;
        pulse.Set(0);
        pulse.To(1, Swells);
    }
}
