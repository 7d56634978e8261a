using SkiaSharp;

namespace Gridwise.Engine;

/// <summary>A control that isn't a rectangle. The focus ring follows its outline.</summary>
public interface IOutlined
{
    /// <summary>The outline in the coordinates in which the control paints itself.</summary>
    SKPath Outline();
}
