namespace Gridwise.Ui.Motion;

/// <summary>A value that moves smoothly back and forth between 0 and 1.</summary>
public struct Swing
{
    private float elapsed;

    /// <summary>Whether it is moving from 1 to 0.</summary>
    public bool Back { get; private set; }

    /// <summary>Starts at a random point, so that several of them don't move in sync.</summary>
    public static Swing Anywhere(Random random, float seconds) => new() { elapsed = random.NextSingle() * seconds, Back = random.Next(2) == 0 };

    /// <summary>Advances the value. Each direction takes the given seconds. True when it has reached an end.</summary>
    public bool Step(float frameTime, float seconds)
    {
        if (seconds <= 0)
            return false;
        elapsed += frameTime;
        var ends = (int)(elapsed / seconds);
        elapsed -= ends * seconds;
        if (ends % 2 == 1)
            Back = !Back;
        return ends > 0;
    }

    public readonly float At(float seconds)
    {
        var share = seconds > 0 ? Curve.Ease(elapsed / seconds) : 0;
        return Back ? 1 - share : share;
    }
}
