namespace Gridwise.Ui.Motion;

/// <summary>Keeps one object of a scroll view's content in view, also while that grows.</summary>
public sealed class cwScrollToEnsureVisible : Component
{
    private bool stopTracking;

    /// <summary>The scroll view; the object's own by default.</summary>
    public ScrollView View { get => field ?? Get<ScrollView>()!; set; }

    /// <summary>The share of the way it makes up in a second, roughly.</summary>
    public float ScrollSpeed { get; set; } = 10;

    /// <summary>The room it leaves around the object.</summary>
    public float Spacing { get; set; } = 24;

    /// <summary>The object that it follows now.</summary>
    public Node? Tracked { get; private set; }

    /// <summary>Follows another object, or none.</summary>
    public void TrackObject(Node? item) => (Tracked, stopTracking) = (item, false);

    /// <summary>Lets go of the object as soon as it shows whole.</summary>
    public void StopTrackingWhenVisible() => stopTracking = true;

    protected override void OnFrame()
    {
        if (!Tracked.IsAlive() || View.Dragging) return;
        var away = View.WayTo(Tracked, Spacing);
        if (away.LengthSquared() < 1)
        {
            if (stopTracking) Tracked = null;
            return;
        }
        View.StopMovement();
        View.Position += away * (1 - MathF.Exp(-ScrollSpeed * Clock.FrameTime));
    }
}
