using System.Numerics;

namespace Gridwise.Ui.Spare;

/// <summary>One of the four cards of a carousel. Derived classes define its look and how it shows its data.</summary>
public abstract class UICarouselElement<DATA_TYPE> : Component
{
    public DATA_TYPE data { get; private set; } = default!;

    public virtual void SetData(DATA_TYPE shown) => data = shown;

    /// <summary>Called at rest and after each step of a drag, with the drag's direction and progress.</summary>
    public virtual void OnAnimate(UICarouselElementPosition position, float dragDirection, float dragT) { }

    internal void Stand(Vector2 place, float angle, float size, float alpha)
    {
        (Rect.LocalPosition, Rect.Rotation, Rect.Scale) = (place, angle, new Vector2(size));
        GetOrAdd<CanvasGroup>().Alpha = alpha;
    }
}
