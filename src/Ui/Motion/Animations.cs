using System.Collections;
using System.Numerics;

namespace Gridwise.Ui.Motion;

/// <summary>Short motions that are played once: a component runs what these give it. Two that move the same property of one thing disturb each other, so stop the first.</summary>
public static partial class Animations
{
    /// <summary>Calls a step once a frame with the share of the time that has passed: first with 0, last with exactly 1.</summary>
    public static IEnumerator Steps(float seconds, Action<float> step)
    {
        for (var elapsed = 0f; elapsed < seconds; elapsed += World.Current.Clock.SmoothFrameTime)
        {
            step(elapsed / seconds);
            yield return null;
        }
        step(1);
    }

    /// <summary>Switches an object on or off, later.</summary>
    public static IEnumerator SetActive(Node item, bool state, float delay = 0, Action? action = null)
    {
        yield return Wait.Seconds(delay);
        item.Active = state;
        action?.Invoke();
    }

    public static IEnumerator HideObject(Node item, float delay = 0, Action? action = null) => SetActive(item, false, delay, action);

    public static IEnumerator EnableCanvas(Canvas canvas, float delay = 0) => Switch(canvas, true, delay);

    public static IEnumerator DisableCanvas(Canvas canvas, float delay = 0) => Switch(canvas, false, delay);

    private static IEnumerator Switch(Canvas canvas, bool on, float delay)
    {
        yield return Wait.Seconds(delay);
        canvas.Enabled = on;
    }

    /// <summary>After a delay, moves a value softly from where it is then.</summary>
    private static IEnumerator Move(Func<Vector2> from, Vector2 to, float seconds, float delay, Action<Vector2> show, Action? action = null)
    {
        if (delay > 0) yield return Wait.Seconds(delay);
        var start = from();
        if (Vector2.DistanceSquared(start, to) > 1e-10f) yield return Steps(seconds, share => show(Vector2.Lerp(start, to, Curve.Ease(share))));
        action?.Invoke();
    }

    /// <summary>Swells to this much more than its size, and back.</summary>
    private static Vector2 Swell(float share, float more) => new(share < 1 ? 1 + more * MathF.Sin(MathF.PI * share) : 1);
}
