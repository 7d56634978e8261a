using System.Numerics;

namespace Gridwise.Engine;

/// <summary>Shows a part of a larger content. The player scrolls it by dragging, flinging or with the wheel, or only code does.</summary>
public class ScrollView : Component, IPotentialDrag, IBeginDrag, IDrag, IEndDrag, IScroll
{
    /// <summary>Roughly the seconds that the content takes to spring back after it was pulled beyond its end.</summary>
    private const float SpringTime = 0.1f;

    /// <summary>The maximum seconds between two steps of one swipe on a touchpad.</summary>
    private const float SwipePause = 0.1f;

    /// <summary>In canvas units per second. Nobody can aim at something in content that glides faster.</summary>
    private const float Fast = 200;

    private Vector2 pressedAt;
    private Vector2 contentAtPress;
    private Vector2 contentBefore;
    private Vector2 springSpeed;
    private Vector2 wheelLeft;
    private Vector2 swiped;
    private double swipedAt = double.NegativeInfinity;
    private Vector2? goal;
    private Node? viewport;
    private float goalTime;
    private int draggedBy;
    private bool dragging;

    /// <summary>The object that is scrolled. It is a descendant of the view's object.</summary>
    public Node? Content { get; set; }

    /// <summary>The object through which the content is seen. By default, the view's own.</summary>
    public Node Viewport
    {
        get => viewport ?? Node;
        set => viewport = value;
    }

    public bool Horizontal { get; set; }

    public bool Vertical { get; set; } = true;

    /// <summary>Whether the player can scroll. If not, drags and wheel go to the scroll view around this one.</summary>
    public bool ByHand { get; set; } = true;

    /// <summary>Whether the content is a text to read. The arrow and page keys then scroll it, unless something covers the view.</summary>
    public bool IsText { get; set; }

    /// <summary>Whether the content keeps moving after it was released.</summary>
    public bool Inertia { get; set; } = true;

    /// <summary>The fraction of its speed that moving content keeps after one second.</summary>
    public float Glide { get; set; } = 0.135f;

    /// <summary>Canvas units per step of the wheel. With 0, the wheel goes to the scroll view around this one.</summary>
    public float WheelStep { get; set; } = 160;

    /// <summary>Gets the position where released content would stop, and returns the one where it should stop.</summary>
    public Func<Vector2, Vector2>? Snap { get; set; }

    /// <summary>How far the content can be moved beyond its ends and stays there.</summary>
    protected virtual float Margin => 0;

    /// <summary>How far the content follows when it is pulled this far beyond its end.</summary>
    protected virtual float Stretch(float over, float size) =>
        over == 0 || size <= 0 ? 0 : (1 - 1 / (MathF.Abs(over) * 0.55f / size + 1)) * size * MathF.Sign(over);

    /// <summary>In canvas units per second.</summary>
    public Vector2 Velocity { get; set; }

    public bool Dragging => dragging;

    /// <summary>Whether the content is moving to a certain position by itself.</summary>
    public bool HasGoal => goal is not null;

    /// <summary>Whether the content is neither dragged nor moving.</summary>
    public bool AtRest => !dragging && goal is null && wheelLeft == default && Velocity == default;

    /// <summary>The content's anchored position. Setting it doesn't stop a movement.</summary>
    public Vector2 Position
    {
        get => Content?.Rect.AnchoredPosition ?? default;
        set
        {
            if (Content is not { } content || content.Rect.AnchoredPosition == value)
                return;
            content.Rect.AnchoredPosition = value;
        }
    }

    /// <summary>0 at the left and the bottom end, 1 at the right and the top end.</summary>
    public Vector2 NormalisedPosition
    {
        get => new(NormalisedX, NormalisedY);
        set
        {
            NormalisedX = value.X;
            NormalisedY = value.Y;
        }
    }

    public float NormalisedX
    {
        get => GetNormalised(0);
        set => SetNormalised(0, value);
    }

    public float NormalisedY
    {
        get => GetNormalised(1);
        set => SetNormalised(1, value);
    }

    /// <summary>Raised in each frame in which the content has moved, with the normalised position.</summary>
    public event Action<Vector2>? Moved;

    /// <summary>Stops the content where it is.</summary>
    public void StopMovement()
    {
        Velocity = springSpeed = wheelLeft = default;
        goal = null;
    }

    /// <summary>Scrolls to this position, or as close as the content's ends allow.</summary>
    public void ScrollTo(Vector2 position, float seconds = 0.3f)
    {
        StopMovement();
        position += Overshoot(position - Position);
        if (seconds <= 0)
            Position = position;
        else
            (goal, goalTime) = (position, seconds);
    }

    /// <summary>Scrolls the text by some lines, by a page or to an end. False if all of it is already visible.</summary>
    internal bool ReadOn(Key key)
    {
        if (Content is null || Fits())
            return false;
        const float seen = 0.85f;
        var way = key switch
        {
            Key.Up or Key.Down => WheelStep,
            Key.PageUp or Key.PageDown => Viewport.Rect.Height * seen,
            _ => Content.Rect.Height,
        };
        ScrollTo((goal ?? Position) + new Vector2(0, key is Key.Down or Key.PageDown or Key.End ? way : -way));
        return true;
    }

    /// <summary>Scrolls just far enough to make an object of the content completely visible.</summary>
    public void Reveal(Node node, float margin = 32, float seconds = 0.3f)
    {
        var move = WayTo(node, margin);
        if (move != default)
            ScrollTo(Position + move, seconds);
    }

    /// <summary>The distance by which the content must move to make an object in it completely visible, limited by the content's ends.</summary>
    public Vector2 WayTo(Node node, float margin)
    {
        var (min, max) = BoundsOf(node);
        var (viewMin, viewMax) = (Viewport.Rect.LocalMin, Viewport.Rect.LocalMax);
        var move = Vector2.Zero;
        for (var axis = 0; axis < 2; axis++)
        {
            if (!Scrolls(axis))
                continue;
            if (max[axis] + margin > viewMax[axis])
                move[axis] = viewMax[axis] - max[axis] - margin;
            if (min[axis] + move[axis] - margin < viewMin[axis])
                move[axis] = viewMin[axis] - min[axis] + margin;
        }
        return move + Overshoot(move);
    }

    protected internal override void OnCreated()
    {
        if (Viewport.Get<Mask>() is null)
            Viewport.Add<Mask>();
        if (Node.Get<Graphic>() is null)
            Node.Add<HitArea>();
        contentBefore = Position;
    }

    protected internal override void OnDisabled()
    {
        dragging = false;
        StopMovement();
    }

    public virtual void OnPotentialDrag(PointerEvent pointer)
    {
        // A scroll view around this one stops, too.
        pointer.Passed = true;
        if (!ByHand)
            return;
        // A press that stops gliding content isn't meant for what is below it.
        pointer.CanClick &= (Velocity + springSpeed).Length() < Fast;
        StopMovement();
    }

    public virtual void OnBeginDrag(PointerEvent pointer)
    {
        // Ignore a second finger while the first one drags.
        if (dragging)
            return;
        var way = pointer.Position - pointer.PressPosition;
        var along = MathF.Abs(way.X) > MathF.Abs(way.Y) ? 0 : 1;
        if (!ByHand || Content is null || !(Scrolls(along) || Horizontal && Vertical) || Fits())
        {
            pointer.Passed = true;
            return;
        }
        dragging = true;
        draggedBy = pointer.Id;
        // Start from the point where the drag passed its threshold, or from the last step if another view has handed the drag over.
        var sure = way.LengthSquared() > 0 ? pointer.PressPosition + Vector2.Normalize(way) * Math.Min(pointer.DragThreshold, way.Length()) : pointer.Position;
        if (Vector2.DistanceSquared(sure, pointer.Position) > pointer.Delta.LengthSquared())
            sure = pointer.Position - pointer.Delta;
        pressedAt = Viewport.Rect.FromCanvas(sure);
        contentAtPress = Position;
    }

    public virtual void OnDrag(PointerEvent pointer)
    {
        if (!dragging || pointer.Id != draggedBy || Content is null)
            return;
        var position = contentAtPress;
        var way = Viewport.Rect.FromCanvas(pointer.Position) - pressedAt;
        if (Horizontal)
            position.X += way.X;
        if (Vertical)
            position.Y += way.Y;
        // The further the content is pulled beyond its end, the less it follows.
        var over = Overshoot(position - Position);
        Position = position + over - new Vector2(Stretch(over.X, Viewport.Rect.Size.X), Stretch(over.Y, Viewport.Rect.Size.Y));
    }

    public virtual void OnEndDrag(PointerEvent pointer)
    {
        if (!dragging || pointer.Id != draggedBy)
            return;
        dragging = false;
        if (Snap is null)
            return;
        var rest = Position + (Inertia ? Velocity / -MathF.Log(Glide) : default);
        ScrollTo(Snap(rest));
    }

    public virtual void OnScroll(PointerEvent pointer)
    {
        var steps = pointer.Scroll;
        if (Horizontal && steps.X == 0 && (World.Input.IsHeld(Key.Shift) || !Vertical && !StandsInPage()))
            steps = new Vector2(-steps.Y, 0);
        var way = new Vector2(Horizontal ? -steps.X : 0, Vertical ? -steps.Y : 0) * WheelStep;
        if (ByHand && Snap is not null && IsSwipe(steps))
        {
            // Like a fling, a swipe turns one page at most, although it sends many steps, even after the fingers have left the touchpad.
            var before = swiped;
            swiped = Vector2.Clamp(before + way, new Vector2(-WheelStep), new Vector2(WheelStep));
            way = swiped - before;
            if (way == default)
                return;
        }
        var stays = (way + Overshoot(wheelLeft + way) + wheelLeft).LengthSquared() < 1;
        if (!ByHand || Content is null || way == default || stays && wheelLeft == default)
        {
            pointer.Passed = true;
            return;
        }
        Velocity = default;
        goal = null;
        wheelLeft += way;
        wheelLeft += Overshoot(wheelLeft);
    }

    /// <summary>Whether steps come from a touchpad, which sends fractions of a wheel's steps.</summary>
    private bool IsSwipe(Vector2 steps)
    {
        var goesOn = Clock.UnscaledNow - swipedAt < SwipePause;
        if (!goesOn && steps == new Vector2(MathF.Round(steps.X), MathF.Round(steps.Y)))
            return false;
        if (!goesOn)
            swiped = default;
        swipedAt = Clock.UnscaledNow;
        return true;
    }

    protected internal override void OnFrame()
    {
        if (Content is null)
            return;
        var seconds = Clock.UnscaledFrameTime;
        if (seconds > 0)
        {
            if (dragging)
                Velocity = Inertia ? Vector2.Lerp(Velocity, (Position - contentBefore) / seconds, Math.Min(1, seconds * 10)) : default;
            else if (goal is { } wanted)
                Approach(wanted, seconds);
            else if (wheelLeft != default)
                Wheel(seconds);
            else
                Coast(seconds);
        }
        if (Position == contentBefore)
            return;
        contentBefore = Position;
        Moved?.Invoke(NormalisedPosition);
    }

    private void Approach(Vector2 wanted, float seconds)
    {
        Position = SmoothDamp.Step(Position, wanted, ref springSpeed, goalTime / 3, seconds);
        if (Vector2.DistanceSquared(Position, wanted) > 0.25f)
            return;
        Position = wanted;
        StopMovement();
    }

    private void Wheel(float seconds)
    {
        var way = wheelLeft * (1 - MathF.Exp(-18 * seconds));
        if (wheelLeft.LengthSquared() < 1)
            way = wheelLeft;
        Position += way;
        wheelLeft -= way;
    }

    private void Coast(float seconds)
    {
        var over = Overshoot(default);
        if (Velocity == default && over == default)
            return;
        var position = Position;
        var velocity = Velocity;
        for (var axis = 0; axis < 2; axis++)
        {
            if (!Scrolls(axis))
                continue;
            if (over[axis] != 0)
            {
                var speed = velocity[axis];
                position[axis] = SmoothDamp.Step(position[axis], position[axis] + over[axis], ref speed, SpringTime, seconds);
                if (MathF.Abs(speed) < 1 && MathF.Abs(over[axis]) < 0.5f)
                {
                    position[axis] = Position[axis] + over[axis];
                    speed = 0;
                }
                velocity[axis] = speed;
            }
            else if (Inertia)
            {
                velocity[axis] *= MathF.Pow(Glide, seconds);
                if (MathF.Abs(velocity[axis]) < 1)
                    velocity[axis] = 0;
                position[axis] += velocity[axis] * seconds;
            }
            else
                velocity[axis] = 0;
        }
        Velocity = velocity;
        Position = position;
    }

    /// <summary>Whether this view is inside another one that the wheel can scroll vertically.</summary>
    private bool StandsInPage()
    {
        for (var view = Node.Parent?.GetAbove<ScrollView>(); view is not null; view = view.Node.Parent?.GetAbove<ScrollView>())
            if (view is { Vertical: true, ByHand: true, Content: not null } && !view.Fits())
                return true;
        return false;
    }

    /// <summary>Whether the whole content is visible, so that there is nothing to scroll.</summary>
    private bool Fits()
    {
        var (min, max) = BoundsOf(Content!);
        var spare = Viewport.Rect.Size - (max - min);
        return (!Horizontal || spare.X > -0.5f) && (!Vertical || spare.Y > -0.5f) && Overshoot(default) == default;
    }

    private bool Scrolls(int axis) => axis == 0 ? Horizontal : Vertical;

    /// <summary>How far the content, after this move, would have to move back to fill the view.</summary>
    private Vector2 Overshoot(Vector2 move)
    {
        var (min, max) = ContentBounds();
        var (viewMin, viewMax) = (Viewport.Rect.LocalMin, Viewport.Rect.LocalMax);
        var back = Vector2.Zero;
        for (var axis = 0; axis < 2; axis++)
        {
            if (!Scrolls(axis))
                continue;
            var low = viewMin[axis] - min[axis] - move[axis];
            var high = viewMax[axis] - max[axis] - move[axis];
            if (low < -0.01f)
                back[axis] = low;
            else if (high > 0.01f)
                back[axis] = high;
        }
        return back;
    }

    private float GetNormalised(int axis)
    {
        if (Content is null)
            return 0;
        var (min, max) = ContentBounds();
        var room = max[axis] - min[axis] - Viewport.Rect.Size[axis];
        if (room <= 0.01f)
            return axis == 0 ? 0 : 1;
        return (Viewport.Rect.LocalMin[axis] - min[axis]) / room;
    }

    private void SetNormalised(int axis, float value)
    {
        if (Content is null)
            return;
        var (min, max) = ContentBounds();
        var room = max[axis] - min[axis] - Viewport.Rect.Size[axis];
        var position = Position;
        position[axis] += Viewport.Rect.LocalMin[axis] - value * Math.Max(0, room) - min[axis];
        Position = position;
    }

    /// <summary>The bounds of the content with its margin, relative to the viewport's pivot.
    /// Content smaller than the view counts as large as the view, and stays at its pivot's side.</summary>
    private (Vector2 Min, Vector2 Max) ContentBounds()
    {
        var (min, max) = BoundsOf(Content!);
        (min, max) = (min - new Vector2(Margin), max + new Vector2(Margin));
        var spare = Vector2.Max(Viewport.Rect.Size - (max - min), default);
        var pivot = Content!.Rect.Pivot;
        return (min - spare * pivot, max + spare * (Vector2.One - pivot));
    }

    private (Vector2 Min, Vector2 Max) BoundsOf(Node node)
    {
        var matrix = Matrix3x2.Identity;
        for (var at = node; at is not null && at != Viewport; at = at.Parent)
            matrix *= at.Rect.ToParent;
        var a = Vector2.Transform(node.Rect.LocalMin, matrix);
        var b = Vector2.Transform(node.Rect.LocalMax, matrix);
        return (Vector2.Min(a, b), Vector2.Max(a, b));
    }
}
