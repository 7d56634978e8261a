using System.Numerics;

namespace Gridwise.Engine;

/// <summary>Moves a value to a target like a critically damped spring: it doesn't overshoot, and keeps its speed if the target moves.</summary>
public static class SmoothDamp
{
    /// <summary>Returns the next value. The time is roughly how long it takes to reach the target. Pass the same speed variable in each step.</summary>
    public static float Step(float value, float goal, ref float speed, float time, float seconds)
    {
        if (seconds <= 0)
            return value;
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
