namespace Gridwise.Engine;

/// <summary>The one component of a kind that others can ask for, in each world. Once destroyed it is gone from here too.</summary>
public sealed class LiveComponent<T> where T : Component
{
    private readonly WorldLocal<T?> registered = new();

    public T? Value
    {
        get => registered.Value is { Destroyed: false } live ? live : null;
        set => registered.Value = value;
    }
}
