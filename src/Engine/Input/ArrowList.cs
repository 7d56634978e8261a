using System.Numerics;

namespace Gridwise.Engine;

/// <summary>Makes the controls below it one list for the keyboard: Tab enters and leaves it, and the arrows lead from one to the next.</summary>
public sealed class ArrowList : Component
{
    /// <summary>Where Tab enters: the control that had the keyboard last, or the one that the screen points at.</summary>
    public Node? Entrance { get; set; }

    internal static ArrowList? Around(Node control) => control.Parent?.GetAbove<ArrowList>();

    /// <summary>The one control of the list at which Tab stops.</summary>
    internal Selectable StopAmong(List<Selectable> stops) =>
        stops.Find(stop => stop.Node == Entrance && Around(stop.Node) == this) ?? stops.Find(stop => Around(stop.Node) == this)!;

    /// <summary>The nearest control on that side. At the end of a row, the next row goes on.</summary>
    internal Node? FindBeside(Node from, Vector2 way, List<Selectable> stops)
    {
        var own = stops.FindAll(stop => Around(stop.Node) == this);
        var next = own.Where(stop => IsOn(stop.Node)).MinBy(stop => Distance(stop.Node))?.Node;
        if (next is not null || way.X == 0) return next;
        return own.ElementAtOrDefault(own.FindIndex(stop => stop.Node == from) + (int)way.X)?.Node;

        bool IsOn(Node other) => Vector2.Dot(other.Centre - from.Centre, way) > 1 && (way.X == 0 || Apart(other) < -1);

        float Distance(Node other)
        {
            var move = Vector2.Abs(other.Centre - from.Centre);
            return way.X != 0 ? move.X + move.Y / 8 : move.Y + move.X / 8 + Math.Max(0, Apart(other));
        }

        // How far the two lie apart across the way; below 0 for those that stand side by side.
        float Apart(Node other)
        {
            var move = Vector2.Abs(other.Centre - from.Centre);
            return way.X != 0 ? move.Y - (Extent(other).Y + Extent(from).Y) / 2 : move.X - (Extent(other).X + Extent(from).X) / 2;
        }
    }

    private static Vector2 Extent(Node node) => Vector2.Abs(node.Rect.ToCanvas(node.Rect.LocalMax) - node.Rect.ToCanvas(node.Rect.LocalMin));
}
