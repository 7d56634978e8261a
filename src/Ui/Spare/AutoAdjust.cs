namespace Gridwise.Ui.Spare;

/// <summary>Makes its object as long as it is from an edge of one thing to the same edge of another beside it.</summary>
public abstract class AutoAdjust : Component
{
    // Set by the scene.
    public Node? firstObject { get; set; }
    public Node? secondObject { get; set; }

    /// <summary>So much longer.</summary>
    public float additional { get; set; }

    public void Compute()
    {
        if (firstObject is { } first && secondObject is { } second) Adjust(first.Rect, second.Rect);
    }

    /// <summary>Once what was changed in this frame is laid out.</summary>
    public void ComputeNextFrame()
    {
        Node.Active = true;
        CallLater(Compute, 0);
    }

    protected override void OnStarted() => Compute();

    protected abstract void Adjust(RectTransform first, RectTransform second);
}
