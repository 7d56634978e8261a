using System.Numerics;

namespace Gridwise.Engine;

/// <summary>Follows a goal like a well damped spring: it never overshoots and keeps its speed when the goal moves.</summary>
public static class SmoothDamp
{
    /// <summary>The next value. The time is about how long it takes to arrive; keep the speed from step to step.</summary>
    public static float Step(float value, float goal, ref float speed, float time, float seconds)
    {
        if (seconds <= 0) return value;
        time = Math.Max(0.0001f, time);
        var omega = 2 / time;
        var x = omega * seconds;
        var decay = 1 / (1 + x + 0.48f * x * x + 0.235f * x * x * x);
        var away = value - goal;
        var pull = (speed + omega * away) * seconds;
        speed = (speed - omega * pull) * decay;
        var next = goal + (away + pull) * decay;
        if (away < 0 == next > goal && away != 0)
        {
            speed = 0;
            return goal;
        }
        return next;
    }

    public static Vector2 Step(Vector2 value, Vector2 goal, ref Vector2 speed, float time, float seconds)
    {
        var (x, y) = (speed.X, speed.Y);
        var next = new Vector2(Step(value.X, goal.X, ref x, time, seconds), Step(value.Y, goal.Y, ref y, time, seconds));
        speed = new Vector2(x, y);
        return next;
    }
}
