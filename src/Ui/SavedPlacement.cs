using System.Numerics;

namespace Gridwise.Ui;

/// <summary>Stores the position and size of an object in its parent, to restore them later.</summary>
public readonly record struct SavedPlacement(Vector2 AnchorMin, Vector2 AnchorMax, Vector2 Position, Vector2 Size, Vector2 Scale)
{
    public static SavedPlacement Of(RectTransform part) => new(part.AnchorMin, part.AnchorMax, part.AnchoredPosition, part.SizeOffset, part.Scale);

    public void Restore(RectTransform part)
    {
        (part.AnchorMin, part.AnchorMax, part.Scale) = (AnchorMin, AnchorMax, Scale);
        (part.SizeOffset, part.AnchoredPosition) = (Size, Position);
    }
}
