using System.Numerics;

namespace Gridwise.Ui;

/// <summary>A layer with the size and units of the page in a tall window, and of the wide sheet in a wide one.
/// Its parts are visible in both, and are moved when the window changes.</summary>
public sealed class SheetLayer : ResponsiveLayout
{
    /// <param name="parent">The parent, whose top left corner has to be the page's.</param>
    public static SheetLayer Build(string name, Node parent, bool staysShort = false)
    {
        var node = Node.At(name, parent, 0, 0, World.Width, World.Height);
        node.Rect.Pivot = new Vector2(0, 1);
        node.Rect.AnchoredPosition = default;
        return node.Add(new SheetLayer { StaysShort = staysShort });
    }

    /// <summary>Whether the layer keeps the page's usual height in a narrow window, and is centred there.</summary>
    public bool StaysShort { get; init; }

    protected override void LayGround()
    {
        var corner = WideSheet.IsShown ? WideSheet.ToPage(0, 0) : new(0, StaysShort ? World.Longer / 2 : 0);
        Rect.Place(
            corner.X,
            corner.Y,
            WideSheet.IsShown ? WideSheet.Width : World.Width,
            WideSheet.IsShown ? WideSheet.Height : World.Height + (StaysShort ? 0 : World.Longer)
        );
        Rect.Scale = new Vector2(WideSheet.Scale);
    }
}
