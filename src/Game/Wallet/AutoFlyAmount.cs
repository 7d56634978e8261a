using System.Numerics;

namespace Gridwise.Wallet;

/// <summary>An amount that flies in a bow to where it is added up.</summary>
public sealed class AutoFlyAmount : Component
{
    private const float LandingSize = 0.55f;

    private Vector2 start, bend;
    private float time, duration;
    private Node goal = null!;

    /// <summary>What it carries.</summary>
    public int Data { get; private set; }

    public event Action<int>? FlightCompleted;

    /// <summary>Starts where the object stands.</summary>
    public void Fly(Node to, int data, float seconds)
    {
        (goal, Data, duration, time) = (to, data, seconds, 0);
        start = Node.Centre;
        bend = Vector2.Lerp(start, goal.Centre, 0.35f) + new Vector2(-160, 120);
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
        Rect.Scale = new Vector2(float.Lerp(1, LandingSize, share));
        if (time < duration) return;
        Stop();
        FlightCompleted?.Invoke(Data);
    }
}
