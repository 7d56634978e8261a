namespace Gridwise.Engine;

/// <summary>Shows what is below only within this object's rectangle, with rounded corners if asked.</summary>
public sealed class Mask : Component
{
    private float radius;

    public float Radius
    {
        get => radius;
        set
        {
            if (radius == value) return;
            radius = value;
            Node?.Touch(NodeChange.Veil);
        }
    }

    private protected override void OnSwitched() => Node?.Touch(NodeChange.Veil);
}
