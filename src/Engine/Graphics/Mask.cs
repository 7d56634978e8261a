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
            Changed();
        }
    }

    private protected override void OnSwitched() => Changed();

    private void Changed()
    {
        Node?.Footprint.Kept?.Spoil();
        Node?.Touch(NodeChange.Veil);
    }
}
