using System.Numerics;

namespace Gridwise.Pages;

/// <summary>Turns pages by dragging sideways: the page and its neighbour follow the pointer, and on release the turn is finished or taken back.</summary>
public sealed class PageSwipe : Component, IBeginDrag, IDrag, IEndDrag
{
    public enum TurnDirection
    {
        Unknown = 0,
        Up = 1,
        Down = 2,
        /// <summary>The incoming page comes from the left: back.</summary>
        Left = 3,
        /// <summary>The incoming page comes from the right: forward.</summary>
        Right = 4,
    }

    /// <summary>How far a page is dragged before it turns by itself, and how far at least before a flick turns it, as shares of its width.</summary>
    private const float Turned = 0.65f, Flickable = 0.1f;

    /// <summary>A blocked page gives this little, and never further than its limit.</summary>
    private const float BlockedGive = 0.08f, BlockedLimit = 0.15f;

    /// <summary>From here on the page that leaves grows faint; the one that comes is whole by then. Neither is ever fainter than the last figure.</summary>
    private const float Fading = 0.65f, Faintest = 0.1f;

    private const float ReleaseTime = 0.15f, KeyTurnTime = Theme.PanelTime;

    private RectTransform? currentObject, newObject;
    private Vector2 defaultObjectPosition;
    private float newObjectOffset, desired, actual, speed, travelled;
    private float from, to, time, duration;

    /// <summary>How far a page moves until it is turned, in units of what holds the pages.</summary>
    public float PageWidth { get; set; } = World.Width;

    /// <summary>How large such a unit is on the canvas.</summary>
    public float Unit { get; set; } = 1;

    /// <summary>The share of the width that starts a swipe.</summary>
    public float HorizontalThreshold { get; set; } = 0.07f;

    /// <summary>The speed of a flick, in page units a second.</summary>
    public float CompleteScrollingSpeedThreshold { get; set; } = 850;

    public TurnDirection Direction { get; private set; }

    public bool Dragging { get; private set; }

    /// <summary>A released page is on its way, to either end.</summary>
    public bool AutoMoving { get; private set; }

    public bool TurnBlocked { get; private set; }

    /// <summary>The owner answers with <see cref="SetMoveableObjects"/>, and with <see cref="BlockTurn"/> where there is no page.</summary>
    public event Action<PageSwipe>? OnSwipeStarted;

    public event Action<PageSwipe>? OnSwipeEnded;

    public event Action<PageSwipe>? OnSwipeCancelled;

    public bool IsDragging() => Dragging || AutoMoving;

    /// <summary>Switches the gesture on or off. A turn that is under way is taken back.</summary>
    public void Enable(bool state)
    {
        if (!state && Direction != TurnDirection.Unknown) BackAtStart();
        Clear();
        Enabled = state;
    }

    public void SetMoveableObjects(RectTransform current, RectTransform? incoming)
    {
        (currentObject, newObject) = (current, incoming);
        defaultObjectPosition = current.AnchoredPosition;
        newObjectOffset = Direction == TurnDirection.Left ? -PageWidth : PageWidth;
        MovePages();
    }

    public void BlockTurn() => TurnBlocked = true;

    /// <summary>Turns a page without a pointer, as a key or an arrow does. One that still turns is there at once.</summary>
    public void Turn(TurnDirection direction)
    {
        if (!Running || Dragging || Covered) return;
        if (AutoMoving && to != 0 && !TurnBlocked) ReachedEnd();
        if (AutoMoving) return;
        Start(direction);
        if (TurnBlocked) Go(Sign * BlockedGive, ReleaseTime);
        else Go(Sign, KeyTurnTime);
    }

    public void OnBeginDrag(PointerEvent pointer)
    {
        if (AutoMoving || Covered) return;
        Clear();
        Dragging = true;
        travelled = (pointer.Position.X - pointer.PressPosition.X - pointer.Delta.X) / Unit;
    }

    public void OnDrag(PointerEvent pointer)
    {
        if (!Dragging) return;
        travelled += pointer.Delta.X / Unit;
        desired = travelled / PageWidth;
        if (Direction == TurnDirection.Unknown && Math.Abs(desired) >= HorizontalThreshold) Start(desired > 0 ? TurnDirection.Left : TurnDirection.Right);
    }

    public void OnEndDrag(PointerEvent pointer)
    {
        if (!Dragging) return;
        Dragging = false;
        if (Direction == TurnDirection.Unknown) return;
        var (far, shown, forwards) = (desired * Sign, actual * Sign, speed * Sign);
        var threshold = CompleteScrollingSpeedThreshold;
        var turns = !TurnBlocked && (far >= Turned && forwards >= -threshold / 2 || forwards >= threshold && shown >= Flickable);
        Go(turns ? Sign : 0, ReleaseTime);
    }

    protected override void OnFrame()
    {
        var seconds = Clock.SmoothFrameTime;
        if (AutoMoving)
        {
            time = Math.Min(duration, time + seconds);
            actual = float.Lerp(from, to, Curve.Ease(time / duration));
            MovePages();
            if (time < duration) return;
            if (to == 0) BackAtStart();
            else if (TurnBlocked) Go(0, ReleaseTime);
            else ReachedEnd();
            return;
        }
        if (!Dragging || Direction == TurnDirection.Unknown) return;
        var before = actual;
        var goal = TurnBlocked ? Math.Clamp(desired * BlockedGive, -BlockedLimit, BlockedLimit) : Math.Clamp(desired, -1, 1);
        // The same glide at every frame rate.
        actual += (goal - actual) * (1 - MathF.Pow(0.6f, seconds * 60));
        if (seconds > 0) speed = float.Lerp(speed, (actual - before) * PageWidth / seconds, 1 - MathF.Pow(0.5f, seconds * 60));
        if (goal * Sign < 0)
        {
            BackAtStart();
            return;
        }
        MovePages();
    }

    protected override void OnPauseChanged(bool paused)
    {
        if (paused) Settle();
    }

    /// <summary>A turn that is under way is over at once, to the side it was going to.</summary>
    public void Settle()
    {
        if (Direction == TurnDirection.Unknown) return;
        if (AutoMoving && to != 0 && !TurnBlocked) ReachedEnd();
        else BackAtStart();
    }

    private int Sign => Direction == TurnDirection.Left ? 1 : -1;

    /// <summary>Something lies over the page that wants to be answered first.</summary>
    private static bool Covered => Layers.AwaitAnswer;

    private void Start(TurnDirection direction)
    {
        Direction = direction;
        OnSwipeStarted?.Invoke(this);
    }

    private void Go(float goal, float seconds)
    {
        (from, to, time, duration) = (actual, goal, 0, seconds);
        AutoMoving = true;
    }

    private void MovePages()
    {
        if (currentObject is null) return;
        var position = defaultObjectPosition + new Vector2(actual * PageWidth, 0);
        currentObject.AnchoredPosition = position;
        if (newObject is null) return;
        newObject.AnchoredPosition = position with { X = position.X + newObjectOffset };
        var way = Math.Abs(actual);
        Show(newObject, way / Fading);
        Show(currentObject, (1 - way) / (1 - Fading));
    }

    private static void Show(RectTransform? page, float alpha)
    {
        if (page?.Node.Get<CanvasGroup>() is { } group) group.Alpha = Math.Clamp(alpha, Faintest, 1);
    }

    private void ReachedEnd()
    {
        actual = Sign;
        MovePages();
        OnSwipeEnded?.Invoke(this);
        Clear();
    }

    private void BackAtStart()
    {
        actual = 0;
        MovePages();
        OnSwipeCancelled?.Invoke(this);
        Clear();
    }

    private void Clear()
    {
        Dragging = AutoMoving = TurnBlocked = false;
        Direction = TurnDirection.Unknown;
        Show(currentObject, 1);
        Show(newObject, 1);
        (currentObject, newObject) = (null, null);
        desired = actual = speed = travelled = 0;
    }
}
