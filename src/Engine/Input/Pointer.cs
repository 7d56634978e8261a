using System.Numerics;

namespace Gridwise.Engine;

/// <summary>The state of the mouse or of one finger in this frame.</summary>
public sealed class Pointer
{
    private int held;

    internal Pointer(int id) => Id = id;

    /// <summary>0 for the mouse, a unique number for each finger.</summary>
    public int Id { get; }

    public bool IsFinger => Id != 0;

    /// <summary>The position in canvas units, y upwards.</summary>
    public Vector2 Position { get; internal set; }

    /// <summary>The movement in this frame.</summary>
    public Vector2 Delta { get; internal set; }

    /// <summary>Whether a button was pressed in this frame.</summary>
    public bool WasPressed { get; internal set; }

    /// <summary>Where the last press began.</summary>
    public Vector2 PressPosition { get; private set; }

    /// <summary>1 for a single click, 2 for a double click, and so on.</summary>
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
