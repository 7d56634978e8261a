using System.Numerics;

namespace Gridwise.Engine;

/// <summary>What a pointer did. Positions are in canvas units, y upwards.</summary>
public sealed class PointerEvent
{
    /// <summary>0 for the mouse, a number of its own for each finger.</summary>
    public int Id { get; internal init; }

    public bool IsFinger => Id != 0;

    public PointerButton Button { get; internal init; }

    public Vector2 Position { get; set; }

    /// <summary>The movement since the last event.</summary>
    public Vector2 Delta { get; set; }

    /// <summary>Where the button went down.</summary>
    public Vector2 PressPosition { get; set; }

    /// <summary>1 for a click, 2 for the second of a double click.</summary>
    public int ClickCount { get; set; } = 1;

    /// <summary>Wheel steps: y upwards, x to the right.</summary>
    public Vector2 Scroll { get; set; }

    /// <summary>True once the pressed pointer has travelled further than <see cref="DragThreshold"/>.</summary>
    public bool Dragging { get; set; }

    /// <summary>How far a press travels before it is a drag. A handler may change it in <see cref="IPotentialDrag"/>, to 0 to follow at once.</summary>
    public float DragThreshold { get; set; }

    /// <summary>False once the press can no longer end in a click, since somebody else took the drag.</summary>
    public bool CanClick { get; set; }

    /// <summary>The topmost object below the pointer now.</summary>
    public Node? Under { get; set; }

    /// <summary>The object whose handler took the press.</summary>
    public Node? Pressed { get; set; }

    /// <summary>The object that receives the drag; a handler may hand it to another, whose drag then begins, or to null to give it up.</summary>
    public Node? Dragged { get; set; }

    /// <summary>A handler that leaves the event to what stands above it in the tree sets this; the rest of its own object doesn't hear of it either.</summary>
    public bool Passed { get; set; }

    internal Node? ClickTarget { get; set; }

    internal bool Down { get; set; }
}
