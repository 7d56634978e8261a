namespace Gridwise.Engine;

/// <summary>A component with a preferred size, such as a text or an image.
/// The layout first asks for the width, and then for the height at the width that it has assigned.</summary>
public interface IPreferredSize
{
    float PreferredWidth { get; }

    float PreferredHeight(float width);
}
