using System.Numerics;

namespace Gridwise.Engine;

/// <summary>Makes the controls below it one list for the keyboard: Tab enters and leaves it, and the arrows lead from one to the next.</summary>
public sealed class ArrowList : Component
{
    /// <summary>Where Tab enters: the control that had the keyboard last, or the one that the screen points at.</summary>
    public Node? Entrance { get; set; }

    /// <summary>At the end of a row, the next row goes on. Not where that is a way out: a key too many would take it.</summary>
    public bool RowsGoOn { get; set; } = true;

    internal static ArrowList? Around(Node control) => control.Parent?.GetAbove<ArrowList>();

    /// <summary>The one control of the list at which Tab stops.</summary>
    internal Selectable StopAmong(List<Selectable> stops) =>
        stops.Find(stop => stop.Node == Entrance && Around(stop.Node) == this) ?? stops.Find(stop => Around(stop.Node) == this)!;

    /// <summary>The nearest control on that side.</summary>
    internal Node? FindBeside(Node from, Vector2 way, List<Selectable> stops)
    {
        var own = stops.FindAll(stop => Around(stop.Node) == this).ConvertAll(static stop => stop.Node);
        var there = own.FindAll(other => Vector2.Dot(other.Centre - from.Centre, way) > 1);
        if (there.Where(IsInLine).MinBy(Distance) is { } next) return next;
        return way.X == 0 ? there.MinBy(Distance) : RowsGoOn ? own.ElementAtOrDefault(own.IndexOf(from) + (int)way.X) : null;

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
