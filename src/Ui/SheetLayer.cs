using System.Numerics;

namespace Gridwise.Ui;

/// <summary>A layer that is the page in a tall window and the wide sheet in a wide one, with its units. What hangs on it shows on both, and is laid anew when it turns.</summary>
public sealed class SheetLayer : LaidOnBoth
{
    /// <param name="parent">Begins at the page's top left corner.</param>
    public static SheetLayer Build(string name, Node parent, bool staysShort = false)
    {
        var node = Node.At(name, parent, 0, 0, World.Width, World.Height);
        node.Rect.Pivot = new Vector2(0, 1);
        node.Rect.AnchoredPosition = default;
        return node.Add(new SheetLayer { StaysShort = staysShort });
    }

    /// <summary>Keeps the page's usual length in a narrow window, and lies in its middle.</summary>
    public bool StaysShort { get; init; }

    protected override void LayGround()
    {
        var corner = WideSheet.IsShown ? WideSheet.ToPage(0, 0) : new(0, StaysShort ? World.Longer / 2 : 0);
        Rect.Place(corner.X, corner.Y, WideSheet.IsShown ? WideSheet.Width : World.Width, WideSheet.IsShown ? WideSheet.Height : World.Height + (StaysShort ? 0 : World.Longer));
        Rect.Scale = new Vector2(WideSheet.Scale);
    }
}
