namespace Gridwise.Engine;

/// <summary>Clips everything below this object to its rectangle, which can have rounded corners.</summary>
public sealed class Mask : Component
{
    private float radius;

    public float Radius
    {
        get => radius;
        set
        {
            if (radius == value)
                return;
            radius = value;
            Changed();
        }
    }

    private protected override void OnSwitched() => Changed();

    private void Changed()
    {
        Node?.PaintedState.Cached?.Invalidate();
        Node?.Touch(NodeChange.Veil);
    }
}
