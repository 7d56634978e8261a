namespace Gridwise.Engine;

/// <summary>A volume that moves gradually to its target, as a sudden change would be heard as a click.</summary>
internal sealed class Fader(float level)
{
    private float target = level;
    private float speed;

    public float Level { get; private set; } = level;

    public bool IsSteady => Level == target;

    public bool IsSilent => Level == 0 && target == 0;

    public void GlideTo(float wanted, double seconds)
    {
        if (wanted == target)
            return;
        target = wanted;
        speed = MathF.Abs(wanted - Level) / (float)seconds;
    }

    /// <summary>Advances the volume by these seconds, and returns it.</summary>
    public float Step(double seconds)
    {
        var step = speed * (float)seconds;
        return Level = Level < target ? Math.Min(Level + step, target) : Math.Max(Level - step, target);
    }
}
