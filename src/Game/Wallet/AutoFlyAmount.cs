using System.Numerics;

namespace Gridwise.Wallet;

/// <summary>An amount, a coin or a token that flies in an arc to the total to which it is added.</summary>
public sealed class AutoFlyAmount : Component
{
    private Vector2 start;
    private Vector2 bend;
    private float time;
    private float duration;
    private Func<Node?> findGoal = null!;
    private Node goal = null!;

    public float TakeOffSize { get; set; } = 1;

    public float LandingSize { get; set; } = 0.55f;

    /// <summary>The amount it stands for.</summary>
    public int Data { get; private set; }

    public event Action<int>? FlightCompleted;

    /// <summary>Starts from the object's position, and follows the target if that moves.</summary>
    /// <param name="to">Finds the target. Called in each frame, as another screen can open during the flight.</param>
    /// <param name="over">The control point of the arc, in canvas units.</param>
    public void Fly(Func<Node?> to, int data, float seconds, Vector2? over = null)
    {
        findGoal = to;
        goal = to() ?? Node;
        Data = data;
        duration = seconds;
        time = 0;
        start = Node.Centre;
        bend = over ?? Vector2.Lerp(start, goal.Centre, 0.35f) + new Vector2(-160, 120);
        Rect.Scale = new Vector2(TakeOffSize);
        Node.Active = Enabled = true;
    }

    /// <summary>Stops the flight without raising <see cref="FlightCompleted"/>.</summary>
    public void Stop() => Node.Active = Enabled = false;

    protected override void OnFrame()
    {
        time = Math.Min(duration, time + Clock.SmoothFrameTime);
        goal = findGoal() ?? goal;
        var share = Curve.Ease(time / duration);
        var left = 1 - share;
        Rect.WorldPosition = left * left * start + 2 * left * share * bend + share * share * goal.Centre;
        Rect.Scale = new Vector2(float.Lerp(TakeOffSize, LandingSize, share));
        if (time < duration)
            return;
        Stop();
        FlightCompleted?.Invoke(Data);
    }
}
