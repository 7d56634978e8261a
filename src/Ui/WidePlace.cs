using System.Numerics;

namespace Gridwise.Ui;

/// <summary>Moves something that was designed for the page, such as a popup, to its place on the wide sheet, and enlarges it to the sheet's scale.</summary>
public sealed class WidePlace : Component
{
    /// <summary>A point of the page, from its top left corner. On the wide sheet, it is moved to <see cref="OnSheet"/>.</summary>
    public required Vector2 OnPage { get; set; }

    public required Vector2 OnSheet { get; init; }

    /// <summary>The maximum height in units of the wide sheet. Higher objects are shrunk.</summary>
    public float Highest { get; init; } = float.MaxValue;

    /// <summary>The vertical position on a page that is higher than usual: 0 keeps the distance to the top, 1 to the bottom.</summary>
    public float Down { get; init; } = 0.5f;

    /// <summary>Finds the header that the object belongs to. The object is only moved if the header is on the wide sheet.</summary>
    public Func<Node?>? Head { get; init; }

    /// <summary>Creates the parent layer that such an object needs, as the layer is moved as a whole.</summary>
    public static Node Layer(Node parent) => Node.At("Place", parent, 0, 0, World.Width, World.Height);

    /// <summary>Creates a place in the centre of both the page and the wide sheet.</summary>
    /// <param name="onPage">The distance from the page's top to the object's centre.</param>
    public static WidePlace InMiddle(float onPage, float highest = float.MaxValue) =>
        new()
        {
            Highest = highest,
            OnPage = new(World.Width / 2, onPage),
            OnSheet = new(WideSheet.Width / 2, WideSheet.Height / 2),
        };

    protected override void OnCreated() => World.ViewChanged += Follow;

    protected override void OnDestroyed() => World.ViewChanged -= Follow;

    protected override void OnEnabled() => Follow();

    protected override void OnResized() => Follow();

    private void Follow()
    {
        var layer = Node.Parent!.Rect;
        if (!WideSheet.IsShown || Head is not null && !(Head()?.Centre.X > World.Width))
        {
            layer.Scale = Vector2.One;
            layer.Place(0, Head is null ? Down * World.Longer : 0, World.Width, World.Height);
            return;
        }
        var scale = WideSheet.Scale * Math.Min(1, Highest / Rect.Height);
        var middle = new Vector2(World.Width, World.Height) / 2;
        var place = WideSheet.ToPage(OnSheet.X, OnSheet.Y) - (OnPage - middle) * scale;
        // The header, and so this layer's parent, may already be enlarged.
        layer.Scale = new Vector2(scale / layer.Node.Parent!.Rect.ToWorld.M11);
        layer.WorldPosition = place with { Y = World.Height - place.Y };
    }
}
