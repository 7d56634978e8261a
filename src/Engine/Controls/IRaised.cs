namespace Gridwise.Engine;

/// <summary>A graphic that stands on a solid lower edge, which a press pushes in.</summary>
public interface IRaised
{
    /// <summary>The height of the edge below the rectangle at rest.</summary>
    float Edge { get; }

    /// <summary>How much of the edge is pushed in, 0 to <see cref="Edge"/>; the control moves the object down by as much.</summary>
    float Sunk { get; set; }
}
