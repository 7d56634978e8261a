using System.Numerics;

namespace Gridwise.Engine;

/// <summary>Opens and closes something: moves, grows, turns and fades it between a closed and an open end. Only the ends that are set take part.</summary>
public sealed class Tween : Component
{
    private Node? target;
    private float progress;
    private bool playing;

    /// <summary>What is moved; the tween's own object by default. It may change between two plays.</summary>
    public Node Target { get => target ?? Node; set => target = value; }

    public Vector2? ClosedPosition { get; set; }
    public Vector2 OpenPosition { get; set; }

    public Vector2? ClosedScale { get; set; }
    public Vector2 OpenScale { get; set; } = Vector2.One;

    /// <summary>In degrees.</summary>
    public float? ClosedRotation { get; set; }
    public float OpenRotation { get; set; }

    /// <summary>The opacity of the target's canvas group, which is added if it has none.</summary>
    public float? ClosedAlpha { get; set; }
    public float OpenAlpha { get; set; } = 1;

    /// <summary>Seconds from end to end.</summary>
    public float Duration { get; set; } = 0.3f;

    /// <summary>Seconds for closing, if it takes another time than opening.</summary>
    public float? CloseDuration { get; set; }

    public Curve Curve { get; set; } = Curve.Smooth;

    /// <summary>Runs on real time, also while the game's time stands still.</summary>
    public bool Unscaled { get; set; }

    /// <summary>Whether it stands open, or is on its way there.</summary>
    public bool IsOpen { get; private set; }

    public bool IsPlaying => playing;

    /// <summary>0 closed, 1 open, before the curve.</summary>
    public float Progress => progress;

    public event Action? OpenDone;

    public event Action? CloseDone;

    /// <summary>Puts it at an end at once, telling nobody.</summary>
    public void Set(bool open)
    {
        IsOpen = open;
        playing = false;
        progress = open ? 1 : 0;
        Apply();
    }

    /// <summary>Its ends have changed: it takes its place between the new ones, and a motion under way goes on.</summary>
    public void Refresh() => Apply();

    /// <summary>Opens it if it is closed, closes it if it is open.</summary>
    public void Play()
    {
        if (IsOpen) Close();
        else Open();
    }

    /// <summary>Opens it from where it is. The event comes also if it stands open already.</summary>
    public void Open() => Go(true);

    public void Close() => Go(false);

    protected internal override void OnFrame()
    {
        if (!playing) return;
        var seconds = Unscaled ? Clock.UnscaledFrameTime : Clock.FrameTime;
        var duration = IsOpen ? Duration : CloseDuration ?? Duration;
        var step = duration <= 0 ? 1 : seconds / duration;
        progress = Math.Clamp(progress + (IsOpen ? step : -step), 0, 1);
        Apply();
        if (progress != (IsOpen ? 1 : 0)) return;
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
        if (ClosedPosition is { } position) rect.AnchoredPosition = Vector2.Lerp(position, OpenPosition, share);
        if (ClosedScale is { } scale) rect.Scale = Vector2.Lerp(scale, OpenScale, share);
        if (ClosedRotation is { } rotation) rect.Rotation = rotation + (OpenRotation - rotation) * share;
        if (ClosedAlpha is { } alpha) (Target.Get<CanvasGroup>() ?? Target.Add<CanvasGroup>()).Alpha = alpha + (OpenAlpha - alpha) * share;
    }
}
