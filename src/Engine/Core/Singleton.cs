namespace Gridwise.Engine;

/// <summary>A service with one live instance in each world. A second one runs as an ordinary component and is never registered.</summary>
public abstract class Singleton<T> : BaseComponent where T : Singleton<T>
{
    private static readonly LiveComponent<T> Registered = new();

    /// <summary>The live instance; without one this logs an error and gives null.</summary>
    public static T Instance
    {
        get
        {
            if (Registered.Value is { } instance) return instance;
            World.Log.Error($"An instance of {typeof(T).FullName} does not exist");
            return null!;
        }
    }

    public static bool InstanceExists => Registered.Value is not null;

    public static bool InstanceDoesNotExist => !InstanceExists;

    protected internal override void OnCreated()
    {
        base.OnCreated();
        if (InstanceDoesNotExist) Registered.Value = (T)this;
    }
}
