/*
 * Turns node layout, where y points upwards, into painting coordinates, and tests rectangles to
 * decide what is painted. Matrices use the row vector order of System.Numerics, so a child's
 * matrix goes to the left of its parent's. ToSkia swaps the mixed terms, as Skia multiplies the
 * other way round. A rectangle without positive width and height counts as empty, which Has
 * detects.
 */
using System.Numerics;
using SkiaSharp;

namespace Gridwise.Engine;

/// <summary>Calculations with rectangles and matrices in painting space, where y points downwards.</summary>
internal static class Plane
{
    /// <summary>Converts from an object's painting space to its parent's.</summary>
    public static Matrix3x2 ToParent(Node node)
    {
        var rect = node.Rect;
        var local = rect.ToParent;
        var size = rect.Size;
        var parentMin = node.Parent?.Rect.LocalMin ?? Vector2.Zero;
        var parentHeight = node.Parent?.Rect.Size.Y ?? 0;
        // Take the object's top left corner in pivot space, and flip the y axis on both sides.
        var corner = Vector2.Transform(new Vector2(-rect.Pivot.X * size.X, (1 - rect.Pivot.Y) * size.Y), local) + rect.Shift;
        // Flipping y on both sides negates only M12 and M21. If the parent is 100 high with
        // LocalMin (-50, -50), a corner at (-40, 30) lands at x = 10 and y = 100 - 80 = 20.
        return new Matrix3x2(local.M11, -local.M12, -local.M21, local.M22, corner.X - parentMin.X, parentHeight - (corner.Y - parentMin.Y));
    }

    /// <summary>The bounding rectangle of a transformed rectangle.</summary>
    public static SKRect Map(this in Matrix3x2 matrix, in SKRect rect)
    {
        if (matrix.M12 == 0 && matrix.M21 == 0)
        {
            // A negative scale swaps the edges, so they are sorted again below.
            var x1 = rect.Left * matrix.M11 + matrix.M31;
            var x2 = rect.Right * matrix.M11 + matrix.M31;
            var y1 = rect.Top * matrix.M22 + matrix.M32;
            var y2 = rect.Bottom * matrix.M22 + matrix.M32;
            return new SKRect(Math.Min(x1, x2), Math.Min(y1, y2), Math.Max(x1, x2), Math.Max(y1, y2));
        }
        var a = Vector2.Transform(new Vector2(rect.Left, rect.Top), matrix);
        var b = Vector2.Transform(new Vector2(rect.Right, rect.Top), matrix);
        var c = Vector2.Transform(new Vector2(rect.Left, rect.Bottom), matrix);
        var d = Vector2.Transform(new Vector2(rect.Right, rect.Bottom), matrix);
        var min = Vector2.Min(Vector2.Min(a, b), Vector2.Min(c, d));
        var max = Vector2.Max(Vector2.Max(a, b), Vector2.Max(c, d));
        return new SKRect(min.X, min.Y, max.X, max.Y);
    }

    public static bool Has(this in SKRect rect) => rect.Right > rect.Left && rect.Bottom > rect.Top;

    /// <summary>
    /// Rectangles that only share an edge don't meet.
    /// </summary>
    public static bool Meets(this in SKRect a, in SKRect b) => a.Left < b.Right && b.Left < a.Right && a.Top < b.Bottom && b.Top < a.Bottom;

    public static bool Holds(this in SKRect a, in SKRect b) => a.Left <= b.Left && a.Top <= b.Top && a.Right >= b.Right && a.Bottom >= b.Bottom;

    /// <summary>
    /// Rectangles that lie apart give an inverted result, such as left 20 and right 10, so check it
    /// with Has.
    /// </summary>
    public static SKRect Common(in SKRect a, in SKRect b) =>
        new(Math.Max(a.Left, b.Left), Math.Max(a.Top, b.Top), Math.Min(a.Right, b.Right), Math.Min(a.Bottom, b.Bottom));

    /// <summary>
    /// An empty rectangle is ignored, so that its position can't stretch the result.
    /// </summary>
    public static SKRect Around(in SKRect a, in SKRect b)
    {
        if (!a.Has())
            return b;
        if (!b.Has())
            return a;
        return new SKRect(Math.Min(a.Left, b.Left), Math.Min(a.Top, b.Top), Math.Max(a.Right, b.Right), Math.Max(a.Bottom, b.Bottom));
    }

    public static SKMatrix ToSkia(this in Matrix3x2 matrix) => new(matrix.M11, matrix.M21, matrix.M31, matrix.M12, matrix.M22, matrix.M32, 0, 0, 1);
}
