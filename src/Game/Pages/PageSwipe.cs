using System.Numerics;

namespace Gridwise.Pages;

/// <summary>Turns pages by swiping: the page and its neighbour follow the pointer. On release, the turn is completed or reverted.</summary>
public sealed class PageSwipe : Component, IBeginDrag, IDrag, IEndDrag
{
    public enum TurnDirection
    {
        Unknown = 0,
        Up = 1,
        Down = 2,

        /// <summary>Back: the new page comes from the left.</summary>
        Left = 3,

        /// <summary>Forward: the new page comes from the right.</summary>
        Right = 4,
    }

    /// <summary>The distances after which a page turns on release, and after which a flick turns it, as shares of its width.</summary>
    private const float Turned = 0.65f;
    private const float Flickable = 0.1f;

    /// <summary>If there is no next page, the page only follows the pointer by this factor, up to this limit.</summary>
    private const float BlockedGive = 0.08f;
    private const float BlockedLimit = 0.15f;

    /// <summary>The progress at which the old page begins to fade, and the new one is opaque; and the minimum opacity of both.</summary>
    private const float Fading = 0.65f;
    private const float Faintest = 0.1f;

    /// <summary>How far the page follows a pointer beyond its width. Without this, the smoothed movement would never reach the end.</summary>
    private const float PulledBeyond = 1.5f;

    private const float ReleaseTime = 0.15f;
    private const float KeyTurnTime = Theme.PanelTime;

    private RectTransform? currentObject;
    private RectTransform? newObject;
    private Vector2 defaultObjectPosition;
    private float newObjectOffset;
    private float desired;
    private float actual;
    private float speed;
    private float travelled;
    private float from;
    private float to;
    private float time;
    private float duration;
    private int draggedBy;

    /// <summary>The distance that a page moves when it is turned, in units of the pages' parent.</summary>
    public float PageWidth { get; set; } = World.Width;

    /// <summary>The size of such a unit on the canvas.</summary>
    public float Unit { get; set; } = 1;

    /// <summary>The distance after which a swipe starts, as a share of the width.</summary>
    public float HorizontalThreshold { get; set; } = 0.07f;

    /// <summary>The minimum speed of a flick, in page units per second.</summary>
    public float CompleteScrollingSpeedThreshold { get; set; } = 850;

    public TurnDirection Direction { get; private set; }

    public bool Dragging { get; private set; }

    /// <summary>Whether a released page is still moving.</summary>
    public bool AutoMoving { get; private set; }

    public bool TurnBlocked { get; private set; }

    /// <summary>Raised when a swipe starts. The handler calls <see cref="SetMoveableObjects"/>, or <see cref="BlockTurn"/> if there is no page in that
    /// direction.</summary>
    public event Action<PageSwipe>? OnSwipeStarted;

    public event Action<PageSwipe>? OnSwipeEnded;

    public event Action<PageSwipe>? OnSwipeCancelled;

    public bool IsDragging() => Dragging || AutoMoving;

    /// <summary>Enables or disables swiping. If a page is being turned when it is disabled, it goes back.</summary>
    public void Enable(bool state)
    {
        if (state && Enabled)
            return;
        if (!state && Direction != TurnDirection.Unknown)
            BackAtStart();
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

    /// <summary>Turns a page for a key or an arrow. If a page is still turning, that is completed at once.</summary>
    public void Turn(TurnDirection direction)
    {
        if (!Running || Dragging || Covered)
            return;
        if (AutoMoving && to != 0 && !TurnBlocked)
            ReachedEnd();
        if (AutoMoving)
            return;
        Start(direction);
        if (TurnBlocked)
            Go(Sign * BlockedGive, ReleaseTime);
        else
            Go(Sign, KeyTurnTime);
    }

    public void OnBeginDrag(PointerEvent pointer)
    {
        // Ignore a second finger while the first one turns a page. A thumb that rests on the page also moves a little.
        if (Direction != TurnDirection.Unknown || Covered)
            return;
        Clear();
        Dragging = true;
        draggedBy = pointer.Id;
        travelled = (pointer.Position.X - pointer.PressPosition.X - pointer.Delta.X) / Unit;
    }

    public void OnDrag(PointerEvent pointer)
    {
        if (!Dragging || pointer.Id != draggedBy)
            return;
        travelled += pointer.Delta.X / Unit;
        desired = travelled / PageWidth;
        if (Direction == TurnDirection.Unknown && Math.Abs(desired) >= HorizontalThreshold)
            Start(desired > 0 ? TurnDirection.Left : TurnDirection.Right);
    }

    public void OnEndDrag(PointerEvent pointer)
    {
        if (!Dragging || pointer.Id != draggedBy)
            return;
        Dragging = false;
        if (Direction == TurnDirection.Unknown)
            return;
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
            if (time < duration)
                return;
            if (to == 0)
                BackAtStart();
            else if (TurnBlocked)
                Go(0, ReleaseTime);
            else
                ReachedEnd();
            return;
        }
        if (!Dragging || Direction == TurnDirection.Unknown)
            return;
        var before = actual;
        var goal = TurnBlocked ? Math.Clamp(desired * BlockedGive, -BlockedLimit, BlockedLimit) : Math.Clamp(desired, -PulledBeyond, PulledBeyond);
        // Smooth the movement independently of the frame rate.
        actual = Math.Clamp(actual + (goal - actual) * (1 - MathF.Pow(0.6f, seconds * 60)), -1, 1);
        if (seconds > 0)
            speed = float.Lerp(speed, (actual - before) * PageWidth / seconds, 1 - MathF.Pow(0.5f, seconds * 60));
        if (goal * Sign < 0)
        {
            BackAtStart();
            // The player may go on in the other direction.
            Dragging = true;
            return;
        }
        if (actual * Sign == 1)
        {
            ReachedEnd();
            return;
        }
        MovePages();
    }

    protected override void OnPauseChanged(bool paused)
    {
        if (paused)
            Settle();
    }

    /// <summary>Ends a turn at once, with the result that it would have had.</summary>
    public void Settle()
    {
        if (Direction == TurnDirection.Unknown)
            return;
        if (AutoMoving && to != 0 && !TurnBlocked)
            ReachedEnd();
        else
            BackAtStart();
    }

    private int Sign => Direction == TurnDirection.Left ? 1 : -1;

    /// <summary>Whether a popup has to be answered first.</summary>
    private static bool Covered => Layers.AwaitAnswer;

    private void Start(TurnDirection direction)
    {
        Direction = direction;
        OnSwipeStarted?.Invoke(this);
    }

    private void Go(float goal, float seconds)
    {
        from = actual;
        to = goal;
        time = 0;
        duration = seconds;
        AutoMoving = true;
    }

    private void MovePages()
    {
        if (currentObject is null)
            return;
        var position = defaultObjectPosition + new Vector2(actual * PageWidth, 0);
        currentObject.AnchoredPosition = position;
        if (newObject is null)
            return;
        newObject.AnchoredPosition = position with { X = position.X + newObjectOffset };
        var way = Math.Abs(actual);
        Show(newObject, way / Fading);
        Show(currentObject, (1 - way) / (1 - Fading));
    }

    private static void Show(RectTransform? page, float alpha)
    {
        if (page?.Node.Get<CanvasGroup>() is { } group)
            group.Alpha = Math.Clamp(alpha, Faintest, 1);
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
