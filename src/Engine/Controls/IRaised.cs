namespace Gridwise.Engine;

/// <summary>A graphic with a solid lower edge, as of a thick key. Pressing the control pushes the edge in.</summary>
public interface IRaised
{
    /// <summary>The height of the edge when the control isn't pressed.</summary>
    float Edge { get; }

    /// <summary>How far the edge is pushed in, from 0 to <see cref="Edge"/>. The control moves the object down by the same amount.</summary>
    float Sunk { get; set; }
}
