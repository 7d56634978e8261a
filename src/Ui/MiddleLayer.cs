namespace Gridwise.Ui;

/// <summary>A layer of the page's usual size, which is centred vertically in a narrow window, like popups.</summary>
public sealed class MiddleLayer : Component
{
    public static Node Build(Node page)
    {
        var layer = Node.Filling("Middle", page);
        layer.Add<MiddleLayer>();
        return layer;
    }

    protected override void OnCreated()
    {
        World.ViewChanged += Follow;
        Follow();
    }

    protected override void OnDestroyed() => World.ViewChanged -= Follow;

    private void Follow() => Rect.Place(0, World.Longer / 2, World.Width, World.Height);
}
