namespace Gridwise.Ui.Spare;

/// <summary>Sets its object's width or height to the distance between the same edges of two other objects.</summary>
public abstract class AutoAdjust : Component
{
    // Set by the scene.
    public Node? firstObject { get; set; }
    public Node? secondObject { get; set; }

    /// <summary>Added to the length.</summary>
    public float additional { get; set; }

    public void Compute()
    {
        if (firstObject is { } first && secondObject is { } second)
            Adjust(first.Rect, second.Rect);
    }

    /// <summary>Updates the length in the next frame, after the layout of this one.</summary>
    public void ComputeNextFrame()
    {
        Node.Active = true;
        CallLater(Compute, 0);
    }

    protected override void OnStarted() => Compute();

    protected abstract void Adjust(RectTransform first, RectTransform second);
}
