namespace Gridwise.Engine;

/// <summary>Updates the sizes and positions of groups and of objects with <see cref="FitContent"/>: once per frame if something has changed,
/// or immediately on request.</summary>
public sealed class LayoutSystem
{
    /// <summary>The maximum number of passes. Layouts that affect each other are stable after a few passes, or never.</summary>
    private const int MostRounds = 4;

    private readonly World world;
    private readonly HashSet<Node> changed = [];
    private readonly List<Node> roots = [];
    private Node? building;

    internal LayoutSystem(World world) => this.world = world;

    /// <summary>Reports that an object's preferred size may have changed, for example because of a new text.</summary>
    public static void Changed(Node? node) => node?.World?.Layout.Mark(node);

    /// <summary>Updates the layout of an object and everything below it immediately, even if it isn't on screen.</summary>
    public static void RebuildNow(Node node)
    {
        var layout = node.World?.Layout;
        var outer = layout?.building;
        if (layout is not null)
            layout.building = node;
        try
        {
            Measure(node, LayoutAxis.Horizontal);
            Arrange(node, LayoutAxis.Horizontal);
            Measure(node, LayoutAxis.Vertical);
            Arrange(node, LayoutAxis.Vertical);
        }
        finally
        {
            if (layout is not null)
                layout.building = outer;
        }
    }

    /// <summary>The sizes that an object requests on one axis: from its <see cref="LayoutItem"/>, or else its group, or else its text or picture.</summary>
    public static SizeRequest RequestOf(Node node, LayoutAxis axis)
    {
        float? minimum = null;
        float? preferred = null;
        float? flexible = null;
        if (node.Get<LayoutItem>() is { Enabled: true } item)
        {
            var across = axis == LayoutAxis.Horizontal;
            minimum = across ? item.MinimumWidth : item.MinimumHeight;
            preferred = across ? item.PreferredWidth : item.PreferredHeight;
            flexible = across ? item.FlexibleWidth : item.FlexibleHeight;
        }
        SizeRequest content = default;
        if (node.Get<LayoutGroup>() is { Enabled: true } group)
            content = group.RequestFor(axis);
        for (var i = 0; i < node.Components.Count; i++)
        {
            if (node.Components[i] is not IPreferredSize sized || !node.Components[i].Enabled)
                continue;
            var size = axis == LayoutAxis.Horizontal ? sized.PreferredWidth : sized.PreferredHeight(node.Rect.Size.X);
            content = content with { Preferred = Math.Max(content.Preferred, size) };
        }
        var least = minimum ?? content.Minimum;
        return new SizeRequest(least, Math.Max(least, preferred ?? content.Preferred), flexible ?? content.Flexible);
    }

    private void Mark(Node node)
    {
        var root = RootOf(node);
        if (root is null || building is not null && RootOf(building) == root)
            return;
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
                    if (root.ActiveInTree)
                        RebuildNow(root);
                }
                catch (Exception exception)
                {
                    world.Log.Error($"{root}, layout", exception);
                }
            }
        }
    }

    /// <summary>The highest object whose layout depends on this one. Null if there is none.</summary>
    private static Node? RootOf(Node node)
    {
        var root = Arranges(node) ? node : null;
        for (var above = node.Parent; above is not null && Arranges(above); above = above.Parent)
            root = above;
        return root;
    }

    private static bool Arranges(Node node)
    {
        for (var i = 0; i < node.Components.Count; i++)
            if (node.Components[i] is LayoutGroup { Enabled: true } or FitContent { Enabled: true })
                return true;
        return false;
    }

    private static void Measure(Node node, LayoutAxis axis)
    {
        for (var i = 0; i < node.Children.Count; i++)
            if (node.Children[i].Active)
                Measure(node.Children[i], axis);
        if (node.Get<LayoutGroup>() is not { Enabled: true } group)
            return;
        if (axis == LayoutAxis.Horizontal)
            group.MeasureWidth();
        else
            group.MeasureHeight();
    }

    private static void Arrange(Node node, LayoutAxis axis)
    {
        if (node.Get<FitContent>() is { Enabled: true } fit)
            fit.Apply(axis);
        if (node.Get<LayoutGroup>() is { Enabled: true } group)
        {
            if (axis == LayoutAxis.Horizontal)
                group.ArrangeAcross();
            else
                group.ArrangeDown();
        }
        for (var i = 0; i < node.Children.Count; i++)
            if (node.Children[i].Active)
                Arrange(node.Children[i], axis);
    }
}
