namespace Gridwise.Engine;

/// <summary>The base class of services, which have one live instance in each world. A second instance works, but isn't registered here.</summary>
public abstract class Singleton<T> : BaseComponent
    where T : Singleton<T>
{
    private static readonly LiveComponent<T> Registered = new();

    /// <summary>The live instance. If there is none, logs an error and returns null.</summary>
    public static T Instance
    {
        get
        {
            if (Registered.Value is { } instance)
                return instance;
            World.Log.Error($"An instance of {typeof(T).FullName} does not exist");
            return null!;
        }
    }

    public static bool InstanceExists => Registered.Value is not null;

    public static bool InstanceDoesNotExist => !InstanceExists;

    protected internal override void OnCreated()
    {
        base.OnCreated();
        if (InstanceDoesNotExist)
            Registered.Value = (T)this;
    }
}
