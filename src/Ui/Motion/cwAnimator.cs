namespace Gridwise.Ui.Motion;

/// <summary>Animates several properties together. It controls all <see cref="cwAnimate"/> components with its id, on its object and below.
/// For a single object, a <see cref="Tween"/> is enough.</summary>
public sealed class cwAnimator : Component
{
    /// <summary>The progress at the start of closing. It is slightly less than 1, so that <see cref="IsOpen"/> is false at once.</summary>
    private const float JustClosing = 0.99999f;

    /// <summary>After a frame longer than this, the animation only advances by a short step, so that the player still sees it.</summary>
    private const float LongFrame = 0.5f;
    private const float StepAfterLongFrame = 0.02f;

    private readonly List<cwAnimate> parts = [];
    private float elapsedTime;
    private int direction;

    /// <summary>The id of the components to animate, so that several animators can share a tree.</summary>
    public int id { get; set; }

    /// <summary>The seconds for opening. Negative values are ignored.</summary>
    public float OpenDuration
    {
        get;
        set => field = value >= 0 ? value : field;
    } = 1;

    public float CloseDuration
    {
        get;
        set => field = value >= 0 ? value : field;
    } = 1;

    /// <summary>The progress that the components are given in the open state. Usually 1.</summary>
    public float DeltaScaler
    {
        get;
        set => field = value > 0 ? Math.Min(value, 1) : field;
    } = 1;

    /// <summary>Whether it opens and closes repeatedly until it is stopped.</summary>
    public bool AutoLoop { get; set; }

    /// <summary>The progress from 0 (closed) to 1 (open).</summary>
    public float Delta { get; private set; }

    /// <summary>The remaining seconds until the animation starts.</summary>
    public float StartDelay { get; private set; }

    public bool IsOpen => Delta == 1;

    public bool IsClosed => Delta == 0;

    public bool IsOpening => Delta < 1 && direction > 0;

    public bool IsClosing => Delta > 0 && direction < 0;

    /// <summary>Whether an animation is running or waiting for its start.</summary>
    public bool IsAnimating => direction != 0;

    public event Action? Opening;

    public event Action? OpenComplete;

    public event Action? Closing;

    public event Action? ClosedComplete;

    /// <summary>Raised after each update of the components.</summary>
    public event Action? Animating;

    /// <summary>Opens from the current state, or with a delay, from the closed state.</summary>
    public void Open(float delay = 0)
    {
        Go(1, delay, Delta * OpenDuration);
        Opening?.Invoke();
    }

    /// <summary>Closes from the current state, or with a delay, from the open state.</summary>
    public void Close(float delay = 0)
    {
        Closing?.Invoke();
        Go(-1, delay, (1 - Delta) * CloseDuration);
    }

    /// <summary>Stops at the current state.</summary>
    public void Stop() => direction = 0;

    public void SetToStart() => Show(0);

    public void SetToEnd() => Show(1);

    /// <summary>Jumps to a state. With a delay, the animation then continues in the same direction.</summary>
    public void SetDelta(float delta, float continueDelay = 0)
    {
        var before = Delta;
        direction = 0;
        Show(delta);
        if (continueDelay <= 0)
            return;
        if (delta > before)
            Open(continueDelay);
        else if (delta < before)
            Close(continueDelay);
    }

    /// <summary>Applies the progress to all components, even on inactive objects.</summary>
    public void updateAll()
    {
        if (!Enabled)
            return;
        parts.Clear();
        Node.CollectBelow(parts);
        foreach (var part in parts)
            if (part.id == id && part.Enabled)
                part.setDelta(Delta * DeltaScaler);
        Animating?.Invoke();
    }

    protected override void OnFrame()
    {
        if (direction == 0)
            return;
        var seconds = Clock.UnscaledFrameTime > LongFrame ? StepAfterLongFrame : Clock.SmoothFrameTime;
        elapsedTime += seconds;
        if (StartDelay > 0)
        {
            StartDelay -= seconds;
            if (StartDelay > 0)
            {
                World.KeepFrameRate();
                return;
            }
            (elapsedTime, StartDelay) = (-StartDelay, 0);
        }
        var duration = direction > 0 ? OpenDuration : CloseDuration;
        var share = duration > 0 ? elapsedTime / duration : 1;
        Delta = Math.Clamp(direction > 0 ? share : JustClosing - share, 0, 1);
        if (Delta == (direction > 0 ? 1 : 0))
            Arrive();
        updateAll();
    }

    private void Arrive()
    {
        var opened = direction > 0;
        direction = 0;
        (opened ? OpenComplete : ClosedComplete)?.Invoke();
        if (!AutoLoop)
            return;
        if (opened)
            Close();
        else
            Open();
    }

    private void Go(int way, float delay, float elapsed) => (direction, StartDelay, elapsedTime) = (way, delay, elapsed);

    private void Show(float delta)
    {
        Delta = delta;
        updateAll();
    }
}
