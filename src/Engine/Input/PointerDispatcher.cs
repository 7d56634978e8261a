using System.Numerics;
using SkiaSharp;

namespace Gridwise.Engine;

/// <summary>Finds the object under each pointer, and sends pointer events to it or to the nearest parent that handles them.</summary>
public sealed class PointerDispatcher
{
    /// <summary>If the screen changes under a mouse that doesn't move, the hovered object is updated only once in so many frames.</summary>
    private const int HoverPause = 4;

    private readonly World world;
    private readonly List<PointerEvent> events = [];
    private readonly Dictionary<int, List<Node>> entered = [];
    private long changesSeen;
    private Node? lastClicked;
    private double lastClick;

    internal PointerDispatcher(World world) => this.world = world;

    /// <summary>How far a pressed pointer has to move before a drag begins, in canvas units.</summary>
    public float DragThreshold { get; set; } = 16;

    /// <summary>The topmost object at this point that takes hits, or null.</summary>
    public Node? Hit(Vector2 point) => Search(world.Root, point, null);

    /// <summary>All objects at this point that take hits, topmost first.</summary>
    public List<Node> HitAll(Vector2 point)
    {
        var found = new List<Node>();
        Search(world.Root, point, found);
        return found;
    }

    /// <summary>The nearest object with an active handler of this type, from this one upwards; null if there is none.</summary>
    public static Node? FindHandler<T>(Node? from, PointerButton button = PointerButton.Left)
        where T : class
    {
        for (var node = from; node is not null; node = node.Parent)
        for (var i = 0; i < node.Components.Count; i++)
            if (Listens<T>(node.Components[i], button))
                return node;
        return null;
    }

    /// <summary>Whether the object can be pressed in its middle: it is visible, and nothing covers it.</summary>
    public bool IsReachable(Node node) => node.ActiveInTree && node.Centre is var middle && world.Shows(middle) && Reaches(node, middle);

    /// <summary>Whether a press at this point would hit the object or something below it.</summary>
    public bool Reaches(Node node, Vector2 point) => IsWithin(Hit(point), node);

    /// <summary>Called for each key, as the next click on the same button may then be meant for another place.</summary>
    internal void EndDoubleClick() => lastClicked = null;

    internal void Move(Pointer pointer, Vector2 movement)
    {
        var under = Hover(pointer);
        for (var i = 0; i < events.Count; i++)
        {
            var happening = events[i];
            if (happening.Id != pointer.Id || !happening.Down)
                continue;
            Update(happening, pointer, movement, under);
            Drag(happening);
        }
    }

    internal void Press(Pointer pointer, PointerButton button)
    {
        var under = Hover(pointer);
        var happening = EventFor(pointer.Id, button);
        if (happening.Down)
            End(happening, false);
        Update(happening, pointer, default, under);
        happening.PressPosition = pointer.Position;
        happening.ClickCount = pointer.ClickCount;
        happening.DragThreshold = DragThreshold;
        happening.Down = happening.CanClick = true;
        happening.Dragging = happening.Lost = false;
        if (button == PointerButton.Left)
            world.Focus.TakePress(under);
        happening.ClickTarget = FindHandler<IPointerClick>(under, button);
        // A press elsewhere ends a double click, even if that finger is still down when the next one arrives.
        if (happening.ClickTarget != lastClicked)
            lastClicked = null;
        // The mouse's click count includes slow double clicks. That of a finger doesn't, as a board needs each slow tap, but a control doesn't.
        var isSoon = pointer.ClickCount > 1 || pointer.IsFinger && world.Clock.RealNow - lastClick < InputState.SlowDoubleClick;
        happening.IsRepeated = isSoon && lastClicked is not null;
        happening.Pressed = Deliver<IPointerDown>(under, happening, static (handler, pointer) => handler.OnPointerDown(pointer)) ?? happening.ClickTarget;
        if (!happening.Down)
        {
            // The handler itself has cancelled the press.
            CancelPress(happening);
            return;
        }
        happening.Dragged = FindHandler<IDrag>(under, button);
        Deliver<IPotentialDrag>(happening.Dragged, happening, static (handler, pointer) => handler.OnPotentialDrag(pointer));
    }

    internal void Release(Pointer pointer, PointerButton button)
    {
        var happening = EventFor(pointer.Id, button);
        if (happening.Down)
        {
            Update(happening, pointer, default, Hit(pointer.Position));
            End(happening, true);
        }
        if (pointer.IsFinger)
            Leave(pointer.Id);
    }

    internal void Cancel(Pointer pointer)
    {
        for (var i = 0; i < events.Count; i++)
        {
            if (events[i].Id != pointer.Id || !events[i].Down)
                continue;
            events[i].Lost = !pointer.Inside;
            End(events[i], false);
        }
        Leave(pointer.Id);
    }

    internal void Scroll(Pointer pointer, Vector2 steps)
    {
        var happening = new PointerEvent
        {
            Id = pointer.Id,
            Position = pointer.Position,
            Scroll = steps,
            Under = Hit(pointer.Position),
        };
        Deliver<IScroll>(happening.Under, happening, static (handler, pointer) => handler.OnScroll(pointer));
    }

    /// <summary>Updates the hovered object under a mouse that doesn't move, if the screen has changed.</summary>
    internal void FollowHover()
    {
        if (world.Changes == changesSeen || world.Clock.Frame % HoverPause != 0)
            return;
        changesSeen = world.Changes;
        if (world.Input.Mouse.Inside && !world.Input.IsClosed)
            Hover(world.Input.Mouse);
    }

    private static bool Listens<T>(Component component, PointerButton button) =>
        component is T && component.Running && (button == PointerButton.Left || component is IAnyButton);

    private static void Update(PointerEvent happening, Pointer pointer, Vector2 movement, Node? under)
    {
        happening.Position = pointer.Position;
        happening.Delta = movement;
        happening.Under = under;
    }

    private void Drag(PointerEvent happening)
    {
        if (!happening.Dragging)
        {
            if (happening.Dragged is null || Vector2.Distance(happening.Position, happening.PressPosition) < happening.DragThreshold)
                return;
            happening.Dragging = true;
            BeginDrag(happening);
        }
        if (happening.Dragged is not { } dragged)
            return;
        if (dragged != happening.Pressed)
            CancelPress(happening);
        DeliverTo<IDrag>(dragged, happening, static (handler, pointer) => handler.OnDrag(pointer));
        if (happening.Dragged != dragged)
            BeginDrag(happening);
    }

    /// <summary>Begins the drag, and again on each further object if the handler passes it on or redirects it.</summary>
    private void BeginDrag(PointerEvent happening)
    {
        for (var hands = 0; happening.Dragged is { } dragged && hands < 16; hands++)
        {
            DeliverTo<IBeginDrag>(dragged, happening, static (handler, pointer) => handler.OnBeginDrag(pointer));
            if (happening.Passed)
                happening.Dragged = FindHandler<IDrag>(dragged.Parent, happening.Button);
            else if (happening.Dragged == dragged)
                return;
        }
    }

    /// <summary>Ends a press. Unless the player has let go, nothing is clicked or dropped.</summary>
    private void End(PointerEvent happening, bool letGo)
    {
        happening.Down = false;
        var click = letGo && happening.CanClick;
        var target = happening.ClickTarget;
        CancelPress(happening);
        if (click && target is not null && FindHandler<IPointerClick>(happening.Under, happening.Button) == target)
        {
            (lastClicked, lastClick) = (target, world.Clock.RealNow);
            Deliver<IPointerClick>(target, happening, static (handler, pointer) => handler.OnPointerClick(pointer));
        }
        if (happening is { Dragging: true, Dragged: { } dragged })
        {
            var place = letGo ? FindHandler<IDrop>(happening.Under, happening.Button) : null;
            if (!IsWithin(place, dragged))
                Deliver<IDrop>(place, happening, static (handler, pointer) => handler.OnDrop(pointer));
            DeliverTo<IEndDrag>(dragged, happening, static (handler, pointer) => handler.OnEndDrag(pointer));
        }
        happening.Dragging = false;
        happening.Dragged = null;
    }

    /// <summary>Tells the pressed object that the press is over, and rules out a click.</summary>
    private void CancelPress(PointerEvent happening)
    {
        happening.CanClick = false;
        happening.ClickTarget = null;
        if (happening.Pressed is not { } pressed)
            return;
        DeliverTo<IPointerUp>(pressed, happening, static (handler, pointer) => handler.OnPointerUp(pointer));
        happening.Pressed = null;
    }

    /// <summary>Sends enter and exit events for this pointer, and returns the topmost object under it.</summary>
    private Node? Hover(Pointer pointer)
    {
        var under = Hit(pointer.Position);
        if (!entered.TryGetValue(pointer.Id, out var inside))
            entered[pointer.Id] = inside = [];
        var happening = EventFor(pointer.Id, PointerButton.Left);
        if (!happening.Down)
            Update(happening, pointer, default, under);
        for (var i = inside.Count - 1; i >= 0; i--)
        {
            // An exit handler may have blocked the input, which has cleared the list.
            if (i >= inside.Count)
                continue;
            var left = inside[i];
            if (IsWithin(under, left))
                continue;
            inside.RemoveAt(i);
            happening.Position = pointer.Position;
            happening.Under = under;
            DeliverTo<IPointerExit>(left, happening, static (handler, pointer) => handler.OnPointerExit(pointer));
        }
        for (var node = under; node is not null; node = node.Parent)
        {
            if (inside.Contains(node) || node.Get<IPointerEnter>() is null && node.Get<IPointerExit>() is null)
                continue;
            inside.Add(node);
            DeliverTo<IPointerEnter>(node, happening, static (handler, pointer) => handler.OnPointerEnter(pointer));
        }
        return under;
    }

    private void Leave(int id)
    {
        if (!entered.TryGetValue(id, out var inside))
            return;
        var happening = EventFor(id, PointerButton.Left);
        happening.Under = null;
        while (inside.Count > 0)
        {
            var left = inside[^1];
            inside.RemoveAt(inside.Count - 1);
            DeliverTo<IPointerExit>(left, happening, static (handler, pointer) => handler.OnPointerExit(pointer));
        }
    }

    private static bool IsWithin(Node? node, Node area)
    {
        for (; node is not null; node = node.Parent)
            if (node == area)
                return true;
        return false;
    }

    private PointerEvent EventFor(int id, PointerButton button)
    {
        foreach (var known in events)
            if (known.Id == id && known.Button == button)
                return known;
        var made = new PointerEvent { Id = id, Button = button };
        events.Add(made);
        return made;
    }

    /// <summary>Sends an event to the nearest handler, and upwards for as long as it is passed on. Returns the object that handled it.</summary>
    private Node? Deliver<T>(Node? from, PointerEvent happening, Action<T, PointerEvent> tell)
        where T : class
    {
        for (var node = FindHandler<T>(from, happening.Button); node is not null; node = FindHandler<T>(node.Parent, happening.Button))
        {
            DeliverTo(node, happening, tell);
            if (!happening.Passed)
                return node;
        }
        return null;
    }

    private void DeliverTo<T>(Node? node, PointerEvent happening, Action<T, PointerEvent> tell)
        where T : class
    {
        happening.Passed = false;
        if (node is null)
            return;
        for (var i = 0; i < node.Components.Count; i++)
        {
            var component = node.Components[i];
            if (!Listens<T>(component, happening.Button))
                continue;
            try
            {
                tell((component as T)!, happening);
            }
            catch (Exception exception)
            {
                world.Log.Error($"{component}, {typeof(T).Name[1..]}", exception);
            }
            if (happening.Passed)
                return;
        }
    }

    /// <summary>Searches the tree from the front to the back. The point is relative to the parent's pivot.
    /// With a list it collects all hits, without one it stops at the first.</summary>
    private static Node? Search(Node node, Vector2 point, List<Node>? found)
    {
        var rect = node.Rect;
        if (!node.Active || node.Destroyed || rect.Scale.X == 0 || rect.Scale.Y == 0)
            return null;
        for (var i = 0; i < node.Components.Count; i++)
            if (node.Components[i] is Canvas { Enabled: false } or CanvasGroup { Enabled: true, BlocksHits: false })
                return null;
        point -= rect.LocalPosition;
        if (rect.Rotation != 0)
            point = Vector2.Transform(point, Matrix3x2.CreateRotation(-rect.Rotation * MathF.PI / 180));
        point /= rect.Scale;
        var min = rect.LocalMin;
        var max = rect.LocalMax;
        var inside = point.X >= min.X && point.X < max.X && point.Y >= min.Y && point.Y < max.Y;
        if (inside || node.Get<Mask>() is not { Enabled: true })
        {
            for (var i = node.Children.Count - 1; i >= 0; i--)
                if (Search(node.Children[i], point, found) is { } hit && found is null)
                    return hit;
        }
        if (!inside)
            return null;
        for (var i = 0; i < node.Components.Count; i++)
        {
            if (node.Components[i] is not Graphic { Enabled: true, TakesHits: true } graphic)
                continue;
            if (!graphic.IsHit(new Vector2(point.X - min.X, max.Y - point.Y), new SKSize(max.X - min.X, max.Y - min.Y)))
                continue;
            found?.Add(node);
            return node;
        }
        return null;
    }
}
