using System.Numerics;
using SkiaSharp;

namespace Gridwise.Events.Jigsaw;

/// <summary>Cuts a picture into pieces that fit their neighbours alone. The cut is a byte for each piece, row by row: the kind of its left side, and above that of its top.</summary>
public static class JigsawGenerator
{
    /// <summary>The kind of one side. Its counterpart, on the neighbour, differs in one bit.</summary>
    public enum EdgeType
    {
        Out_A = 0,
        Out_B = 1,
        Out_C = 2,
        In_Bit = 8,
        Flat = 15,
    }

    /// <summary>How far a tab reaches out, as a share of the cell.</summary>
    public const float Tab = 0.16f;

    private const int Shapes = 3;

    /// <summary>Half a side, from its corner to the tip of its tab: how far along it, and how far out.</summary>
    private static readonly Vector2[] Knob =
    [
        new(0.25f, 0), new(0.43f, -0.018f), new(0.425f, 0.03f), new(0.415f, 0.058f), new(0.375f, 0.06f), new(0.375f, 0.1f), new(0.375f, 0.138f), new(0.43f, Tab), new(0.5f, Tab),
    ];

    /// <summary>How wide each shape of tab is, and how far it stands beside the middle.</summary>
    private static readonly (float Wide, float Shift)[] Forms = [(1, 0), (1.22f, -0.05f), (0.94f, 0.07f)];

    public static byte[] GenerateEdges(Random random, int columns, int rows)
    {
        var edges = new byte[columns * rows];
        for (var i = 0; i < edges.Length; i++) edges[i] = (byte)((int)Draw(i % columns > 0) | (int)Draw(i >= columns) << 4);
        return edges;

        EdgeType Draw(bool hasNeighbour) => hasNeighbour ? (EdgeType)(random.Next(Shapes) + random.Next(2) * (int)EdgeType.In_Bit) : EdgeType.Flat;
    }

    /// <summary>The kinds of a piece's sides.</summary>
    public static (EdgeType Top, EdgeType Bottom, EdgeType Left, EdgeType Right) SidesOf(byte[] edges, int columns, int id) =>
    (
        (EdgeType)(edges[id] >> 4),
        id + columns < edges.Length ? Counterpart((EdgeType)(edges[id + columns] >> 4)) : EdgeType.Flat,
        (EdgeType)(edges[id] & 15),
        id % columns < columns - 1 ? Counterpart((EdgeType)(edges[id + 1] & 15)) : EdgeType.Flat
    );

    /// <summary>The outline of a piece whose cell has this size and its top left corner here.</summary>
    public static SKPath Outline(byte[] edges, int columns, int id, Vector2 corner, Vector2 cell)
    {
        var (top, bottom, left, right) = SidesOf(edges, columns, id);
        using var path = new SKPathBuilder();
        path.MoveTo(corner.X, corner.Y);
        Side(path, corner, new(cell.X, 0), new(0, -cell.Y), top, false);
        Side(path, corner + new Vector2(cell.X, 0), new(0, cell.Y), new(cell.X, 0), right, false);
        Side(path, corner + cell, new(-cell.X, 0), new(0, cell.Y), bottom, true);
        Side(path, corner + new Vector2(0, cell.Y), new(0, -cell.Y), new(-cell.X, 0), left, true);
        path.Close();
        return path.Detach();
    }

    private static EdgeType Counterpart(EdgeType kind) => kind == EdgeType.Flat ? kind : kind ^ EdgeType.In_Bit;

    /// <param name="path">Stands at the side's beginning.</param>
    /// <param name="from">Where that is.</param>
    /// <param name="along">The way to its end.</param>
    /// <param name="outwards">Away from the piece.</param>
    /// <param name="kind">What stands out of it, or into it.</param>
    /// <param name="back">It is walked against the way that its neighbour walks it.</param>
    private static void Side(SKPathBuilder path, Vector2 from, Vector2 along, Vector2 outwards, EdgeType kind, bool back)
    {
        if (kind == EdgeType.Flat)
        {
            LineTo(path, from + along);
            return;
        }
        var (wide, shift) = Forms[(int)kind & 3];
        var way = kind < EdgeType.In_Bit ? outwards : -outwards;
        var points = new Vector2[Knob.Length * 2];
        for (var i = 0; i < Knob.Length; i++)
        {
            points[i] = At(Knob[i], i == 0);
            // The other half is the same, seen in a mirror. Its first point is the way on from the tip.
            if (i < Knob.Length - 1) points[^(i + 2)] = At(Knob[i] with { X = 1 - Knob[i].X }, i == 0);
        }
        points[^1] = from + along;
        for (var i = 0; i < points.Length; i += 3) path.CubicTo(points[i].X, points[i].Y, points[i + 1].X, points[i + 1].Y, points[i + 2].X, points[i + 2].Y);

        Vector2 At(Vector2 knob, bool isCorner)
        {
            var share = isCorner ? knob.X : 0.5f + (knob.X - 0.5f) * wide + (back ? -shift : shift);
            return from + along * share + way * knob.Y;
        }
    }

    private static void LineTo(SKPathBuilder path, Vector2 point) => path.LineTo(point.X, point.Y);
}
