namespace Gridwise.Ui.Motion;

/// <summary>Keeps an object in a scroll view visible, even while the content grows.</summary>
public sealed class cwScrollToEnsureVisible : Component
{
    private bool stopTracking;

    /// <summary>The scroll view. By default, the one of the same object.</summary>
    public ScrollView View
    {
        get => field ?? Get<ScrollView>()!;
        set;
    }

    /// <summary>The scrolling speed: roughly, the multiple of the remaining distance per second.</summary>
    public float ScrollSpeed { get; set; } = 10;

    /// <summary>The distance to keep between the object and the view's edge.</summary>
    public float Spacing { get; set; } = 24;

    /// <summary>The object that is kept visible.</summary>
    public Node? Tracked { get; private set; }

    /// <summary>Sets the object to keep visible, or null.</summary>
    public void TrackObject(Node? item) => (Tracked, stopTracking) = (item, false);

    /// <summary>Stops tracking the object as soon as it is completely visible.</summary>
    public void StopTrackingWhenVisible() => stopTracking = true;

    protected override void OnFrame()
    {
        if (!Tracked.IsAlive() || View.Dragging)
            return;
        var away = View.WayTo(Tracked, Spacing);
        if (away.LengthSquared() < 1)
        {
            if (stopTracking)
                Tracked = null;
            return;
        }
        View.StopMovement();
        View.Position += away * (1 - MathF.Exp(-ScrollSpeed * Clock.FrameTime));
    }
}
