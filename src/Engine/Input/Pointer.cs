using System.Numerics;

namespace Gridwise.Engine;

/// <summary>The mouse or one finger, as it is in this frame.</summary>
public sealed class Pointer
{
    private int held, wentDown, wentUp;

    internal Pointer(int id) => Id = id;

    /// <summary>0 for the mouse, a number of its own for each finger.</summary>
    public int Id { get; }

    public bool IsFinger => Id != 0;

    /// <summary>In canvas units, y upwards.</summary>
    public Vector2 Position { get; internal set; }

    /// <summary>The whole movement of this frame.</summary>
    public Vector2 Delta { get; internal set; }

    /// <summary>Where the last press began.</summary>
    public Vector2 PressPosition { get; private set; }

    /// <summary>When the last press began, in real seconds since the world began.</summary>
    public double PressTime { get; private set; } = double.NegativeInfinity;

    /// <summary>1 for a single press, 2 for the second of a double one, and so on.</summary>
    public int ClickCount { get; private set; }

    /// <summary>False once the mouse has left the window or the finger was lifted.</summary>
    public bool Inside { get; internal set; } = true;

    public bool IsHeld(PointerButton button = PointerButton.Left) => (held & Bit(button)) != 0;

    /// <summary>True in the frame in which the button went down, also if it went up again within it.</summary>
    public bool WentDown(PointerButton button = PointerButton.Left) => (wentDown & Bit(button)) != 0;

    /// <summary>True in the frame in which the button went up.</summary>
    public bool WentUp(PointerButton button = PointerButton.Left) => (wentUp & Bit(button)) != 0;

    internal bool AnyHeld => held != 0;

    internal void BeginFrame()
    {
        wentDown = wentUp = 0;
        Delta = default;
    }

    internal void Press(PointerButton button, double time, int clicks)
    {
        held |= Bit(button);
        wentDown |= Bit(button);
        PressPosition = Position;
        PressTime = time;
        ClickCount = clicks;
    }

    internal void Release(PointerButton button)
    {
        if (!IsHeld(button)) return;
        held &= ~Bit(button);
        wentUp |= Bit(button);
    }

    private static int Bit(PointerButton button) => 1 << (int)button;
}
