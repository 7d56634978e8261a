namespace Gridwise.Ui.Spare;

/// <summary>Sets the width to the distance between an object and another one on its right.</summary>
public sealed class AutoAdjustWidth : AutoAdjust
{
    /// <summary>Whether to measure between the left edges. Otherwise, between the right edges.</summary>
    public bool useLeft { get; set; } = true;

    protected override void Adjust(RectTransform first, RectTransform second) => Rect.Width = additional + Edge(second) - Edge(first);

    private float Edge(RectTransform rect) => rect.LocalPosition.X + (useLeft ? rect.LocalMin : rect.LocalMax).X * rect.Scale.X;
}
