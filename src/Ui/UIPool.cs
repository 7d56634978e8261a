namespace Gridwise.Ui;

/// <summary>Reuses objects that are needed only temporarily. Unused ones are inactive children of the pool's object.</summary>
public class UIPool<T> : Component
    where T : Component, IUIPoolObject
{
    private readonly Stack<T> home = new();
    private readonly List<T> lent = [];

    /// <summary>Creates a new object under the given parent; set by the scene.</summary>
    public Func<Node, T> originalObject { get; set; } = null!;

    /// <summary>The number of objects to create in advance.</summary>
    public int initialCount { get; set; }

    /// <summary>The total number of objects, used and unused.</summary>
    public int currentCount => home.Count + lent.Count;

    public T GetObject(Node parent)
    {
        var item = home.TryPop(out var resting) ? resting : CreateObject();
        lent.Add(item);
        item.Node.SetParent(parent);
        item.Node.Active = true;
        item.OnGetObjectFromPool();
        return item;
    }

    public void ReturnObject(T item)
    {
        if (!lent.Remove(item))
            return;
        item.OnReturnObjectToPool();
        item.Node.Active = false;
        item.Node.SetParent(Node);
        home.Push(item);
    }

    public void ReturnAllObjects()
    {
        while (lent.Count > 0)
            ReturnObject(lent[^1]);
    }

    protected override void OnCreated()
    {
        for (var i = 0; i < initialCount; i++)
            home.Push(CreateObject());
    }

    private T CreateObject()
    {
        var item = originalObject(Node);
        item.Node.Active = false;
        item.OnCreateObject();
        return item;
    }
}
