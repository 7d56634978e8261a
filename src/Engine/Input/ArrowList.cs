using System.Numerics;

namespace Gridwise.Engine;

/// <summary>Makes the controls below it a list for the keyboard: Tab enters and leaves the list, and the arrow keys move within it.</summary>
public sealed class ArrowList : Component
{
    /// <summary>The control that Tab enters the list at: the last one focused, or one set by the screen.</summary>
    public Node? Entrance { get; set; }

    /// <summary>Whether Left and Right continue in the next row.
    /// Turn it off if the next control closes the screen, so that one key press too many can't reach it.</summary>
    public bool RowsGoOn { get; set; } = true;

    internal static ArrowList? Around(Node control) => control.Parent?.GetAbove<ArrowList>();

    /// <summary>The only control of the list that Tab stops at.</summary>
    internal Selectable StopAmong(List<Selectable> stops) =>
        stops.Find(stop => stop.Node == Entrance && Around(stop.Node) == this) ?? stops.Find(stop => Around(stop.Node) == this)!;

    /// <summary>Finds the nearest control in a direction.</summary>
    internal Node? FindBeside(Node from, Vector2 way, List<Selectable> stops)
    {
        var own = stops.FindAll(stop => Around(stop.Node) == this).ConvertAll(static stop => stop.Node);
        var there = own.FindAll(other => Vector2.Dot(other.Centre - from.Centre, way) > 1);
        if (there.Where(IsInLine).MinBy(Distance) is { } next)
            return next;
        return way.X == 0 ? there.MinBy(Distance)
            : RowsGoOn ? own.ElementAtOrDefault(own.IndexOf(from) + (int)way.X)
            : null;

        bool IsInLine(Node other)
        {
            var apart = Vector2.Abs(other.Centre - from.Centre) - (Extent(other) + Extent(from)) / 2;
            return (way.X == 0 ? apart.X : apart.Y) < -1;
        }

        float Distance(Node other)
        {
            var move = Vector2.Abs(other.Centre - from.Centre);
            return way.X == 0 ? move.Y + move.X / 8 : move.X + move.Y / 8;
        }
    }

    private static Vector2 Extent(Node node) => Vector2.Abs(node.Rect.ToCanvas(node.Rect.LocalMax) - node.Rect.ToCanvas(node.Rect.LocalMin));
}
