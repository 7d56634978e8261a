/*
 * Builds routines that change opacity or colour over time. Calling one only creates an iterator;
 * nothing changes until it is run, except in GlideTo, which starts its routine itself. A routine
 * typically waits for its delay, reads the value to start from, and lets Steps apply a share of
 * the way, mostly eased by Curve.Ease. Callbacks come last, so a routine that is stopped halfway
 * doesn't reach its callback.
 */
using System.Collections;

namespace Gridwise.Ui.Motion;

/// <summary>Animations that fade things in and out, and change their colour.</summary>
public static partial class Animations
{
    private const float Quick = 0.2f;
    /// <summary>
    /// Also sets the pace of Settle and revealPermanent, so changing it affects more than fades.
    /// </summary>
    private const float Slow = 0.4f;

    /// <summary>Fades a graphic in from transparent. Does nothing if it is already visible.</summary>
    public static IEnumerator FadeOn(Graphic image, float destAlpha = 1, float delay = 0, float TotalTime = Slow, Action? action = null)
    {
        // Only an active graphic with exactly the wanted opacity is left alone. One at 0.5 with a
        // target of 1 goes back to 0 and fades in from there.
        if (!image.Node.Active || image.Alpha != destAlpha)
        {
            // Cleared before the object is activated and before the delay, so the old opacity
            // doesn't flash up while it waits.
            image.Alpha = 0;
            image.Node.Active = true;
            if (delay > 0)
                yield return Wait.Seconds(delay);
            yield return Steps(TotalTime, share => image.Alpha = destAlpha * Curve.Ease(share));
        }
        // Also called when there was nothing to fade, so a caller can rely on it to continue.
        action?.Invoke();
    }

    /// <summary>Fades a group in from transparent, even if it is already visible.</summary>
    public static IEnumerator FadeOn(CanvasGroup group, float destAlpha = 1, float delay = 0, float TotalTime = Slow, Action? action = null)
    {
        group.Alpha = 0;
        // The opacity is 0 by now, so the fade can be skipped only if the group is active and 0 is
        // also the target.
        if (!group.Node.Active || destAlpha != 0)
        {
            group.Node.Active = true;
            if (delay > 0)
                yield return Wait.Seconds(delay);
            yield return Steps(TotalTime, share => group.Alpha = destAlpha * Curve.Ease(share));
        }
        action?.Invoke();
    }

    public static IEnumerator FadeOn(Text text, float delay = 0)
    {
        if (delay > 0)
            yield return Wait.Seconds(delay);
        // Activated only after the delay, so an inactive text stays hidden until its turn.
        text.Node.Active = true;
        yield return Steps(Quick, share => text.Alpha = Curve.Ease(share));
    }

    /// <summary>Fades a graphic out, and deactivates its object.</summary>
    public static IEnumerator FadeOff(Graphic image, float delay = 0, Action? action = null) =>
        FadeOff(image.Node, () => image.Alpha, alpha => image.Alpha = alpha, delay, action);

    public static IEnumerator FadeOff(CanvasGroup group, float delay = 0, Action? action = null) =>
        FadeOff(group.Node, () => group.Alpha, alpha => group.Alpha = alpha, delay, action);

    /// <summary>Fades a group in from its current opacity.</summary>
    public static IEnumerator FadeInCanvas(CanvasGroup group, float delay = 0, float duration = Slow, bool makeActive = false, bool setBlockRC = false)
    {
        if (delay > 0)
            yield return Wait.Seconds(delay);
        if (makeActive)
        {
            group.Alpha = 0;
            group.Node.Active = true;
        }
        // With makeActive this is 0. Otherwise the fade continues from what is visible: from 0.4,
        // an eased share of 0.5 gives 0.7.
        var start = group.Alpha;
        yield return Steps(duration, share => group.Alpha = float.Lerp(start, 1, Curve.Ease(share)));
        // Set only after the fade, whereas FadeOutCanvas clears it before its own, so a
        // half-visible group isn't made to block hits.
        if (setBlockRC)
            group.BlocksHits = true;
    }

    public static IEnumerator FadeOutCanvas(CanvasGroup group, float delay = 0, float duration = Slow, bool makeInactive = false, bool setBlockRC = false)
    {
        if (delay > 0)
            yield return Wait.Seconds(delay);
        if (setBlockRC)
            group.BlocksHits = false;
        var start = group.Alpha;
        yield return Steps(duration, share => group.Alpha = start * (1 - Curve.Ease(share)));
        if (makeInactive)
            group.Node.Active = false;
    }

    public static IEnumerator FadeOutCanvasGroupThenDestroy(Node go, CanvasGroup group, float delay, float duration)
    {
        // Destroying must wait for the whole fade, as the group may belong to the destroyed
        // object.
        yield return FadeOutCanvas(group, delay, duration);
        go.Destroy();
    }

    /// <summary>Fades a picture from its current tint to its own colours.</summary>
    public static IEnumerator FadeInRawImage(RawImage image, float delay = 0, float duration = Slow, Action? action = null)
    {
        if (delay > 0)
            yield return Wait.Seconds(delay);
        var start = image.Color;
        // The tint's own opacity is where the blend starts. A transparent tint runs through the
        // whole range, while an opaque one is white from the first step.
        yield return Steps(duration, share => image.Color = Color.Lerp(start, Color.White, float.Lerp(start.A, 1, Curve.Ease(share))));
        action?.Invoke();
    }

    /// <summary>Fades a text out, changes it, and fades it in again.</summary>
    public static IEnumerator FadeToNewText(Text text, string newText, float duration = 0.5f, float delay = 0)
    {
        if (delay > 0)
            yield return Wait.Seconds(delay);
        // A visible text spends half the time on each direction, 0.25 of 0.5 seconds. A hidden one
        // has nothing to fade out, so fading in gets all of it.
        var left = duration;
        if (text.Node.Active && text.Alpha > 0)
        {
            var start = text.Alpha;
            left = duration / 2;
            yield return Steps(left, share => text.Alpha = start * (1 - Curve.Ease(share)));
        }
        text.Value = newText;
        yield return Steps(left, share => text.Alpha = Curve.Ease(share));
    }

    public static IEnumerator CrossFadeColor(
        Graphic image,
        Color startColor,
        Color endColor,
        float duration,
        float delay = 0,
        bool StartObject = true,
        Action? action = null
    )
    {
        if (delay > 0)
            yield return Wait.Seconds(delay);
        if (StartObject)
            image.Node.Active = true;
        yield return Steps(duration, share => image.Color = Color.Lerp(startColor, endColor, Curve.Ease(share)));
        action?.Invoke();
    }

    /// <summary>Changes a graphic gradually from its current colour to another.</summary>
    public static IEnumerator CrossFadeColor(Graphic image, Color endColor, float delay = 0, Action? action = null)
    {
        var start = image.Color;
        // If the colour is already right, the callback comes at once, without the delay and
        // without activating the object.
        if (start == endColor)
            action?.Invoke();
        else
        {
            image.Node.Active = true;
            yield return CrossFadeColor(image, start, endColor, Slow, delay, true, action);
        }
    }

    /// <summary>Changes a graphic's colour gradually, or at once if it is inactive. A later call replaces an earlier one.</summary>
    public static void GlideTo(this Graphic graphic, Color color, float duration)
    {
        // Stopped first, so that two routines don't write different colours to the same graphic in
        // turn.
        graphic.StopRoutines();
        if (graphic.Running)
            graphic.Run(CrossFadeColor(graphic, graphic.Color, color, duration));
        else
            graphic.Color = color;
    }

    /// <summary>Changes the colour of a control's normal state gradually.</summary>
    public static IEnumerator CrossFadeColor(Selectable button, Color startColor, Color endColor, float duration, float delay = 0)
    {
        if (delay > 0)
            yield return Wait.Seconds(delay);
        // Copies the current tints at each step and replaces only the normal one, so changes made
        // to the others meanwhile are kept.
        yield return Steps(duration, share => button.Tints = button.Tints with { Normal = Color.Lerp(startColor, endColor, Curve.Ease(share)) });
    }

    public static IEnumerator SetTextColor(Text text, Color endColor, float delay = 0)
    {
        if (delay > 0)
            yield return Wait.Seconds(delay);
        text.Node.Active = true;
        var start = text.Color;
        // The share isn't eased here, so the colour changes evenly.
        yield return Steps(Slow, share => text.Color = Color.Lerp(start, endColor, share));
    }

    /// <summary>
    /// Shared by both kinds of FadeOff, which pass in how to read and write their opacity. It is
    /// read after the delay, so the fade starts from what is visible then.
    /// </summary>
    private static IEnumerator FadeOff(Node item, Func<float> alpha, Action<float> show, float delay, Action? action)
    {
        if (delay > 0)
            yield return Wait.Seconds(delay);
        // An inactive object skips the fade, but the callback still comes.
        if (item.Active)
        {
            var start = alpha();
            yield return Steps(Quick, share => show(start * (1 - Curve.Ease(share))));
            item.Active = false;
        }
        action?.Invoke();
    }
}
