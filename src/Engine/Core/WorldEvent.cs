namespace Gridwise.Engine;

/// <summary>Something that those further down say and those further up may hear, in each world apart. Kept in a static readonly field.</summary>
public sealed class WorldEvent<T>
{
    private readonly WorldLocal<List<(Component Owner, Action<T> Hear)>> listeners = new(static () => []);

    /// <summary>Calls it at each telling, for as long as its owner lives.</summary>
    public void Listen(Component owner, Action<T> hear) => listeners.Value.Add((owner, hear));

    /// <summary>Calls all listeners before it returns. One that throws stops neither the others nor the caller.</summary>
    public void Tell(T what)
    {
        listeners.Value.RemoveAll(static listener => listener.Owner.Destroyed);
        foreach (var (owner, hear) in listeners.Value.ToArray())
            if (!owner.Destroyed) World.Current.Guard(owner.ToString(), () => hear(what));
    }
}

/// <summary>The same where the name says it all.</summary>
public sealed class WorldEvent
{
    private readonly WorldEvent<bool> told = new();

    public void Listen(Component owner, Action hear) => told.Listen(owner, _ => hear());

    public void Tell() => told.Tell(true);
}
