using System.Numerics;

namespace Gridwise.Ui;

/// <summary>Brings what opens and was drawn for the page to its place on the wide sheet, enlarged with it.</summary>
public sealed class WidePlace : Component
{
    /// <summary>A point of the page, from its top left corner, that comes to lie on a point of the wide sheet.</summary>
    public required Vector2 OnPage { get; set; }

    public required Vector2 OnSheet { get; init; }

    /// <summary>What is higher gets smaller, in units of the sheet.</summary>
    public float Highest { get; init; } = float.MaxValue;

    /// <summary>Where it lies on a page that is longer than drawn: 0 as far below its head, 1 as far above its foot.</summary>
    public float Down { get; init; } = 0.5f;

    /// <summary>What it hangs on, if it is for heads of both kinds: it stays where it was drawn while that stands on the page.</summary>
    public Func<Node?>? Head { get; init; }

    /// <summary>A page of its own for what gets such a place: that is moved as a whole.</summary>
    public static Node Layer(Node parent) => Node.At("Place", parent, 0, 0, World.Width, World.Height);

    /// <summary>For what stands in the middle of both sheets.</summary>
    /// <param name="onPage">How far below the page's top edge its own middle is.</param>
    public static WidePlace InMiddle(float onPage, float highest = float.MaxValue) => new() { Highest = highest, OnPage = new(World.Width / 2, onPage), OnSheet = new(WideSheet.Width / 2, WideSheet.Height / 2) };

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
        // The head that it belongs to may be enlarged itself.
        layer.Scale = new Vector2(scale / layer.Node.Parent!.Rect.ToWorld.M11);
        layer.WorldPosition = place with { Y = World.Height - place.Y };
    }
}
