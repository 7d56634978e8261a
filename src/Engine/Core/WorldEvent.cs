namespace Gridwise.Engine;

/// <summary>An event that lower layers raise and higher layers listen to, separately in each world. Store it in a static readonly field.</summary>
public sealed class WorldEvent<T>
{
    private readonly WorldLocal<List<(Component Owner, Action<T> Hear)>> listeners = new(static () => []);

    /// <summary>Adds a listener. It is called as long as its owner isn't destroyed.</summary>
    public void Listen(Component owner, Action<T> hear) => listeners.Value.Add((owner, hear));

    /// <summary>Calls all listeners before it returns. If one throws an exception, it is logged, and the others are still called.</summary>
    public void Raise(T what)
    {
        listeners.Value.RemoveAll(static listener => listener.Owner.Destroyed);
        foreach (var (owner, hear) in listeners.Value.ToArray())
            if (!owner.Destroyed)
                World.Current.Guard(owner.ToString(), () => hear(what));
    }
}

/// <summary>An event without an argument.</summary>
public sealed class WorldEvent
{
    private readonly WorldEvent<bool> told = new();

    public void Listen(Component owner, Action hear) => told.Listen(owner, _ => hear());

    public void Raise() => told.Raise(true);
}
