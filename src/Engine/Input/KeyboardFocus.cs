using System.Numerics;

namespace Gridwise.Engine;

/// <summary>Tracks which control has the keyboard focus. Tab moves it, and so do the arrow keys within an <see cref="ArrowList"/>.
/// A click elsewhere removes it; only text fields get the focus by a click.</summary>
public sealed class KeyboardFocus
{
    /// <summary>The largest gap between two controls of a list, in canvas units.</summary>
    private const float Ahead = 60;

    private readonly World world;
    private readonly List<Node> left = [];
    private Node? current;

    /// <summary>The suggested answer of an open question, for a player who uses the mouse. The first arrow key starts there.</summary>
    private Node? offered;
    private FocusRing? ring;
    private bool byKey;

    /// <summary>The value of <see cref="World.Changes"/> when the focus ring was last placed.</summary>
    private long ringed;

    internal KeyboardFocus(World world) => this.world = world;

    /// <summary>The object with the keyboard focus, or null.</summary>
    public Node? Current
    {
        get => current is { Destroyed: false, ActiveInTree: true } ? current : null;
        set => Set(value, false);
    }

    /// <summary>Whether the focus is on a field for text.</summary>
    internal bool TakesText => Current?.Get<ITextTyped>() is not null;

    /// <summary>Whether the focus ring is shown: only if the focus was moved by key.</summary>
    public bool Visible { get; private set; }

    /// <summary>Whether a popup or panel covers the focused control.</summary>
    private bool IsCovered => Current?.Get<Selectable>() is { CanFocus: false };

    /// <summary>Focuses a control and shows the focus ring, as if it had been reached by key.</summary>
    public void Show(Node node) => Set(node, true);

    /// <summary>Moves the focus to a control, if the player uses the keyboard.</summary>
    /// <param name="asks">Whether the control is the answer to a question. Arrow keys then start there for a player who uses the mouse, too.</param>
    public void LeadTo(Node control, bool asks = false)
    {
        offered = asks ? control : null;
        if (!byKey)
            return;
        RememberCovered();
        Set(control, true);
    }

    /// <summary>Moves the focus to the next control that can have it, in the order of the tree.</summary>
    public void MoveOn(bool backwards = false)
    {
        var all = FindStops();
        var stops = all.FindAll(stop => ArrowList.Around(stop.Node) is not { } list || list.StopAmong(all) == stop);
        if (stops.Count == 0)
            return;
        RememberCovered();
        var at = stops.FindIndex(stop => stop.Node == Current);
        if (at < 0)
            at = backwards ? 0 : -1;
        GoTo(stops[(at + (backwards ? -1 : 1) + stops.Count) % stops.Count].Node);
    }

    /// <summary>Handles the arrow keys within a list of controls; false if the focus isn't in one.</summary>
    private bool MoveWithin(Key key)
    {
        var way = key switch
        {
            Key.Left => new Vector2(-1, 0),
            Key.Right => new(1, 0),
            Key.Up => new(0, 1),
            Key.Down => new(0, -1),
            _ => default,
        };
        if (way == default || From() is not { } from || ArrowList.Around(from) is not { } list)
            return false;
        GoTo(list.FindBeside(from, way, FindStops()) ?? from);
        return true;

        Node? From() =>
            Visible && !IsCovered ? Current
            : offered?.Get<Selectable>() is { CanFocus: true } ? offered
            : null;
    }

    /// <summary>Scrolls the text on screen by key; false if there is none, or the key doesn't scroll.</summary>
    private bool ReadOn(Key key) =>
        key is Key.Up or Key.Down or Key.PageUp or Key.PageDown or Key.Home or Key.End
        && world.Root.GetAllBelow<ScrollView>(inactiveToo: false).FindLast(view => view.IsText && world.Pointers.IsReachable(view.Viewport)) is { } text
        && text.ReadOn(key);

    private void GoTo(Node next)
    {
        Set(next, true);
        // Scroll the lists around the control so that it is visible, and the one after it, too.
        for (var list = next.Parent?.GetAbove<ScrollView>(); list is not null; list = list.Node.Parent?.GetAbove<ScrollView>())
        {
            if (list is not { ByHand: true, Snap: null })
                continue;
            var (room, size) = list.Vertical ? (list.Rect.Height, next.Rect.Height) : (list.Rect.Width, next.Rect.Width);
            list.Reveal(next, Math.Clamp((room - size) / 2, 0, size + Ahead));
        }
    }

    private List<Selectable> FindStops()
    {
        var stops = new List<Selectable>();
        CollectStops(world.Root, stops);
        return stops;
    }

    private static void CollectStops(Node node, List<Selectable> stops)
    {
        if (!node.Active)
            return;
        foreach (var component in node.Components)
            if (component is Selectable { CanFocus: true } stop)
                stops.Add(stop);
        for (var i = 0; i < node.Children.Count; i++)
            CollectStops(node.Children[node.FirstOnTop ? ^(i + 1) : i], stops);
    }

    internal void TakePress(Node? under)
    {
        left.Clear();
        byKey = false;
        Set(PointerDispatcher.FindHandler<ITextTyped>(under), false);
    }

    /// <summary>Call this when a screen has closed that will show something else the next time, so that its focused control doesn't get the focus back then.</summary>
    public void Forget(Node screen)
    {
        left.RemoveAll(IsOnScreen);
        if (current is null || !IsOnScreen(current))
            return;
        var wasVisible = Visible;
        Set(null, false);
        // What was focused before the screen has opened still gets the focus back.
        Visible = wasVisible;

        bool IsOnScreen(Node? node)
        {
            while (node is not null && node != screen)
                node = node.Parent;
            return node is not null;
        }
    }

    /// <summary>Remembers the focused control when a popup or another screen covers it, so that it gets the focus back later.</summary>
    private void RememberCovered()
    {
        if (Visible && current is { Destroyed: false } && (Current is null || IsCovered))
            left.Add(current);
    }

    /// <summary>Returns the focus to the last covered control that can be reached again, after a popup or screen has closed.</summary>
    private void ComeBack()
    {
        left.RemoveAll(static node => node.Destroyed);
        var back = left.FindLastIndex(static node => node.Get<Selectable>() is { CanFocus: true });
        if (back < 0)
            return;
        Set(left[back], true);
        left.RemoveRange(back, left.Count - back);
    }

    /// <summary>Passes a key to the focused control and then to its parents; true if one of them has handled it.</summary>
    internal bool TakeKey(KeyEvent key)
    {
        byKey = true;
        for (var node = PointerDispatcher.FindHandler<IKeyDown>(Current); node is not null; node = PointerDispatcher.FindHandler<IKeyDown>(node.Parent))
        {
            key.Passed = false;
            Send<IKeyDown>(node, "key", handler => handler.OnKeyDown(key));
            if (!key.Passed)
                return true;
        }
        if (key.Key == Key.Tab)
        {
            MoveOn(key.Shift);
            return true;
        }
        if (MoveWithin(key.Key) || ReadOn(key.Key))
            return true;
        if (FindPressedBy(key.Key) is not { } button)
            return false;
        if (!key.Repeat)
            Send<ISubmit>(button, "submit", static handler => handler.OnSubmit());
        return true;
    }

    /// <summary>The control that Enter or Space presses: the focused one, or for Enter without focus, the screen's default button.</summary>
    private Node? FindPressedBy(Key key)
    {
        if (key is not (Key.Enter or Key.Space))
            return null;
        if (Visible && !IsCovered && Current is { } focused && focused.Get<ISubmit>() is not null)
            return focused;
        return key == Key.Enter ? Offered : null;
    }

    private Node? Offered => world.Root.GetAllBelow<Selectable>(inactiveToo: false).FindLast(static control => control.AnswersEnter && control.CanFocus)?.Node;

    /// <summary>Presses the screen's default button, as Enter does when no control has the focus.</summary>
    public void PressOffered()
    {
        if (Offered is { } button)
            Send<ISubmit>(button, "submit", static handler => handler.OnSubmit());
    }

    internal bool TakeText(string text)
    {
        if (!TakesText)
            return false;
        Send<ITextTyped>(Current, "typed text", handler => handler.OnTextTyped(text));
        return true;
    }

    private void Set(Node? node, bool visible)
    {
        Visible = visible && node is not null;
        ringed = -1;
        if (current == node)
            return;
        var before = current;
        current = node;
        if (node is not null && ArrowList.Around(node) is { } list)
            list.Entrance = node;
        Send<IFocusChanged>(before, "focus", static handler => handler.OnKeyboardFocusChanged(false));
        Send<IFocusChanged>(node, "focus", static handler => handler.OnKeyboardFocusChanged(true));
    }

    /// <summary>Draws the focus ring around the focused control, and follows it when the layout moves it.</summary>
    internal void ShowRing()
    {
        // Checking whether the control is covered would be the slowest part of an idle frame, so skip it if nothing has changed.
        if (world.Sleeps && ringed == world.Changes)
            return;
        ringed = world.Changes;
        if (Visible && Current is null && left.Count > 0)
            ComeBack();
        if (!Visible || IsCovered || Current is not { } focused)
        {
            if (ring is not null)
                ring.Node.Active = false;
            return;
        }
        if (!ring.IsAlive())
            ring = world.Show(new Node("Keyboard focus")).Add<FocusRing>();
        ring.Node.Active = true;
        ring.Node.ToFront();
        ring.Surround(focused);
    }

    private void Send<T>(Node? node, string what, Action<T> tell)
        where T : class
    {
        if (node is null)
            return;
        for (var i = 0; i < node.Components.Count; i++)
            if (node.Components[i] is T handler)
                world.Guard($"{node.Components[i]}, {what}", () => tell(handler));
    }
}
