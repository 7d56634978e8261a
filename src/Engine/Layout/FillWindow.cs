namespace Gridwise.Engine;

/// <summary>Keeps an object as large as the window. Its parent must have its top left corner at the page's.</summary>
internal sealed class FillWindow : Component
{
    /// <summary>The height at the page's top that stays free.</summary>
    public float Below { get; init; }

    protected internal override void OnCreated()
    {
        Reach();
        World.ViewChanged += Reach;
    }

    protected internal override void OnDestroyed() => World.ViewChanged -= Reach;

    private void Reach()
    {
        var view = World.View;
        var top = Below > 0 ? Below : view.Top;
        Rect.Place(view.Left, top, view.Width, view.Bottom - top);
    }
}
