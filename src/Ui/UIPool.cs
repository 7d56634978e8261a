namespace Gridwise.Ui;

/// <summary>Keeps objects that come and go, so that each is made only once. Those at home sleep below the pool's object.</summary>
public class UIPool<T> : Component where T : Component, IUIPoolObject
{
    private readonly Stack<T> home = new();
    private readonly List<T> lent = [];

    /// <summary>Makes one more of them below the given object; set by the scene.</summary>
    public Func<Node, T> originalObject { get; set; } = null!;

    /// <summary>How many are made ahead.</summary>
    public int initialCount { get; set; }

    /// <summary>How many there are, at home and lent.</summary>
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
        if (!lent.Remove(item)) return;
        item.OnReturnObjectToPool();
        item.Node.Active = false;
        item.Node.SetParent(Node);
        home.Push(item);
    }

    public void ReturnAllObjects()
    {
        while (lent.Count > 0) ReturnObject(lent[^1]);
    }

    protected override void OnCreated()
    {
        for (var i = 0; i < initialCount; i++) home.Push(CreateObject());
    }

    private T CreateObject()
    {
        var item = originalObject(Node);
        item.Node.Active = false;
        item.OnCreateObject();
        return item;
    }
}
