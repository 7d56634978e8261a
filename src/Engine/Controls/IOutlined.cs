using SkiaSharp;

namespace Gridwise.Engine;

/// <summary>A control that isn't a rectangle: the ring of the keyboard runs round its outline.</summary>
public interface IOutlined
{
    /// <summary>Measured as the control paints itself.</summary>
    SKPath Outline();
}
