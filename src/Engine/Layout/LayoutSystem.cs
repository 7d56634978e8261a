namespace Gridwise.Engine;

/// <summary>Brings groups and fitted objects up to date: once a frame where something has changed, or at once on request.</summary>
public sealed class LayoutSystem
{
    /// <summary>Layouts that change each other settle within a few rounds, or never.</summary>
    private const int MostRounds = 4;

    private readonly World world;
    private readonly HashSet<Node> changed = [];
    private readonly List<Node> roots = [];
    private Node? building;

    internal LayoutSystem(World world) => this.world = world;

    /// <summary>Says that what an object would like has changed, such as its text.</summary>
    public static void Changed(Node? node) => node?.World?.Layout.Mark(node);

    /// <summary>Lays out an object and all below it, now, on screen or not.</summary>
    public static void RebuildNow(Node node)
    {
        var layout = node.World?.Layout;
        var outer = layout?.building;
        if (layout is not null) layout.building = node;
        try
        {
            Measure(node, LayoutAxis.Horizontal);
            Arrange(node, LayoutAxis.Horizontal);
            Measure(node, LayoutAxis.Vertical);
            Arrange(node, LayoutAxis.Vertical);
        }
        finally
        {
            if (layout is not null) layout.building = outer;
        }
    }

    /// <summary>What an object asks for along one axis: its own wishes first, then its group's, then its text's or picture's.</summary>
    public static LayoutWish WishOf(Node node, LayoutAxis axis)
    {
        float? minimum = null, preferred = null, flexible = null;
        if (node.Get<LayoutItem>() is { Enabled: true } item)
        {
            var across = axis == LayoutAxis.Horizontal;
            minimum = across ? item.MinimumWidth : item.MinimumHeight;
            preferred = across ? item.PreferredWidth : item.PreferredHeight;
            flexible = across ? item.FlexibleWidth : item.FlexibleHeight;
        }
        LayoutWish content = default;
        if (node.Get<LayoutGroup>() is { Enabled: true } group) content = group.WishFor(axis);
        for (var i = 0; i < node.Components.Count; i++)
        {
            if (node.Components[i] is not IPreferredSize sized || !node.Components[i].Enabled) continue;
            var size = axis == LayoutAxis.Horizontal ? sized.PreferredWidth : sized.PreferredHeight(node.Rect.Size.X);
            content = content with { Preferred = Math.Max(content.Preferred, size) };
        }
        var least = minimum ?? content.Minimum;
        return new LayoutWish(least, Math.Max(least, preferred ?? content.Preferred), flexible ?? content.Flexible);
    }

    private void Mark(Node node)
    {
        var root = RootOf(node);
        if (root is null || building is not null && RootOf(building) == root) return;
        changed.Add(root);
    }

    internal void Update()
    {
        for (var round = 0; changed.Count > 0 && round < MostRounds; round++)
        {
            roots.Clear();
            roots.AddRange(changed);
            changed.Clear();
            foreach (var root in roots)
            {
                try
                {
                    if (root.ActiveInTree) RebuildNow(root);
                }
                catch (Exception exception)
                {
                    world.Log.Error($"{root}, layout", exception);
                }
            }
        }
    }

    /// <summary>The highest object whose layout depends on this one, or null if none does.</summary>
    private static Node? RootOf(Node node)
    {
        var root = Arranges(node) ? node : null;
        for (var above = node.Parent; above is not null && Arranges(above); above = above.Parent) root = above;
        return root;
    }

    private static bool Arranges(Node node)
    {
        for (var i = 0; i < node.Components.Count; i++)
            if (node.Components[i] is LayoutGroup { Enabled: true } or FitContent { Enabled: true }) return true;
        return false;
    }

    private static void Measure(Node node, LayoutAxis axis)
    {
        for (var i = 0; i < node.Children.Count; i++)
            if (node.Children[i].Active) Measure(node.Children[i], axis);
        if (node.Get<LayoutGroup>() is not { Enabled: true } group) return;
        if (axis == LayoutAxis.Horizontal) group.MeasureWidth();
        else group.MeasureHeight();
    }

    private static void Arrange(Node node, LayoutAxis axis)
    {
        if (node.Get<FitContent>() is { Enabled: true } fit) fit.Apply(axis);
        if (node.Get<LayoutGroup>() is { Enabled: true } group)
        {
            if (axis == LayoutAxis.Horizontal) group.ArrangeAcross();
            else group.ArrangeDown();
        }
        for (var i = 0; i < node.Children.Count; i++)
            if (node.Children[i].Active) Arrange(node.Children[i], axis);
    }
}
