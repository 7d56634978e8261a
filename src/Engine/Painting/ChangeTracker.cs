using System.Numerics;
using SkiaSharp;

namespace Gridwise.Engine;

/// <summary>Finds what has changed in the tree since the last frame, and marks the old and new area of each changed object in all pictures that show the
/// tree.</summary>
internal sealed class ChangeTracker(World world)
{
    private readonly List<DirtyArea> pictures = [];

    /// <summary>Marks all further changes in this picture, in canvas units from the top left corner.</summary>
    public void Follow(DirtyArea picture) => pictures.Add(picture);

    public void Forget(DirtyArea picture) => pictures.Remove(picture);

    /// <summary>Records a change of an object. The cost doesn't depend on the number of objects below it.</summary>
    public static void Note(Node node, NodeChange change)
    {
        if (change == NodeChange.Gone)
        {
            Leave(node);
            return;
        }
        node.PaintedState.Stale |= change == NodeChange.Look ? Stale.Look : Stale.Whole;
        Spread(node.Parent, Stale.Below);
    }

    /// <summary>Updates all footprints, and marks the areas that have changed.</summary>
    public void Update()
    {
        if (world.Root.PaintedState.Stale != Stale.None)
            Visit(world.Root, new InheritedState(Matrix3x2.Identity, world.View, true, null, Matrix3x2.Identity, false));
    }

    /// <summary>Updates the footprints of one part of the tree, even if it isn't visible.</summary>
    public void Update(Node top)
    {
        Update();
        var print = top.PaintedState;
        if (print.Seen && print.Stale == Stale.None)
            return;
        // A hidden part is marked as a whole when it is shown again, so updating it now loses no changes,
        // except in the cached pictures of the objects above, which are therefore discarded.
        for (var above = top; above is not null; above = above.Parent)
            above.PaintedState.Cached?.Invalidate();
        print.ReadComponents(top);
        print.Size = top.Rect.Size;
        print.Measure();
        var around = new InheritedState(Matrix3x2.Identity, world.View, false, null, Matrix3x2.Identity, true);
        for (var i = 0; i < top.Children.Count; i++)
            Visit(top.Children[i], around);
        GatherBounds(top);
        if (!print.Seen)
            print.Stale |= Stale.Whole | Stale.Look;
    }

    private static void Spread(Node? from, Stale stale)
    {
        for (var above = from; above is not null; above = above.Parent)
        {
            var print = above.PaintedState;
            if ((print.Stale & stale) == stale)
                return;
            print.Stale |= stale;
        }
    }

    /// <summary>Marks the area of an object that is about to be removed. Afterwards, it would be unknown.</summary>
    private static void Leave(Node node)
    {
        var print = node.PaintedState;
        if (node.Parent is { } parent)
        {
            parent.PaintedState.Stale |= Stale.Bounds;
            Spread(parent, Stale.Below);
        }
        if (!print.Seen)
            return;
        print.Seen = false;
        print.Stale |= Stale.Look | Stale.Whole;
        var world = node.World;
        var place = print.ToParent;
        for (var above = node.Parent; above is not null; above = above.Parent)
        {
            var higher = above.PaintedState;
            higher.Cached?.Mark(place.Map(print.Whole), true);
            if (!higher.Seen)
                return;
            if (above == world?.Root)
            {
                world.Tracker.Mark(place.Map(print.Whole), world.View);
                return;
            }
            place *= higher.ToParent;
        }
    }

    /// <summary>Updates an object after a change. Returns whether its bounds have changed.</summary>
    private bool Visit(Node node, in InheritedState around)
    {
        var print = node.PaintedState;
        var stale = print.Stale;
        if (stale == Stale.None && !around.Resized)
            return false;
        if (!node.Active && !print.Seen)
            return false;
        if ((stale & (Stale.Look | Stale.Whole)) != 0)
            print.ReadComponents(node);
        if (!node.Active || print.Canvas is { Enabled: false } || print.Opacity <= 0)
            return Hide(print, around);

        var toParent = node == world.Root ? Matrix3x2.Identity : Plane.ToParent(node);
        var size = node.Rect.Size;
        var resized = size != print.Size;
        var whole = !print.Seen || resized || (stale & Stale.Whole) != 0 || toParent != print.ToParent;
        var look = (stale & Stale.Look) != 0;
        if (print.Seen)
            Mark(print, whole, look, around);
        print.Stale = Stale.None;
        print.Seen = true;
        print.ToParent = toParent;
        print.Size = size;
        if (resized)
            print.Cached?.Invalidate();
        else if (look)
            print.Cached?.Mark(print.Own, true);
        if (look || whole)
            print.Measure();

        var reached = whole || look || (stale & Stale.Bounds) != 0;
        if (whole || (stale & Stale.Below) != 0)
            reached |= VisitChildren(node, around, whole, resized);
        if (reached)
            GatherBounds(node);
        Mark(print, whole, look, around);
        if (look)
            print.Cached?.Mark(print.Own, true);
        return reached;
    }

    private bool VisitChildren(Node node, in InheritedState around, bool marked, bool resized)
    {
        var print = node.PaintedState;
        var toCanvas = print.ToParent * around.ToCanvas;
        var toKept = print.ToParent * around.ToKept;
        print.Cached?.SetOuter(around.Kept, toKept);
        var inside = new InheritedState(
            toCanvas,
            print.Mask is null ? around.Clip : Plane.Common(around.Clip, toCanvas.Map(print.Frame)),
            around.Marks && !marked,
            print.Cached ?? around.Kept,
            print.Cached is null ? toKept : Matrix3x2.Identity,
            resized
        );
        var reached = false;
        for (var i = 0; i < node.Children.Count; i++)
            reached |= Visit(node.Children[i], inside);
        return reached;
    }

    /// <summary>Handles an object that is no longer visible. The objects below keep their change marks until they are shown again.</summary>
    private bool Hide(PaintedState print, in InheritedState around)
    {
        print.Stale |= Stale.Look | Stale.Whole;
        if (!print.Seen)
            return false;
        print.Seen = false;
        print.Cached?.Invalidate();
        Mark(print, true, false, around);
        return true;
    }

    private static void GatherBounds(Node node)
    {
        var print = node.PaintedState;
        var below = SKRect.Empty;
        for (var i = 0; i < node.Children.Count; i++)
        {
            var child = node.Children[i].PaintedState;
            if (child.Seen && child.Whole.Has())
                below = Plane.Around(below, child.ToParent.Map(child.Whole));
        }
        if (print.Mask is not null)
            below = Plane.Common(below, print.Frame);
        print.Whole = Plane.Around(print.Own, below);
    }

    /// <summary>Marks the area where an object was last visible: either including everything below it, or only its own graphics.</summary>
    private void Mark(PaintedState print, bool whole, bool look, in InheritedState around)
    {
        var rect =
            whole ? print.Whole
            : look ? print.Own
            : SKRect.Empty;
        if (!rect.Has())
            return;
        if (around.Marks)
            Mark((print.ToParent * around.ToCanvas).Map(rect), around.Clip);
        around.Kept?.Mark((print.ToParent * around.ToKept).Map(rect));
    }

    private void Mark(in SKRect rect, in SKRect clip)
    {
        var seen = Plane.Common(rect, clip);
        foreach (var picture in pictures)
            picture.Add(seen);
    }

    /// <summary>What an object inherits from those above it.</summary>
    /// <param name="ToCanvas">Converts from the parent's painting space to the canvas.</param>
    /// <param name="Clip">The part of the canvas that the masks above leave visible.</param>
    /// <param name="Marks">Whether changes still have to be marked on the canvas. False below an object that is marked as a whole.</param>
    /// <param name="Kept">The nearest cached picture above. Changes are always marked in it.</param>
    /// <param name="ToKept">Converts from the parent's painting space to that of the cached picture.</param>
    /// <param name="Resized">Whether the parent's size has changed, which may move or resize its children.</param>
    private readonly record struct InheritedState(Matrix3x2 ToCanvas, SKRect Clip, bool Marks, CachedPicture? Kept, Matrix3x2 ToKept, bool Resized);
}
