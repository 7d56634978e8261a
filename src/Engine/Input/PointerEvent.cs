using System.Numerics;

namespace Gridwise.Engine;

/// <summary>A pointer event. Positions are in canvas units, y upwards.</summary>
public sealed class PointerEvent
{
    /// <summary>0 for the mouse, a unique number for each finger.</summary>
    public int Id { get; internal init; }

    public bool IsFinger => Id != 0;

    public PointerButton Button { get; internal init; }

    public Vector2 Position { get; set; }

    /// <summary>The movement since the last event.</summary>
    public Vector2 Delta { get; set; }

    /// <summary>Where the button was pressed.</summary>
    public Vector2 PressPosition { get; set; }

    /// <summary>1 for a click, 2 for the second of a double click.</summary>
    public int ClickCount { get; set; } = 1;

    /// <summary>Whether the press soon follows a click on the same object, as in a double click.
    /// <see cref="ClickCount"/> doesn't tell, as the system also counts quick clicks on two small keys side by side.</summary>
    public bool IsRepeated { get; internal set; }

    /// <summary>Wheel steps: y upwards, x to the right.</summary>
    public Vector2 Scroll { get; set; }

    /// <summary>Whether the pressed pointer has moved further than <see cref="DragThreshold"/>.</summary>
    public bool Dragging { get; set; }

    /// <summary>How far the pointer has to move before a drag begins.
    /// An <see cref="IPotentialDrag"/> handler may change it, to 0 for a drag that begins at once.</summary>
    public float DragThreshold { get; set; }

    /// <summary>False if the press can't become a click any more, because another object has taken the drag.</summary>
    public bool CanClick { get; set; }

    /// <summary>Whether the press has ended without the player, because the system has taken the pointer away.</summary>
    public bool Lost { get; internal set; }

    /// <summary>The topmost object under the pointer.</summary>
    public Node? Under { get; set; }

    /// <summary>The object whose handler has taken the press.</summary>
    public Node? Pressed { get; set; }

    /// <summary>The object being dragged. A handler may set it to another object, whose drag then begins, or to null to cancel the drag.</summary>
    public Node? Dragged { get; set; }

    /// <summary>Set by a handler to pass the event on to the next handler above it in the tree. The other components of its own object don't get it.</summary>
    public bool Passed { get; set; }

    internal Node? ClickTarget { get; set; }

    internal bool Down { get; set; }
}
