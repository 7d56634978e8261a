namespace Gridwise.Engine;

/// <summary>An object that a <c>UIPool</c> reuses.</summary>
public interface IUIPoolObject
{
    /// <summary>Called once, when the object is created.</summary>
    void OnCreateObject() { }

    /// <summary>Called each time the object is taken from the pool, after it was put under its new parent.</summary>
    void OnGetObjectFromPool() { }

    /// <summary>Called each time the object goes back to the pool.</summary>
    void OnReturnObjectToPool() { }
}
