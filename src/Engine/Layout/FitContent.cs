namespace Gridwise.Engine;

/// <summary>Resizes its object to the minimum or preferred size of its text, picture or group.</summary>
public sealed class FitContent : Component
{
    private Fit width;
    private Fit height;

    public Fit Width
    {
        get => width;
        set => Set(ref width, value);
    }

    public Fit Height
    {
        get => height;
        set => Set(ref height, value);
    }

    protected internal override void OnEnabled() => LayoutSystem.Changed(Node);

    internal void Apply(LayoutAxis axis)
    {
        var fit = axis == LayoutAxis.Horizontal ? width : height;
        if (fit == Fit.None)
            return;
        var wish = LayoutSystem.RequestOf(Node, axis);
        var size = fit == Fit.Minimum ? wish.Minimum : wish.Preferred;
        if (axis == LayoutAxis.Horizontal)
            Rect.Width = size;
        else
            Rect.Height = size;
    }

    private void Set(ref Fit field, Fit value)
    {
        if (field == value)
            return;
        field = value;
        LayoutSystem.Changed(Node);
    }
}
