/*
 * Routines that change an object's scale, size or position over time. Those with a free starting
 * point go through Move, which reads it after the delay, while ScaleOn and ScaleOff drive Steps
 * directly because their starting scale is fixed. Nothing changes until the returned routine is
 * run.
 */
using System.Collections;
using System.Numerics;

namespace Gridwise.Ui.Motion;

/// <summary>Animations that scale and move things.</summary>
public static partial class Animations
{
    /// <summary>
    /// The action also runs if the item already has endScale, because Move then skips only the
    /// steps.
    /// </summary>
    public static IEnumerator Scale(RectTransform item, Vector2 endScale, float duration = Quick, float delay = 0, Action? action = null) =>
        Move(() => item.Scale, endScale, duration, delay, scale => item.Scale = scale, action);

    /// <summary>Lets an object appear by growing from nothing.</summary>
    public static IEnumerator ScaleOn(Node item, float delay = 0) => ScaleOn(item, Vector2.One, delay);

    public static IEnumerator ScaleOn(Node item, Vector2 endScale, float delay = 0)
    {
        if (delay > 0)
            yield return Wait.Seconds(delay);
        item.Active = true;
        yield return Steps(Quick, share => item.Rect.Scale = endScale * Curve.Ease(share));
    }

    /// <summary>Shrinks an object to nothing, and deactivates it.</summary>
    public static IEnumerator ScaleOff(Node item, float delay = 0)
    {
        if (delay > 0)
            yield return Wait.Seconds(delay);
        // Starts from a scale of 1, whatever the current one is.
        yield return Steps(Quick, share => item.Rect.Scale = Vector2.One * (1 - Curve.Ease(share)));
        item.Active = false;
    }

    public static IEnumerator Resize(Node item, Vector2 endSize, float delay = 0, float duration = 0.5f) =>
        Move(() => item.Rect.Size, endSize, duration, delay, size => item.Rect.Size = size);

    /// <summary>Moves an object to the left by the width of the page.</summary>
    public static IEnumerator SlideOff(RectTransform item, float delay, float duration)
    {
        if (delay > 0)
            yield return Wait.Seconds(delay);
        // It may have moved meanwhile.
        yield return SlidePostionX(item, item.AnchoredPosition.X - World.Width, duration);
    }

    /// <summary>
    /// The target's Y is read at the call, not when the routine starts, and each step writes both
    /// coordinates, so don't run it together with SlidePostionY on one item.
    /// </summary>
    public static IEnumerator SlidePostionX(RectTransform item, float endPosX, float duration = 0.3f) =>
        Move(() => item.AnchoredPosition, item.AnchoredPosition with { X = endPosX }, duration, 0, place => item.AnchoredPosition = place);

    public static IEnumerator SlidePostionY(RectTransform item, float endPosY, float duration = 0.3f) =>
        Move(() => item.AnchoredPosition, item.AnchoredPosition with { Y = endPosY }, duration, 0, place => item.AnchoredPosition = place);
}
