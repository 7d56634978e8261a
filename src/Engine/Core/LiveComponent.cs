namespace Gridwise.Engine;

/// <summary>Holds one component in each world, so that others can find it. Null once the component is destroyed.</summary>
public sealed class LiveComponent<T>
    where T : Component
{
    private readonly WorldLocal<T?> registered = new();

    public T? Value
    {
        get => registered.Value is { Destroyed: false } live ? live : null;
        set => registered.Value = value;
    }
}
