using System.Numerics;

namespace Gridwise.Engine;

/// <summary>Animates an object between a closed and an open state: its position, scale, rotation and opacity.
/// Only those with a closed value are animated.</summary>
public sealed class Tween : Component
{
    private Node? target;
    private float progress;
    private bool playing;

    /// <summary>The object to animate. By default, the component's own. It can be changed between two animations.</summary>
    public Node Target
    {
        get => target ?? Node;
        set => target = value;
    }

    public Vector2? ClosedPosition { get; set; }
    public Vector2 OpenPosition { get; set; }

    public Vector2? ClosedScale { get; set; }
    public Vector2 OpenScale { get; set; } = Vector2.One;

    /// <summary>In degrees.</summary>
    public float? ClosedRotation { get; set; }
    public float OpenRotation { get; set; }

    /// <summary>The opacity of the target's <see cref="CanvasGroup"/>, which is added if missing.</summary>
    public float? ClosedAlpha { get; set; }

    /// <summary>With 3, the target is already opaque after a third of the way.</summary>
    public float OpenAlpha { get; set; } = 1;

    /// <summary>The seconds from one state to the other.</summary>
    public float Duration { get; set; } = 0.3f;

    /// <summary>The seconds for closing, if different from opening.</summary>
    public float? CloseDuration { get; set; }

    public Curve Curve { get; set; } = Curve.Smooth;

    /// <summary>Whether it uses real time, and so also runs while the game's clock is stopped.</summary>
    public bool Unscaled { get; set; }

    /// <summary>Whether it is open or opening.</summary>
    public bool IsOpen { get; private set; }

    public bool IsPlaying => playing;

    /// <summary>The progress from 0 (closed) to 1 (open), before the curve is applied.</summary>
    public float Progress => progress;

    public event Action? OpenDone;

    public event Action? CloseDone;

    /// <summary>Jumps to a state without raising events.</summary>
    public void Set(bool open)
    {
        IsOpen = open;
        playing = false;
        progress = open ? 1 : 0;
        Apply();
    }

    /// <summary>Applies changed start and end values. A running animation continues.</summary>
    public void Refresh() => Apply();

    /// <summary>Opens it if it is closed, and closes it if it is open.</summary>
    public void Play()
    {
        if (IsOpen)
            Close();
        else
            Open();
    }

    /// <summary>Opens it from its current state. Raises <see cref="OpenDone"/> even if it is already open.</summary>
    public void Open() => Go(true);

    public void Close() => Go(false);

    protected internal override void OnFrame()
    {
        if (!playing)
            return;
        var seconds = Unscaled ? Clock.UnscaledFrameTime : Clock.FrameTime;
        var duration = IsOpen ? Duration : CloseDuration ?? Duration;
        var step = duration <= 0 ? 1 : seconds / duration;
        progress = Math.Clamp(progress + (IsOpen ? step : -step), 0, 1);
        Apply();
        if (progress != (IsOpen ? 1 : 0))
            return;
        playing = false;
        (IsOpen ? OpenDone : CloseDone)?.Invoke();
    }

    private void Go(bool open)
    {
        IsOpen = open;
        playing = true;
        Apply();
    }

    private void Apply()
    {
        var share = Curve.At(progress);
        var rect = Target.Rect;
        if (ClosedPosition is { } position)
            rect.AnchoredPosition = Vector2.Lerp(position, OpenPosition, share);
        if (ClosedScale is { } scale)
            rect.Scale = Vector2.Lerp(scale, OpenScale, share);
        if (ClosedRotation is { } rotation)
            rect.Rotation = rotation + (OpenRotation - rotation) * share;
        if (ClosedAlpha is { } alpha)
            (Target.Get<CanvasGroup>() ?? Target.Add<CanvasGroup>()).Alpha = Math.Min(1, alpha + (OpenAlpha - alpha) * share);
    }
}
