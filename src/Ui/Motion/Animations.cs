using System.Collections;
using System.Numerics;

namespace Gridwise.Ui.Motion;

/// <summary>Short animations, to be run as routines by a component.
/// If two change the same property of an object, they conflict, so stop the first one.</summary>
public static partial class Animations
{
    /// <summary>Calls a function in each frame with the elapsed fraction of the time. The first value is 0 and the last exactly 1.</summary>
    public static IEnumerator Steps(float seconds, Action<float> step)
    {
        for (var elapsed = 0f; elapsed < seconds; elapsed += World.Current.Clock.SmoothFrameTime)
        {
            step(elapsed / seconds);
            yield return null;
        }
        step(1);
    }

    /// <summary>Activates or deactivates an object after a delay.</summary>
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

    /// <summary>Animates a value after a delay, starting from whatever it is then.</summary>
    private static IEnumerator Move(Func<Vector2> from, Vector2 to, float seconds, float delay, Action<Vector2> show, Action? action = null)
    {
        if (delay > 0)
            yield return Wait.Seconds(delay);
        var start = from();
        if (Vector2.DistanceSquared(start, to) > 1e-10f)
            yield return Steps(seconds, share => show(Vector2.Lerp(start, to, Curve.Ease(share))));
        action?.Invoke();
    }

    /// <summary>The scale of something that grows by this fraction, and then returns to its normal size.</summary>
    private static Vector2 Swell(float share, float more) => new(share < 1 ? 1 + more * MathF.Sin(MathF.PI * share) : 1);
}
