namespace Gridwise.Ui;

/// <summary>The background of a screen without a wide sheet. In a narrow window, it extends to the window's lower edge.</summary>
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
