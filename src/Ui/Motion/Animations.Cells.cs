using System.Collections;
using System.Numerics;

namespace Gridwise.Ui.Motion;

/// <summary>Animations for single squares, letters and numbers: to highlight, show and hide them.</summary>
public static partial class Animations
{
    private const float PulseTime = 0.5f;
    private const float Turn = 60;
    private const float Permanent = 0.75f;

    private static readonly Color Grey = new(0.5f, 0.5f, 0.5f);

    public static IEnumerator PulseObject(Node item, float delay = 0, float TotalTime = PulseTime)
    {
        if (delay > 0)
            yield return Wait.Seconds(delay);
        yield return Steps(TotalTime, share => item.Rect.Scale = Swell(share, 0.75f));
    }

    /// <summary>Enlarges a letter for a moment. A permanent one ends up smaller than normal.</summary>
    public static IEnumerator PulseNumberLetter(Graphic image, float delay = 0, bool permanent = false)
    {
        if (delay > 0)
            yield return Wait.Seconds(delay);
        image.Node.Active = true;
        yield return Steps(PulseTime, share => image.Rect.Scale = Swell(share, 0.75f) * (permanent ? Permanent : 1));
    }

    public static IEnumerator PulseText(Text text, Color? endColor = null, float delay = 0)
    {
        if (delay > 0)
            yield return Wait.Seconds(delay);
        text.Node.Active = true;
        var start = text.Color;
        yield return Steps(0.4f, share =>
        {
            if (endColor is { } end)
                text.Color = Color.Lerp(start, end, Curve.Ease(share));
            text.Rect.Scale = Swell(share, 0.25f);
        });
    }

    /// <summary>Shrinks a square to nothing, and lets it grow back in another colour.</summary>
    public static IEnumerator PulsePixel(Graphic image, Color endColor, float delay = 0, bool useStartScale = false)
    {
        if (delay > 0)
            yield return Wait.Seconds(delay);
        var size = useStartScale ? image.Rect.Scale : Vector2.One;
        image.Node.Active = true;
        var start = image.Color;
        yield return Steps(PulseTime, share =>
        {
            var turned = Curve.Ease(share);
            image.Rect.Rotation = share < 1 ? 180 * turned : 0;
            image.Rect.Scale = share < 1 ? size * (1 - MathF.Sin(MathF.PI * turned)) : size;
            if (share >= 0.5f)
                image.Color = Color.Lerp(start, endColor, share);
        });
    }

    /// <summary>Turns a cross around once while it becomes grey.</summary>
    public static IEnumerator PulseCross(Graphic image, float delay = 0)
    {
        if (delay > 0)
            yield return Wait.Seconds(delay);
        image.Node.Active = true;
        var start = image.Color;
        yield return Steps(PulseTime, share =>
        {
            image.Color = Color.Lerp(start, Grey, Curve.Ease(share));
            image.Rect.Rotation = share < 1 ? 360 * Curve.Ease(share) : 0;
        });
    }

    /// <summary>Turns a cross around once, and replaces it with a square halfway.</summary>
    public static IEnumerator PulseCrossToColor(Graphic cross, Graphic pixel, Color endColor, float delay = 0, bool useStartScale = false)
    {
        if (delay > 0)
            yield return Wait.Seconds(delay);
        cross.Node.Active = true;
        var start = cross.Color;
        var (crossSize, pixelSize) = useStartScale ? (cross.Rect.Scale, pixel.Rect.Scale) : (Vector2.One, Vector2.One);
        yield return Steps(PulseTime, share =>
        {
            var (shown, size) = share < 0.5f ? (cross, crossSize) : (pixel, pixelSize);
            if (shown == pixel && cross.Node.Active)
            {
                (cross.Rect.Rotation, cross.Rect.Scale) = (0, crossSize);
                cross.Node.Active = false;
                pixel.Node.Active = true;
            }
            var turned = Curve.Ease(share);
            shown.Color = Color.Lerp(start, endColor, turned);
            shown.Rect.Rotation = share < 1 ? 360 * turned : 0;
            shown.Rect.Scale = size * Swell(turned, 0.25f);
        });
    }

    /// <summary>Lets a tile appear by turning and growing, while it changes from white to its own colour. If it has a number, that grows, too.</summary>
    public static IEnumerator SpinInObject(Graphic image, Graphic? Number = null, float delay = 0)
    {
        const float numberSize = 0.33f;
        if (delay > 0)
            yield return Wait.Seconds(delay);
        image.Node.Active = true;
        var (end, numberEnd) = (image.Color, Number?.Color ?? Color.White);
        yield return Steps(0.45f, share =>
        {
            var turned = Curve.Ease(share);
            image.Color = Color.Lerp(Color.White, end, turned);
            image.Rect.Rotation = 180 * (1 - turned);
            image.Rect.Scale = new Vector2(turned);
            if (Number is null)
                return;
            Number.Color = Color.Lerp(Color.White, numberEnd, turned);
            Number.Rect.Scale = Swell(turned, 1) * numberSize;
        });
    }

    /// <summary>Shows a letter in its square. It shrinks from double to normal size.</summary>
    public static IEnumerator RevealNumberLetter(Graphic image, Color endColor, float delay = 0, Action? action = null) =>
        Settle(image, Color.Clear, endColor, 1, delay, action);

    /// <summary>Like <see cref="RevealNumberLetter"/>, but starts with a white glow. A permanent letter ends up smaller than normal.</summary>
    public static IEnumerator RevealNumberLetter_White(Graphic image, Color endColor, float delay = 0, bool permanent = false) =>
        Settle(image, Color.White.Fade(0.5f), endColor, permanent ? Permanent : 1, delay, null);

    /// <summary>Shows a mark that grows and turns upright, starting from a random side.</summary>
    public static IEnumerator revealError(Graphic block, float delay = 0, Action? action = null)
    {
        if (delay > 0)
            yield return Wait.Seconds(delay);
        block.Node.Active = true;
        yield return revealPermanent(block);
        action?.Invoke();
    }

    /// <summary>Like <see cref="revealError"/>, without activating the object.</summary>
    public static IEnumerator revealPermanent(Graphic block, float delay = 0)
    {
        if (delay > 0)
            yield return Wait.Seconds(delay);
        var side = EitherSide();
        yield return Steps(Slow, share => ShowMark(block, Curve.Ease(share), Vector2.One, side));
    }

    /// <summary>Hides a mark: it shrinks, turns to a random side, and is deactivated.</summary>
    public static IEnumerator hideError(Graphic block, float delay = 0, Action? action = null)
    {
        if (delay > 0)
            yield return Wait.Seconds(delay);
        var (side, size) = (EitherSide(), block.Rect.Scale);
        yield return Steps(0.3f, share => ShowMark(block, 1 - Curve.Ease(share), size, side));
        block.Node.Active = false;
        action?.Invoke();
    }

    private static IEnumerator Settle(Graphic image, Color startColor, Color endColor, float size, float delay, Action? action)
    {
        if (delay > 0)
            yield return Wait.Seconds(delay);
        image.Node.Active = true;
        yield return Steps(Slow, share =>
        {
            var settled = Curve.Ease(share);
            image.Color = Color.Lerp(startColor, endColor, settled);
            image.Rect.Scale = new Vector2(size * (2 - settled));
        });
        action?.Invoke();
    }

    private static float EitherSide() => World.Current.Random.Next(2) == 0 ? -Turn : Turn;

    private static void ShowMark(Graphic block, float share, Vector2 size, float side)
    {
        block.Alpha = share;
        block.Rect.Scale = size * share;
        block.Rect.Rotation = side * (1 - share);
    }
}
