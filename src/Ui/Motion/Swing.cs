namespace Gridwise.Ui.Motion;

/// <summary>Goes softly to and fro between 0 and 1.</summary>
public struct Swing
{
    private float elapsed;

    /// <summary>On its way from 1 to 0.</summary>
    public bool Back { get; private set; }

    /// <summary>Starts anywhere, so that several side by side don't keep step.</summary>
    public static Swing Anywhere(Random random, float seconds) => new() { elapsed = random.NextSingle() * seconds, Back = random.Next(2) == 0 };

    /// <summary>Moves on; each way takes these seconds. True when an end was reached.</summary>
    public bool Step(float frameTime, float seconds)
    {
        if (seconds <= 0) return false;
        elapsed += frameTime;
        var ends = (int)(elapsed / seconds);
        elapsed -= ends * seconds;
        if (ends % 2 == 1) Back = !Back;
        return ends > 0;
    }

    public readonly float At(float seconds)
    {
        var share = seconds > 0 ? Curve.Ease(elapsed / seconds) : 0;
        return Back ? 1 - share : share;
    }
}
