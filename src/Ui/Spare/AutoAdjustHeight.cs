namespace Gridwise.Ui.Spare;

/// <summary>Sets the height to the distance between an object and another one below it.</summary>
public sealed class AutoAdjustHeight : AutoAdjust
{
    /// <summary>Whether to measure between the top edges. Otherwise, between the bottom edges.</summary>
    public bool useTop { get; set; } = true;

    /// <summary>Called when the window's edges have moved.</summary>
    public void SafeArea_Changed(int edges) => ComputeNextFrame();

    protected override void Adjust(RectTransform first, RectTransform second) => Rect.Height = additional + Edge(first) - Edge(second);

    private float Edge(RectTransform rect) => rect.LocalPosition.Y + (useTop ? rect.LocalMax : rect.LocalMin).Y * rect.Scale.Y;
}
