using System.Numerics;

namespace Gridwise.Engine;

/// <summary>An object in the tree: it has a name, a parent, a rectangle and components.</summary>
public sealed class Node
{
    private readonly List<Node> children = [];
    private readonly List<Component> components = [];
    private bool active = true;
    private bool ending;

    /// <summary>Creates an object. It is inactive until it is added to the world, alone or as part of a tree.</summary>
    public Node(string name, Node? parent = null)
    {
        Name = name;
        Rect = new RectTransform(this);
        if (parent is not null)
            SetParent(parent);
    }

    /// <summary>Creates an object that fills its parent.</summary>
    public static Node Filling(string name, Node? parent = null)
    {
        var node = new Node(name, parent);
        node.Rect.Fill();
        return node;
    }

    /// <summary>Creates an object that fills the page it is on, and all of the window around it: for example, to dim everything.</summary>
    /// <param name="below">The height at the page's top that stays free, for example for a header.</param>
    public static Node Beyond(string name, Node? parent = null, float below = 0)
    {
        var node = Filling(name, parent);
        node.Add(new FillWindow { Below = below });
        return node;
    }

    /// <summary>Creates an object by its distance from the parent's top left corner, with y downwards as in a drawing.</summary>
    public static Node At(string name, Node? parent, float left, float top, float width, float height)
    {
        var node = new Node(name, parent);
        node.Rect.Place(left, top, width, height);
        return node;
    }

    public string Name { get; set; }

    public RectTransform Rect { get; }

    /// <summary>The object's centre in canvas units.</summary>
    public Vector2 Centre => Rect.ToCanvas(Rect.LocalCentre);

    internal PaintedState PaintedState { get; } = new();

    public Node? Parent { get; private set; }

    public IReadOnlyList<Node> Children => children;

    public IReadOnlyList<Component> Components => components;

    /// <summary>The world that the object was added to, or null.</summary>
    public World? World { get; private set; }

    public bool Destroyed { get; private set; }

    /// <summary>Whether the object itself is switched on. A parent may still be off.</summary>
    public bool Active
    {
        get => active;
        set
        {
            if (active == value || Destroyed)
                return;
            active = value;
            Touch(NodeChange.Shown);
            if (World is null || Parent is { ActiveInTree: false })
                return;
            UpdateActive(value);
        }
    }

    /// <summary>Whether this object and all above it are active, and it has been added to the world.</summary>
    public bool ActiveInTree { get; private set; }

    public string Path => Parent is null ? Name : $"{Parent.Path}/{Name}";

    /// <summary>The position among its siblings. Later ones are drawn on top.</summary>
    public int Index
    {
        get => Parent?.children.IndexOf(this) ?? 0;
        set
        {
            if (Parent is null)
                return;
            var siblings = Parent.children;
            var from = siblings.IndexOf(this);
            var to = Math.Clamp(value, 0, siblings.Count - 1);
            if (from == to)
                return;
            siblings.RemoveAt(from);
            siblings.Insert(to, this);
            Touch(NodeChange.Order);
        }
    }

    /// <summary>Set it if the children overlap and the first one is on top. Tab then moves from the front to the back.</summary>
    public bool FirstOnTop { get; set; }

    public void ToFront() => Index = int.MaxValue;

    public void ToBack() => Index = 0;

    /// <summary>Moves the object and all below it to another parent. With keepPlace, its place on the screen stays the same.</summary>
    public void SetParent(Node? parent, bool keepPlace = false)
    {
        if (Parent == parent)
            return;
        if (ending || parent is { ending: true })
            return;
        for (var above = parent; above is not null; above = above.Parent)
            if (above == this)
                throw new InvalidOperationException($"{Name} can't stand below itself.");
        var place = keepPlace ? Rect.ToWorld : default;
        var size = Rect.Size;
        if (Parent is not null)
            Touch(NodeChange.Gone);
        Parent?.children.Remove(this);
        Parent = parent;
        parent?.children.Add(this);
        Rect.ParentChanged();
        if (keepPlace)
            Rect.KeepPlace(place, size);
        if (parent?.World is { } world)
            Wake(world);
        else if (World is not null)
            Sleep();
        Touch(NodeChange.Shown);
    }

    /// <summary>Adds a component. If the object is active, <see cref="Component.OnCreated"/> is called at once; to set fields before that,
    /// use the overload with a function.</summary>
    public T Add<T>()
        where T : Component, new() => Add(new T());

    /// <summary>Adds a component, and sets its fields before its first step.</summary>
    public T Add<T>(Action<T> set)
        where T : Component, new()
    {
        var component = new T { Node = this };
        set(component);
        return Add(component);
    }

    /// <summary>Adds an existing component.</summary>
    public T Add<T>(T component)
        where T : Component
    {
        component.Node = this;
        components.Add(component);
        Touch(component is Canvas or CanvasGroup or Mask ? NodeChange.Veil : NodeChange.Look);
        if (World is not null && ActiveInTree)
            World.LifeCycle.Refresh(World, component);
        return component;
    }

    public Component Add(Type type) => Add((Component)Activator.CreateInstance(type)!);

    internal void Remove(Component component)
    {
        if (!components.Remove(component))
            return;
        Touch(component is Canvas or CanvasGroup or Mask ? NodeChange.Veil : NodeChange.Look);
        LifeCycle.End(this, component);
    }

    /// <summary>The object's first component of this class or interface, or null.</summary>
    public T? Get<T>()
        where T : class
    {
        foreach (var component in components)
            if (component is T found)
                return found;
        return null;
    }

    /// <summary>The first component of this type on this object or the nearest one above it.</summary>
    public T? GetAbove<T>()
        where T : class
    {
        for (var node = this; node is not null; node = node.Parent)
            if (node.Get<T>() is { } found)
                return found;
        return null;
    }

    /// <summary>The first component of this type on this object or below it, searched depth first.</summary>
    public T? GetBelow<T>(bool inactiveToo = true)
        where T : class
    {
        if (!inactiveToo && !active)
            return null;
        if (Get<T>() is { } own)
            return own;
        foreach (var child in children)
            if (child.GetBelow<T>(inactiveToo) is { } found)
                return found;
        return null;
    }

    /// <summary>All components of this type on this object and below it, depth first.</summary>
    public List<T> GetAllBelow<T>(bool inactiveToo = true)
        where T : class
    {
        var found = new List<T>();
        CollectBelow(found, inactiveToo);
        return found;
    }

    /// <summary>Like <see cref="GetAllBelow"/>, but adds to an existing list, which can be reused.</summary>
    public void CollectBelow<T>(List<T> found, bool inactiveToo = true)
        where T : class
    {
        if (!inactiveToo && !active)
            return;
        for (var i = 0; i < components.Count; i++)
            if (components[i] is T match)
                found.Add(match);
        for (var i = 0; i < children.Count; i++)
            children[i].CollectBelow(found, inactiveToo);
    }

    /// <summary>Finds a child by its name, or a descendant by a path of names separated by "/".</summary>
    public Node? Find(string path)
    {
        var slash = path.IndexOf('/');
        var name = slash < 0 ? path : path[..slash];
        foreach (var child in children)
        {
            if (child.Name != name)
                continue;
            if (slash < 0)
                return child;
            if (child.Find(path[(slash + 1)..]) is { } found)
                return found;
        }
        return null;
    }

    /// <summary>The first object with this name: this one or one below it.</summary>
    public Node? FindBelow(string name)
    {
        if (Name == name)
            return this;
        foreach (var child in children)
            if (child.FindBelow(name) is { } found)
                return found;
        return null;
    }

    /// <summary>Calls the method with this name on all components that have it, on this object and all active ones below.
    /// It's no error if there are none.</summary>
    public void Broadcast(string message, object? argument = null)
    {
        if (!active)
            return;
        Messages.Send(this, message, argument);
        for (var i = 0; i < children.Count; i++)
            children[i].Broadcast(message, argument);
    }

    /// <summary>Destroys the object and all below it immediately.</summary>
    public void Destroy()
    {
        if (ending)
            return;
        Touch(NodeChange.Gone);
        EndTree();
        Parent?.children.Remove(this);
        Parent?.Rect.ChildrenChanged();
        Parent = null;
    }

    public void DestroyChildren()
    {
        for (var i = children.Count - 1; i >= 0; i--)
            if (i < children.Count)
                children[i].Destroy();
    }

    public override string ToString() => Path;

    internal void Wake(World world)
    {
        if (World != world)
            SetWorld(world);
        UpdateActive(active && (Parent?.ActiveInTree ?? true));
    }

    private void Sleep()
    {
        UpdateActive(false);
        SetWorld(null);
    }

    private void SetWorld(World? world)
    {
        World = world;
        foreach (var child in children)
            child.SetWorld(world);
    }

    private void UpdateActive(bool now)
    {
        if (ActiveInTree == now)
            return;
        ActiveInTree = now;
        var world = World;
        if (world is null)
            return;
        if (!now)
            RoutineRunner.StopAll(this);
        // The components may add, remove or switch objects during this loop, so it runs over copies. New objects are activated when they are added.
        foreach (var component in components.ToArray())
            if (ActiveInTree == now)
                world.LifeCycle.Refresh(world, component);
        foreach (var child in children.ToArray())
            if (ActiveInTree == now && child.Parent == this)
                child.UpdateActive(now && child.active);
    }

    private void EndTree()
    {
        ending = true;
        while (children.Count > 0)
        {
            var last = children[^1];
            children.RemoveAt(children.Count - 1);
            last.EndTree();
            last.Parent = null;
        }
        if (World is not null)
            RoutineRunner.StopAll(this);
        ActiveInTree = false;
        for (var i = components.Count - 1; i >= 0; i--)
            LifeCycle.End(this, components[i]);
        Destroyed = true;
    }

    /// <summary>Reports a change of this object to the painter and the layout.</summary>
    internal void Touch(NodeChange change)
    {
        if (change is NodeChange.Shown or NodeChange.Order or NodeChange.Gone)
            Parent?.Rect.ChildrenChanged();
        ChangeTracker.Note(this, change);
        if (World is { } world && change != NodeChange.Look)
            world.Changes++;
    }
}
