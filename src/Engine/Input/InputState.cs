using System.Numerics;

namespace Gridwise.Engine;

/// <summary>The state of all input devices. The window or a test queues input events, and each frame processes those since the last one, in order.</summary>
public sealed class InputState
{
    /// <summary>The most seconds between two quick taps. For the mouse, the system counts quick clicks.</summary>
    private const double DoubleTap = 0.3;

    /// <summary>Moves of less than this in canvas units are combined if they come in the same frame. It is much less than the side of a cell.</summary>
    private const float SmallMove = 16;

    /// <summary>Input that is blocked for more seconds than this is logged as an error.</summary>
    private const int LongClosed = 30;

    /// <summary>The most seconds between the clicks of a slow double click.</summary>
    public const double SlowDoubleClick = 0.5;

    private readonly World world;
    private readonly List<InputEvent> waiting = [];
    private readonly List<Pointer> pointers = [];
    private readonly bool[] held = new bool[(int)Key.Super + 1];
    private readonly bool[] pressed = new bool[(int)Key.Super + 1];
    private readonly List<object> closers = [];
    private double closedAt;
    private double lastDeed;
    private double lastMove;
    private (Pointer? By, double Time, Vector2 Place, Node? Target, int Count) lastPress;
    private string typed = "";
    private bool withControl;
    private bool withShift;

    internal InputState(World world)
    {
        this.world = world;
        Mouse = new Pointer(0) { Inside = false };
        pointers.Add(Mouse);
    }

    public Pointer Mouse { get; }

    /// <summary>The mouse, and all fingers that are on the screen or were lifted in this frame.</summary>
    public IReadOnlyList<Pointer> Pointers => pointers;

    /// <summary>The text typed in this frame that no control has handled.</summary>
    public string Typed => IsClosed ? "" : typed;

    /// <summary>Seconds since the last press, wheel step or key. The game may set it, to reset the idle time or to make the player count as idle.</summary>
    public double IdleSeconds
    {
        get => world.Clock.UnscaledNow - lastDeed;
        set => lastDeed = world.Clock.UnscaledNow - value;
    }

    /// <summary>Seconds since the last input of any kind, including pointer movement.</summary>
    public double StillSeconds => Math.Min(IdleSeconds, world.Clock.UnscaledNow - lastMove);

    /// <summary>Whether any object is blocking the input.</summary>
    public bool IsClosed
    {
        get
        {
            if (closers.Count > 0)
                closers.RemoveAll(static closer => closer is Component { Destroyed: true } or Node { Destroyed: true });
            return closers.Count > 0;
        }
    }

    /// <summary>The names of the objects that block the input, for debugging.</summary>
    internal string Closers => string.Join(", ", closers);

    /// <summary>Blocks all input, until the same object has called <see cref="Open"/> as often as this.
    /// If the object is destroyed, that ends its block, too.</summary>
    public void Close(object who)
    {
        if (!IsClosed)
            closedAt = world.Clock.Now;
        closers.Add(who);
        foreach (var pointer in pointers)
            LetGo(pointer);
    }

    public void Open(object who) => closers.Remove(who);

    public bool IsHeld(Key key) => !IsClosed && held[(int)key];

    /// <summary>Whether Control or the command key was down when this frame's keys were pressed.</summary>
    public bool WithControl => !IsClosed && withControl;

    /// <summary>Whether Shift was down when this frame's keys were pressed. Doesn't count if the player needed it for the character itself.</summary>
    public bool WithShift => !IsClosed && withShift;

    /// <summary>True in the frame in which the key was pressed, unless the focused control has handled it.</summary>
    public bool WasPressed(Key key) => !IsClosed && pressed[(int)key];

    /// <summary>The held key that the system has repeated in this frame, unless the focused control has handled it.</summary>
    public Key Repeated { get; private set; }

    /// <summary>Whether F12 was pressed. Works even while input is blocked.</summary>
    internal bool DeveloperKeyPressed { get; private set; }

    /// <summary>Whether there was any key or text in this frame that no control has handled.</summary>
    public bool HasKeys => !IsClosed && (typed.Length > 0 || pressed.AsSpan(0, (int)Key.Shift).Contains(true));

    /// <summary>Whether any button of the mouse or any finger is down.</summary>
    public bool HoldsPointer => pointers.Exists(static pointer => pointer.AnyHeld);

    public Pointer? Find(int id) => pointers.Find(pointer => pointer.Id == id);

    // Called by the window and by tests.

    public void PointerMoved(Vector2 position, int id = 0)
    {
        // A fast mouse reports many moves per frame. Strokes only need enough of them to follow it around corners.
        if (
            waiting is [.., { Kind: InputKind.Move } before, { Kind: InputKind.Move } last]
            && (before.Id, last.Id) == (id, id)
            && Vector2.Distance(before.Position, last.Position) < SmallMove
        )
            waiting.RemoveAt(waiting.Count - 1);
        waiting.Add(new(InputKind.Move, id, Position: position));
    }

    /// <summary>Queues a press. The click count comes from the system; if it is 0, the game counts clicks itself.</summary>
    public void PointerPressed(Vector2 position, PointerButton button = PointerButton.Left, int id = 0, int clickCount = 0) =>
        waiting.Add(new(InputKind.Press, id, button, position, clickCount));

    public void PointerReleased(Vector2 position, PointerButton button = PointerButton.Left, int id = 0) =>
        waiting.Add(new(InputKind.Release, id, button, position));

    /// <summary>Queues the loss of a pointer: the mouse has left the window, or the system has cancelled the touch. No click follows.</summary>
    public void PointerLost(int id = 0) => waiting.Add(new(InputKind.Lose, id));

    /// <summary>Queues wheel steps: y upwards, x to the right.</summary>
    public void Wheel(Vector2 position, Vector2 steps) => waiting.Add(new(InputKind.Wheel, 0, Position: position, Steps: steps));

    /// <summary>Queues a key. <paramref name="usesShift"/> means that the player's keyboard has this character only with Shift.</summary>
    public void KeyPressed(Key key, bool repeat = false, bool usesShift = false) =>
        waiting.Add(new(InputKind.KeyDown, Key: key, Repeat: repeat, UsesShift: usesShift));

    public void KeyReleased(Key key) => waiting.Add(new(InputKind.KeyUp, Key: key));

    public void TextTyped(string text) => waiting.Add(new(InputKind.Text, Text: text));

    /// <summary>Queues the release of all keys and buttons, as a window without focus isn't told when they are released.</summary>
    public void ReleaseAll() => waiting.Add(new(InputKind.ReleaseAll));

    /// <summary>Records whether Control and Shift are down now, as a fast player may release them before the frame ends.
    /// Control together with Alt doesn't count: on Windows, that is AltGr, which many keyboards need for some characters.</summary>
    private void NoteHeld() => (withControl, withShift) = (held[(int)Key.Control] && !held[(int)Key.Alt] || held[(int)Key.Super], held[(int)Key.Shift]);

    /// <summary>Processes the events queued since the last frame.</summary>
    internal void Take()
    {
        if (IsClosed && world.Clock.Now - closedAt > LongClosed)
            world.Log.WarnOnce($"The input has been shut for {LongClosed} s by {Closers}.");
        Array.Clear(pressed);
        Repeated = Key.None;
        NoteHeld();
        DeveloperKeyPressed = false;
        typed = "";
        for (var i = pointers.Count - 1; i >= 0; i--)
        {
            (pointers[i].Delta, pointers[i].WasPressed) = (default, false);
            if (pointers[i] is { IsFinger: true, Inside: false })
                pointers.RemoveAt(i);
        }
        for (var i = 0; i < waiting.Count; i++)
        {
            var happening = waiting[i];
            try
            {
                Live(happening);
            }
            catch (Exception exception)
            {
                world.Log.Error($"input, {happening.Kind}", exception);
            }
        }
        waiting.Clear();
        world.Pointers.FollowHover();
    }

    private void Live(in InputEvent happening)
    {
        if (happening.Kind is not (InputKind.Move or InputKind.Lose or InputKind.ReleaseAll or InputKind.KeyUp))
            IdleSeconds = 0;
        switch (happening.Kind)
        {
            case InputKind.Move or InputKind.Press or InputKind.Release or InputKind.Wheel:
                LivePointer(happening, PointerFor(happening.Id));
                break;
            case InputKind.Lose:
                if (Find(happening.Id) is { } lost)
                    Lose(lost);
                break;
            case InputKind.KeyDown:
                world.Pointers.EndDoubleClick();
                held[(int)happening.Key] = true;
                NoteHeld();
                withShift &= !happening.UsesShift;
                DeveloperKeyPressed |= happening is { Key: Key.F12, Repeat: false };
                var key = new KeyEvent
                {
                    Key = happening.Key,
                    Repeat = happening.Repeat,
                    Shift = withShift,
                    Control = withControl,
                };
                if (world.Developer.TakeKey(key) || IsClosed || world.Focus.TakeKey(key))
                    break;
                if (happening.Repeat)
                    Repeated = happening.Key;
                else
                    pressed[(int)happening.Key] = true;
                break;
            case InputKind.KeyUp:
                held[(int)happening.Key] = false;
                break;
            case InputKind.Text:
                if (!world.Developer.TakeText(happening.Text!) && !IsClosed && !world.Focus.TakeText(happening.Text!))
                    // A Turkish keyboard has two keys for I, and only one enters the letter that the games know.
                    typed += happening.Text!.Replace('ı', 'i').Replace('İ', 'I');
                break;
            case InputKind.ReleaseAll:
                Array.Clear(held);
                for (var i = pointers.Count - 1; i >= 0; i--)
                    Lose(pointers[i]);
                break;
        }
    }

    private void LivePointer(in InputEvent happening, Pointer pointer)
    {
        var arrives = !pointer.Inside;
        var movement = arrives ? default : happening.Position - pointer.Position;
        pointer.Inside = true;
        pointer.Position = happening.Position;
        pointer.Delta += movement;
        if (movement != default)
        {
            lastMove = world.Clock.UnscaledNow;
            if (pointer.AnyHeld)
                IdleSeconds = 0;
        }
        var closed = IsClosed && !world.Developer.Covers(pointer.Position);
        if ((arrives || movement != default) && !closed)
            world.Pointers.Move(pointer, movement);
        switch (happening.Kind)
        {
            case InputKind.Press:
                var clicks = CountClicks(pointer, happening.ClickCount);
                if (clicks == 0 || closed)
                    break;
                pointer.Press(happening.Button, clicks);
                world.Pointers.Press(pointer, happening.Button);
                break;
            case InputKind.Release:
                pointer.Release(happening.Button);
                if (pointer.IsFinger)
                    pointer.Inside = false;
                world.Pointers.Release(pointer, happening.Button);
                // A swipe is no click, so the next one may begin in the same place at once.
                if (pointer == lastPress.By && !IsNear(pointer, lastPress.Place))
                    lastPress = default;
                break;
            case InputKind.Wheel:
                if (!closed)
                    world.Pointers.Scroll(pointer, happening.Steps);
                break;
        }
    }

    private void Lose(Pointer pointer)
    {
        pointer.Inside = false;
        LetGo(pointer);
    }

    private void LetGo(Pointer pointer)
    {
        foreach (var button in (ReadOnlySpan<PointerButton>)[PointerButton.Left, PointerButton.Right, PointerButton.Middle])
            pointer.Release(button);
        world.Pointers.Cancel(pointer);
    }

    /// <summary>Counts quick clicks in one place, unless the system has. Each touch is a new pointer, so a double tap comes from two of them.
    /// Returns 0 for a second click if the first one has changed what is there, as the player can't have seen yet what has appeared.</summary>
    private int CountClicks(Pointer pointer, int clickCount)
    {
        var (now, target) = (world.Clock.RealNow, TargetAt(pointer.Position));
        var pause = IsNear(pointer, lastPress.Place) ? now - lastPress.Time : double.PositiveInfinity;
        if (
            lastPress.Count > 0
            && (clickCount == 2 || pause < SlowDoubleClick)
            && target != lastPress.Target
            && TargetAt(lastPress.Place) != lastPress.Target
            && target?.GetAbove<IOpensUnderPointer>() is null
        )
            return 0;
        if (clickCount == 0)
            clickCount = pause < DoubleTap ? lastPress.Count + 1 : 1;
        lastPress = (pointer, now, pointer.Position, target, clickCount);
        return clickCount;

        Node? TargetAt(Vector2 point) => PointerDispatcher.FindHandler<IPointerClick>(world.Pointers.Hit(point));
    }

    /// <summary>Whether the pointer is close enough to the place of the first click. Fingers hit less exactly: on a tablet, 60 units are about 5 mm.</summary>
    private static bool IsNear(Pointer pointer, Vector2 place) => Vector2.Distance(pointer.Position, place) < (pointer.IsFinger ? 60 : 30);

    private Pointer PointerFor(int id)
    {
        if (Find(id) is { } known)
            return known;
        var finger = new Pointer(id) { Inside = false };
        pointers.Add(finger);
        return finger;
    }

    private enum InputKind
    {
        Move,
        Press,
        Release,
        Lose,
        Wheel,
        KeyDown,
        KeyUp,
        Text,
        ReleaseAll,
    }

    private readonly record struct InputEvent(
        InputKind Kind,
        int Id = 0,
        PointerButton Button = default,
        Vector2 Position = default,
        int ClickCount = 0,
        Vector2 Steps = default,
        Key Key = default,
        bool Repeat = false,
        bool UsesShift = false,
        string? Text = null
    );
}
