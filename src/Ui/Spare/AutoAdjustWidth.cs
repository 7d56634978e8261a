namespace Gridwise.Ui.Spare;

/// <summary>As wide as it is from one thing to another on its right.</summary>
public sealed class AutoAdjustWidth : AutoAdjust
{
    /// <summary>Measured between left edges, or else between right ones.</summary>
    public bool useLeft { get; set; } = true;

    protected override void Adjust(RectTransform first, RectTransform second) => Rect.Width = additional + Edge(second) - Edge(first);

    private float Edge(RectTransform rect) => rect.LocalPosition.X + (useLeft ? rect.LocalMin : rect.LocalMax).X * rect.Scale.X;
}
