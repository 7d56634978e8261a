using System.Numerics;

namespace Gridwise.Wallet;

/// <summary>An amount, a coin or a token that flies in a bow to where it is added up.</summary>
public sealed class AutoFlyAmount : Component
{
    private Vector2 start, bend;
    private float time, duration;
    private Node goal = null!;

    public float TakeOffSize { get; set; } = 1;

    public float LandingSize { get; set; } = 0.55f;

    /// <summary>What it carries.</summary>
    public int Data { get; private set; }

    public event Action<int>? FlightCompleted;

    /// <summary>Sets out from where the object stands, and follows the goal when that moves.</summary>
    /// <param name="over">Where the bow leads, in canvas units.</param>
    public void Fly(Node to, int data, float seconds, Vector2? over = null)
    {
        (goal, Data, duration, time) = (to, data, seconds, 0);
        start = Node.Centre;
        bend = over ?? Vector2.Lerp(start, goal.Centre, 0.35f) + new Vector2(-160, 120);
        Rect.Scale = new Vector2(TakeOffSize);
        Node.Active = Enabled = true;
    }

    /// <summary>Ends the flight where it is, telling nobody.</summary>
    public void Stop() => Node.Active = Enabled = false;

    protected override void OnFrame()
    {
        time = Math.Min(duration, time + Clock.SmoothFrameTime);
        var share = Curve.Ease(time / duration);
        var left = 1 - share;
        Rect.WorldPosition = left * left * start + 2 * left * share * bend + share * share * goal.Centre;
        Rect.Scale = new Vector2(float.Lerp(TakeOffSize, LandingSize, share));
        if (time < duration) return;
        Stop();
        FlightCompleted?.Invoke(Data);
    }
}
