namespace Gridwise.Ui.Motion;

/// <summary>Opens and closes many things at once: it runs one progress over all <see cref="cwAnimate"/> parts of its number, on its object and below. For one thing alone a <see cref="Tween"/> is enough.</summary>
public sealed class cwAnimator : Component
{
    /// <summary>A closing run is no longer open from its first frame on.</summary>
    private const float JustClosing = 0.99999f;

    private readonly List<cwAnimate> parts = [];
    private float elapsedTime;
    private int direction;

    /// <summary>The parts with this number are moved, so that several animators can share a tree.</summary>
    public int id { get; set; }

    /// <summary>Seconds from closed to open; less than none is ignored.</summary>
    public float OpenDuration { get; set => field = value >= 0 ? value : field; } = 1;

    public float CloseDuration { get; set => field = value >= 0 ? value : field; } = 1;

    /// <summary>The share of the way that an open one has gone.</summary>
    public float DeltaScaler { get; set => field = value > 0 ? Math.Min(value, 1) : field; } = 1;

    /// <summary>Goes to and fro until it is stopped.</summary>
    public bool AutoLoop { get; set; }

    /// <summary>The progress: 0 closed, 1 open.</summary>
    public float Delta { get; private set; }

    /// <summary>Seconds until the run begins.</summary>
    public float StartDelay { get; private set; }

    public bool IsOpen => Delta == 1;

    public bool IsClosed => Delta == 0;

    public bool IsOpening => Delta < 1 && direction > 0;

    public bool IsClosing => Delta > 0 && direction < 0;

    /// <summary>Under way, or waiting to be.</summary>
    public bool IsAnimating => direction != 0;

    public event Action? Opening;

    public event Action? OpenComplete;

    public event Action? Closing;

    public event Action? ClosedComplete;

    /// <summary>Raised each time the parts have moved.</summary>
    public event Action? Animating;

    /// <summary>Opens from where it is; after a delay, from the closed end.</summary>
    public void Open(float delay = 0)
    {
        Go(1, delay, Delta * OpenDuration);
        Opening?.Invoke();
    }

    /// <summary>Closes from where it is; after a delay, from the open end.</summary>
    public void Close(float delay = 0)
    {
        Closing?.Invoke();
        Go(-1, delay, (1 - Delta) * CloseDuration);
    }

    /// <summary>Stays where it is.</summary>
    public void Stop() => direction = 0;

    public void SetToStart() => Show(0);

    public void SetToEnd() => Show(1);

    /// <summary>Puts it somewhere. With a delay it later goes on the way that this step took.</summary>
    public void SetDelta(float delta, float continueDelay = 0)
    {
        var before = Delta;
        direction = 0;
        Show(delta);
        if (continueDelay <= 0) return;
        if (delta > before) Open(continueDelay);
        else if (delta < before) Close(continueDelay);
    }

    /// <summary>Shows the progress in all parts, also in those of objects that are switched off.</summary>
    public void updateAll()
    {
        if (!Enabled) return;
        parts.Clear();
        Node.CollectBelow(parts);
        foreach (var part in parts)
            if (part.id == id && part.Enabled) part.setDelta(Delta * DeltaScaler);
        Animating?.Invoke();
    }

    protected override void OnFrame()
    {
        if (direction == 0) return;
        elapsedTime += Clock.FrameTime;
        if (StartDelay > 0)
        {
            StartDelay -= Clock.FrameTime;
            if (StartDelay > 0)
            {
                World.Stir();
                return;
            }
            (elapsedTime, StartDelay) = (-StartDelay, 0);
        }
        var duration = direction > 0 ? OpenDuration : CloseDuration;
        var share = duration > 0 ? elapsedTime / duration : 1;
        Delta = Math.Clamp(direction > 0 ? share : JustClosing - share, 0, 1);
        if (Delta == (direction > 0 ? 1 : 0)) Arrive();
        updateAll();
    }

    private void Arrive()
    {
        var opened = direction > 0;
        direction = 0;
        (opened ? OpenComplete : ClosedComplete)?.Invoke();
        if (!AutoLoop) return;
        if (opened) Close();
        else Open();
    }

    private void Go(int way, float delay, float elapsed) => (direction, StartDelay, elapsedTime) = (way, delay, elapsed);

    private void Show(float delta)
    {
        Delta = delta;
        updateAll();
    }
}
