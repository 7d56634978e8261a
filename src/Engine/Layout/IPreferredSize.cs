namespace Gridwise.Engine;

/// <summary>A component that knows how much room it would like, such as a text or an image. The layout asks the width first, then the height at the width it gives.</summary>
public interface IPreferredSize
{
    float PreferredWidth { get; }

    float PreferredHeight(float width);
}
