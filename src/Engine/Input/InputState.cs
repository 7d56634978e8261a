using System.Numerics;

namespace Gridwise.Engine;

/// <summary>All that the player's hands do. The window, or a test, feeds it; each frame takes what has come since the last one, in order.</summary>
public sealed class InputState
{
    /// <summary>Two presses of a double click begin at most this far apart, in seconds and in canvas units.</summary>
    private const float DoubleClickTime = 0.3f, DoubleClickDistance = 30;

    /// <summary>Input that stays closed for so many seconds is a fault.</summary>
    private const int LongClosed = 30;

    private readonly World world;
    private readonly List<Happening> waiting = [];
    private readonly List<Pointer> pointers = [];
    private readonly bool[] held = new bool[(int)Key.Super + 1], pressed = new bool[(int)Key.Super + 1];
    private readonly List<object> closers = [];
    private double closedAt, lastDeed, lastMove, lastPress = double.NegativeInfinity;
    private Vector2 lastPressPosition;
    private PointerButton lastPressButton;
    private int lastClickCount;
    private string typed = "";
    private bool withControl, withShift;

    internal InputState(World world)
    {
        this.world = world;
        Mouse = new Pointer(0) { Inside = false };
        pointers.Add(Mouse);
    }

    public Pointer Mouse { get; }

    /// <summary>The mouse, and the fingers that are on the screen or were lifted in this frame.</summary>
    public IReadOnlyList<Pointer> Pointers => pointers;

    /// <summary>The text typed in this frame that no field has taken.</summary>
    public string Typed => IsClosed ? "" : typed;

    /// <summary>Seconds since the last press, wheel step or key. The game may set it, to count anew or to call the player idle.</summary>
    public double IdleSeconds
    {
        get => world.Clock.UnscaledNow - lastDeed;
        set => lastDeed = world.Clock.UnscaledNow - value;
    }

    /// <summary>Seconds since the last of these, or since a pointer moved.</summary>
    public double StillSeconds => Math.Min(IdleSeconds, world.Clock.UnscaledNow - lastMove);

    /// <summary>True while somebody keeps all input shut.</summary>
    public bool IsClosed
    {
        get
        {
            if (closers.Count > 0) closers.RemoveAll(static closer => closer is Component { Destroyed: true } or Node { Destroyed: true });
            return closers.Count > 0;
        }
    }

    /// <summary>The objects that keep the input closed, for finding out why it is.</summary>
    internal string Closers => string.Join(", ", closers);

    /// <summary>Shuts all input until the same one opens it again as often as it was shut. It opens by itself when that component or object is destroyed.</summary>
    public void Close(object who)
    {
        if (!IsClosed) closedAt = world.Clock.Now;
        closers.Add(who);
        foreach (var pointer in pointers) LetGo(pointer);
    }

    public void Open(object who) => closers.Remove(who);

    public bool IsHeld(Key key) => !IsClosed && held[(int)key];

    /// <summary>Whether the keys of this frame were pressed together with Control, or the command key.</summary>
    public bool WithControl => !IsClosed && withControl;

    /// <summary>Whether the keys of this frame were pressed together with Shift.</summary>
    public bool WithShift => !IsClosed && withShift;

    /// <summary>True in the frame in which the key went down, unless the focused control took it.</summary>
    public bool WasPressed(Key key) => !IsClosed && pressed[(int)key];

    /// <summary>F12, which works while the game keeps the input shut, too.</summary>
    internal bool DeveloperKeyPressed { get; private set; }

    /// <summary>True in a frame with any key or text that no control has taken.</summary>
    public bool HasKeys => !IsClosed && (typed.Length > 0 || pressed.AsSpan(0, (int)Key.Shift).Contains(true));

    public Pointer? Find(int id) => pointers.Find(pointer => pointer.Id == id);

    // What the window and tests feed.

    public void PointerMoved(Vector2 position, int id = 0)
    {
        // A fast mouse reports many times a frame; one movement is enough.
        if (waiting is [.., { Deed: Deed.Move } last] && last.Id == id) waiting.RemoveAt(waiting.Count - 1);
        waiting.Add(new(Deed.Move, id, Position: position));
    }

    /// <summary>The click count comes from the system if it keeps one; 0 lets the game count.</summary>
    public void PointerPressed(Vector2 position, PointerButton button = PointerButton.Left, int id = 0, int clickCount = 0) =>
        waiting.Add(new(Deed.Press, id, button, position, clickCount));

    public void PointerReleased(Vector2 position, PointerButton button = PointerButton.Left, int id = 0) =>
        waiting.Add(new(Deed.Release, id, button, position));

    /// <summary>The mouse left the window, or the system took the finger away: nothing is clicked.</summary>
    public void PointerLost(int id = 0) => waiting.Add(new(Deed.Lose, id));

    /// <summary>Wheel steps: y upwards, x to the right.</summary>
    public void Wheel(Vector2 position, Vector2 steps) => waiting.Add(new(Deed.Wheel, 0, Position: position, Steps: steps));

    public void KeyPressed(Key key, bool repeat = false) => waiting.Add(new(Deed.KeyDown, Key: key, Repeat: repeat));

    public void KeyReleased(Key key) => waiting.Add(new(Deed.KeyUp, Key: key));

    public void TextTyped(string text) => waiting.Add(new(Deed.Text, Text: text));

    /// <summary>Lets go of all keys and buttons, since a window without focus hears of no release.</summary>
    public void ReleaseAll() => waiting.Add(new(Deed.ReleaseAll));

    /// <summary>Notes which of these keys are down now, since a quick hand has let go of them before the frame is over.</summary>
    private void NoteHeld() => (withControl, withShift) = (held[(int)Key.Control] || held[(int)Key.Super], held[(int)Key.Shift]);

    /// <summary>Takes what has come since the last frame.</summary>
    internal void Take()
    {
        if (IsClosed && world.Clock.Now - closedAt > LongClosed) world.Log.WarnOnce($"The input has been shut for {LongClosed} s by {Closers}.");
        Array.Clear(pressed);
        NoteHeld();
        DeveloperKeyPressed = false;
        typed = "";
        for (var i = pointers.Count - 1; i >= 0; i--)
        {
            (pointers[i].Delta, pointers[i].WasPressed) = (default, false);
            if (pointers[i] is { IsFinger: true, Inside: false }) pointers.RemoveAt(i);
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
                world.Log.Error($"input, {happening.Deed}", exception);
            }
        }
        waiting.Clear();
        world.Pointers.FollowHover();
    }

    private void Live(in Happening happening)
    {
        if (happening.Deed is not (Deed.Move or Deed.Lose or Deed.ReleaseAll or Deed.KeyUp)) IdleSeconds = 0;
        switch (happening.Deed)
        {
            case Deed.Move or Deed.Press or Deed.Release or Deed.Wheel:
                LivePointer(happening, PointerFor(happening.Id));
                break;
            case Deed.Lose:
                if (Find(happening.Id) is { } lost) Lose(lost);
                break;
            case Deed.KeyDown:
                held[(int)happening.Key] = true;
                NoteHeld();
                DeveloperKeyPressed |= happening is { Key: Key.F12, Repeat: false };
                var key = new KeyEvent { Key = happening.Key, Repeat = happening.Repeat, Shift = withShift, Control = withControl };
                if (!world.Developer.TakeKey(key) && !IsClosed && !world.Focus.TakeKey(key) && !happening.Repeat) pressed[(int)happening.Key] = true;
                break;
            case Deed.KeyUp:
                held[(int)happening.Key] = false;
                break;
            case Deed.Text:
                if (!world.Developer.TakeText(happening.Text!) && !IsClosed && !world.Focus.TakeText(happening.Text!)) typed += happening.Text;
                break;
            case Deed.ReleaseAll:
                Array.Clear(held);
                for (var i = pointers.Count - 1; i >= 0; i--) Lose(pointers[i]);
                break;
        }
    }

    private void LivePointer(in Happening happening, Pointer pointer)
    {
        var arrives = !pointer.Inside;
        var movement = arrives ? default : happening.Position - pointer.Position;
        pointer.Inside = true;
        pointer.Position = happening.Position;
        pointer.Delta += movement;
        if (movement != default)
        {
            lastMove = world.Clock.UnscaledNow;
            if (pointer.AnyHeld) IdleSeconds = 0;
        }
        var closed = IsClosed && !world.Developer.Covers(pointer.Position);
        if ((arrives || movement != default) && !closed) world.Pointers.Move(pointer, movement);
        switch (happening.Deed)
        {
            case Deed.Press:
                if (closed) break;
                pointer.Press(happening.Button, happening.ClickCount > 0 ? happening.ClickCount : CountClicks(pointer.Position, happening.Button));
                world.Pointers.Press(pointer, happening.Button);
                break;
            case Deed.Release:
                pointer.Release(happening.Button);
                if (pointer.IsFinger) pointer.Inside = false;
                world.Pointers.Release(pointer, happening.Button);
                break;
            case Deed.Wheel:
                if (!closed) world.Pointers.Scroll(pointer, happening.Steps);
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
        foreach (var button in (ReadOnlySpan<PointerButton>)[PointerButton.Left, PointerButton.Right, PointerButton.Middle]) pointer.Release(button);
        world.Pointers.Cancel(pointer);
    }

    /// <summary>Each touch brings a finger of its own, so a double tap is told from the last press of any pointer.</summary>
    private int CountClicks(Vector2 position, PointerButton button)
    {
        var now = world.Clock.RealNow;
        var again = button == lastPressButton && now - lastPress < DoubleClickTime && Vector2.Distance(lastPressPosition, position) < DoubleClickDistance;
        (lastPress, lastPressPosition, lastPressButton) = (now, position, button);
        return lastClickCount = again ? lastClickCount + 1 : 1;
    }

    private Pointer PointerFor(int id)
    {
        if (Find(id) is { } known) return known;
        var finger = new Pointer(id) { Inside = false };
        pointers.Add(finger);
        return finger;
    }

    private enum Deed { Move, Press, Release, Lose, Wheel, KeyDown, KeyUp, Text, ReleaseAll }

    private readonly record struct Happening(
        Deed Deed, int Id = 0, PointerButton Button = default, Vector2 Position = default, int ClickCount = 0,
        Vector2 Steps = default, Key Key = default, bool Repeat = false, string? Text = null);
}
