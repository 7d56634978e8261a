namespace Gridwise.Engine;

/// <summary>Sizes for the group that an object is in. They override those of its own graphic or group; null doesn't override.</summary>
public sealed class LayoutItem : Component
{
    private float? minimumWidth;
    private float? minimumHeight;
    private float? preferredWidth;
    private float? preferredHeight;
    private float? flexibleWidth;
    private float? flexibleHeight;
    private bool ignored;

    public float? MinimumWidth
    {
        get => minimumWidth;
        set => Set(ref minimumWidth, value);
    }
    public float? MinimumHeight
    {
        get => minimumHeight;
        set => Set(ref minimumHeight, value);
    }
    public float? PreferredWidth
    {
        get => preferredWidth;
        set => Set(ref preferredWidth, value);
    }
    public float? PreferredHeight
    {
        get => preferredHeight;
        set => Set(ref preferredHeight, value);
    }
    public float? FlexibleWidth
    {
        get => flexibleWidth;
        set => Set(ref flexibleWidth, value);
    }
    public float? FlexibleHeight
    {
        get => flexibleHeight;
        set => Set(ref flexibleHeight, value);
    }

    /// <summary>Whether the group ignores the object, which then keeps its position.</summary>
    public bool Ignored
    {
        get => ignored;
        set => Set(ref ignored, value);
    }

    private protected override void OnSwitched() => LayoutSystem.Changed(Node);

    private void Set<T>(ref T field, T value)
    {
        if (EqualityComparer<T>.Default.Equals(field, value))
            return;
        field = value;
        LayoutSystem.Changed(Node);
    }
}
