using System.Numerics;
using SkiaSharp;

namespace Gridwise.Engine;

/// <summary>Follows the tree on behalf of all who keep a picture of it: finds what changed since the last look and marks its old and its new place.</summary>
internal sealed class ChangeTracker(World world)
{
    private static readonly SKRect All = new(0, 0, World.Width, World.Height);

    private readonly List<DirtyArea> pictures = [];

    /// <summary>Marks every change in this area from now on, in canvas units from the top left corner.</summary>
    public void Follow(DirtyArea picture) => pictures.Add(picture);

    public void Forget(DirtyArea picture) => pictures.Remove(picture);

    /// <summary>Notes a change. What it costs does not depend on how much stands below the object.</summary>
    public static void Note(Node node, NodeChange change)
    {
        if (change == NodeChange.Gone)
        {
            Leave(node);
            return;
        }
        node.Footprint.Stale |= change == NodeChange.Look ? Stale.Look : Stale.Whole;
        Spread(node.Parent, Stale.Below);
    }

    /// <summary>Brings all footprints up to date and marks what differs.</summary>
    public void Update()
    {
        if (world.Root.Footprint.Stale != Stale.None) Visit(world.Root, Matrix3x2.Identity, All, true, null, Matrix3x2.Identity, false);
    }

    /// <summary>Brings the footprints of one part up to date, seen or not.</summary>
    public void Update(Node top)
    {
        Update();
        var print = top.Footprint;
        if (print.Seen && print.Stale == Stale.None) return;
        // What the world doesn't show is marked as a whole when it comes back, so nothing is lost by looking at it now,
        // save in the pictures kept of what stands above.
        for (var above = top; above is not null; above = above.Parent) above.Footprint.Kept?.Spoil();
        print.ReadComponents(top);
        print.Size = top.Rect.Size;
        print.Measure();
        for (var i = 0; i < top.Children.Count; i++) Visit(top.Children[i], Matrix3x2.Identity, All, false, null, Matrix3x2.Identity, true);
        GatherBounds(top);
        if (!print.Seen) print.Stale |= Stale.Whole | Stale.Look;
    }

    private static void Spread(Node? from, Stale stale)
    {
        for (var above = from; above is not null; above = above.Parent)
        {
            var print = above.Footprint;
            if ((print.Stale & stale) == stale) return;
            print.Stale |= stale;
        }
    }

    /// <summary>An object leaves its place now: what it covers is only known until then.</summary>
    private static void Leave(Node node)
    {
        var print = node.Footprint;
        if (node.Parent is { } parent)
        {
            parent.Footprint.Stale |= Stale.Bounds;
            Spread(parent, Stale.Below);
        }
        if (!print.Seen) return;
        print.Seen = false;
        print.Stale |= Stale.Look | Stale.Whole;
        var world = node.World;
        var place = print.ToParent;
        for (var above = node.Parent; above is not null; above = above.Parent)
        {
            var higher = above.Footprint;
            higher.Kept?.Mark(place.Map(print.Whole), true);
            if (!higher.Seen) return;
            if (above == world?.Root)
            {
                world.Tracker.Mark(place.Map(print.Whole), All);
                return;
            }
            place *= higher.ToParent;
        }
    }

    /// <summary>Looks at an object after a change. Answers whether it covers anything else now.</summary>
    /// <param name="node">The object.</param>
    /// <param name="above">From the parent's painting space to the canvas.</param>
    /// <param name="clip">What the masks above leave of the canvas.</param>
    /// <param name="marks">Whether the canvas is still to be marked: not below what is marked as a whole.</param>
    /// <param name="kept">The nearest kept picture above, which is marked in any case.</param>
    /// <param name="inKept">From the parent's painting space into that picture's.</param>
    /// <param name="moved">The parent has another size, which may move or stretch this.</param>
    private bool Visit(Node node, in Matrix3x2 above, in SKRect clip, bool marks, KeptPicture? kept, in Matrix3x2 inKept, bool moved)
    {
        var print = node.Footprint;
        var stale = print.Stale;
        if (stale == Stale.None && !moved) return false;
        if (!node.Active && !print.Seen) return false;
        if ((stale & (Stale.Look | Stale.Whole)) != 0) print.ReadComponents(node);
        var isRoot = node == world.Root;
        if (!node.Active || print.Canvas is { Enabled: false } || print.Opacity <= 0)
        {
            // What lies below keeps its marks until it is shown again.
            print.Stale |= Stale.Look | Stale.Whole;
            if (!print.Seen) return false;
            print.Seen = false;
            print.Kept?.Spoil();
            Mark(print.Whole, print.ToParent * above, clip, marks, kept, print.ToParent * inKept);
            return true;
        }

        var toParent = isRoot ? Matrix3x2.Identity : Plane.ToParent(node);
        var size = node.Rect.Size;
        var resized = size != print.Size;
        var whole = !print.Seen || resized || (stale & Stale.Whole) != 0 || toParent != print.ToParent;
        var look = (stale & Stale.Look) != 0;
        if (print.Seen)
        {
            if (whole) Mark(print.Whole, print.ToParent * above, clip, marks, kept, print.ToParent * inKept);
            else if (look) Mark(print.Own, print.ToParent * above, clip, marks, kept, print.ToParent * inKept);
        }
        print.Stale = Stale.None;
        print.Seen = true;
        print.ToParent = toParent;
        print.Size = size;
        if (resized) print.Kept?.Spoil();
        else if (look) print.Kept?.Mark(print.Own, true);
        if (look || whole) print.Measure();

        var toCanvas = toParent * above;
        var toKept = toParent * inKept;
        var reached = whole || look || (stale & Stale.Bounds) != 0;
        if (whole || (stale & Stale.Below) != 0)
        {
            var inner = print.Mask is null ? clip : Plane.Common(clip, toCanvas.Map(print.Frame));
            var nearest = print.Kept ?? kept;
            var toNearest = print.Kept is null ? toKept : Matrix3x2.Identity;
            print.Kept?.StandsIn(kept, toKept);
            for (var i = 0; i < node.Children.Count; i++)
                reached |= Visit(node.Children[i], toCanvas, inner, marks && !whole, nearest, toNearest, resized);
        }
        if (reached) GatherBounds(node);
        if (whole) Mark(print.Whole, toCanvas, clip, marks, kept, toKept);
        else if (look) Mark(print.Own, toCanvas, clip, marks, kept, toKept);
        if (look) print.Kept?.Mark(print.Own, true);
        return reached;
    }

    private static void GatherBounds(Node node)
    {
        var print = node.Footprint;
        var below = SKRect.Empty;
        for (var i = 0; i < node.Children.Count; i++)
        {
            var child = node.Children[i].Footprint;
            if (child.Seen && child.Whole.Has()) below = Plane.Around(below, child.ToParent.Map(child.Whole));
        }
        if (print.Mask is not null) below = Plane.Common(below, print.Frame);
        print.Whole = Plane.Around(print.Own, below);
    }

    private void Mark(in SKRect rect, in Matrix3x2 toCanvas, in SKRect clip, bool marks, KeptPicture? kept, in Matrix3x2 toKept)
    {
        if (!rect.Has()) return;
        if (marks) Mark(toCanvas.Map(rect), clip);
        kept?.Mark(toKept.Map(rect));
    }

    private void Mark(in SKRect rect, in SKRect clip)
    {
        var seen = Plane.Common(rect, clip);
        foreach (var picture in pictures) picture.Add(seen);
    }
}
