namespace Gridwise.Ui;

/// <summary>The ground of a screen that is drawn on the page alone. In a narrow window it goes on to the window's foot.</summary>
public sealed class PageGround : Component
{
    public static Panel Build(Node page, Color color)
    {
        var ground = Node.Filling("Ground", page);
        ground.ToBack();
        ground.Add<PageGround>();
        return ground.Add<Panel>(panel => panel.Color = color);
    }

    protected override void OnCreated()
    {
        World.ViewChanged += Reach;
        Reach();
    }

    protected override void OnDestroyed() => World.ViewChanged -= Reach;

    private void Reach() => Rect.Fill(bottom: World.Height - World.View.Bottom);
}
