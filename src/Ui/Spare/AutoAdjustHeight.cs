namespace Gridwise.Ui.Spare;

/// <summary>As high as it is from one thing to another below it.</summary>
public sealed class AutoAdjustHeight : AutoAdjust
{
    /// <summary>Measured between upper edges, or else between lower ones.</summary>
    public bool useTop { get; set; } = true;

    /// <summary>The window's edges have moved.</summary>
    public void SafeArea_Changed(int edges) => ComputeNextFrame();

    protected override void Adjust(RectTransform first, RectTransform second) => Rect.Height = additional + Edge(first) - Edge(second);

    private float Edge(RectTransform rect) => rect.LocalPosition.Y + (useTop ? rect.LocalMax : rect.LocalMin).Y * rect.Scale.Y;
}
