using System.Numerics;

namespace Gridwise.Engine;

/// <summary>The mouse or one finger, as it is in this frame.</summary>
public sealed class Pointer
{
    private int held;

    internal Pointer(int id) => Id = id;

    /// <summary>0 for the mouse, a number of its own for each finger.</summary>
    public int Id { get; }

    public bool IsFinger => Id != 0;

    /// <summary>In canvas units, y upwards.</summary>
    public Vector2 Position { get; internal set; }

    /// <summary>The whole movement of this frame.</summary>
    public Vector2 Delta { get; internal set; }

    /// <summary>A press of it began in this frame.</summary>
    public bool WasPressed { get; internal set; }

    /// <summary>Where the last press began.</summary>
    public Vector2 PressPosition { get; private set; }

    /// <summary>1 for a single press, 2 for the second of a double one, and so on.</summary>
    public int ClickCount { get; private set; }

    /// <summary>False once the mouse has left the window or the finger was lifted.</summary>
    public bool Inside { get; internal set; } = true;

    public bool IsHeld(PointerButton button = PointerButton.Left) => (held & Bit(button)) != 0;

    internal bool AnyHeld => held != 0;

    internal void Press(PointerButton button, int clicks)
    {
        held |= Bit(button);
        PressPosition = Position;
        ClickCount = clicks;
        WasPressed = true;
    }

    internal void Release(PointerButton button) => held &= ~Bit(button);

    private static int Bit(PointerButton button) => 1 << (int)button;
}
