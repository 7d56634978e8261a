namespace Gridwise.DevPanel;

/// <summary>A component with a page of its own in the developer panel.</summary>
public interface IControlPanelDrawer
{
    /// <summary>Once, before the page is first drawn.</summary>
    void Init();

    /// <summary>Each time the panel is drawn while the page is open.</summary>
    void Draw(SkiaSharp.SKRect area);
}
