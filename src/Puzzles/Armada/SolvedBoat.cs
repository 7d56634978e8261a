using Gridwise.Rules.Armada;

namespace Gridwise.Puzzles.Armada;

/// <summary>Animates a boat of the solved puzzle: it gets its colours from one end to the other, and rocks on the waves.</summary>
public sealed class SolvedBoat(Boat boat) : IBoardPart
{
    private const float CellTime = 0.05f;
    private const float RockTime = 1.4f;

    private Glide colors;
    private Glide rocking;

    public Boat Boat => boat;

    /// <summary>The fraction of the boat that has its colours.</summary>
    public float Shown => colors.Value;

    /// <summary>The boat's rocking angle in degrees.</summary>
    public float Tilt => 5 * MathF.Sin(3 * MathF.Tau * rocking.Value) * (1 - rocking.Value);

    /// <summary>Starts the animation, and returns the seconds until the whole boat has its colours.</summary>
    public float Show(float delay)
    {
        var time = CellTime * boat.Length;
        colors.To(1, time, delay);
        rocking.To(1, RockTime, delay + time / 2);
        return time;
    }

    public void ShowAtOnce() => colors.Set(1);

    public bool Step(float frameTime) => colors.Step(frameTime) | rocking.Step(frameTime);
}
