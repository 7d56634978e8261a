namespace Gridwise.Engine;

/// <summary>Something that is lent out again and again by a <see cref="UIPool{T}"/>.</summary>
public interface IUIPoolObject
{
    /// <summary>Once, when it is made.</summary>
    void OnCreateObject() { }

    /// <summary>Each time it is lent out; it stands in its place by then.</summary>
    void OnGetObjectFromPool() { }

    /// <summary>Each time it comes back.</summary>
    void OnReturnObjectToPool() { }
}
