using System.Numerics;
using SkiaSharp;

namespace Gridwise.Events.Jigsaw;

/// <summary>Cuts a picture into pieces that only fit their neighbours.
/// The cut has one byte per piece, row by row: the shape of its left side in the lower four bits, and that of its top in the upper four.</summary>
public static class JigsawGenerator
{
    /// <summary>The shape of one side of a piece. The neighbour's side differs only in <see cref="EdgeType.In_Bit"/>.</summary>
    public enum EdgeType
    {
        Out_A = 0,
        Out_B = 1,
        Out_C = 2,
        In_Bit = 8,
        Flat = 15,
    }

    /// <summary>The length of a tab, as a share of the cell.</summary>
    public const float Tab = 0.16f;

    private const int Shapes = 3;

    /// <summary>The curve of half a side, from the corner to the tip of the tab. X runs along the side, Y outwards.</summary>
    private static readonly Vector2[] Knob =
    [
        new(0.25f, 0),
        new(0.43f, -0.018f),
        new(0.425f, 0.03f),
        new(0.415f, 0.058f),
        new(0.375f, 0.06f),
        new(0.375f, 0.1f),
        new(0.375f, 0.138f),
        new(0.43f, Tab),
        new(0.5f, Tab),
    ];

    /// <summary>The width of each tab shape, and its offset from the middle of the side.</summary>
    private static readonly (float Wide, float Shift)[] Forms = [(1, 0), (1.22f, -0.05f), (0.94f, 0.07f)];

    public static byte[] GenerateEdges(Random random, int columns, int rows)
    {
        var edges = new byte[columns * rows];
        for (var i = 0; i < edges.Length; i++)
            edges[i] = (byte)((int)Draw(i % columns > 0) | (int)Draw(i >= columns) << 4);
        return edges;

        EdgeType Draw(bool hasNeighbour) => hasNeighbour ? (EdgeType)(random.Next(Shapes) + random.Next(2) * (int)EdgeType.In_Bit) : EdgeType.Flat;
    }

    /// <summary>The shapes of a piece's four sides.</summary>
    public static (EdgeType Top, EdgeType Bottom, EdgeType Left, EdgeType Right) SidesOf(byte[] edges, int columns, int id) =>
        (
            (EdgeType)(edges[id] >> 4),
            id + columns < edges.Length ? Counterpart((EdgeType)(edges[id + columns] >> 4)) : EdgeType.Flat,
            (EdgeType)(edges[id] & 15),
            id % columns < columns - 1 ? Counterpart((EdgeType)(edges[id + 1] & 15)) : EdgeType.Flat
        );

    /// <summary>Builds the outline of a piece, from the top left corner and the size of its cell.</summary>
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

    /// <param name="path">The path, which has reached the start of the side.</param>
    /// <param name="from">The start of the side.</param>
    /// <param name="along">The vector to its end.</param>
    /// <param name="outwards">The vector away from the piece.</param>
    /// <param name="kind">The shape of the side.</param>
    /// <param name="back">Whether the side is drawn in the opposite direction to the neighbour's.</param>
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
            // The second half is the mirror image, in reverse order.
            if (i < Knob.Length - 1)
                points[^(i + 2)] = At(Knob[i] with { X = 1 - Knob[i].X }, i == 0);
        }
        points[^1] = from + along;
        for (var i = 0; i < points.Length; i += 3)
            path.CubicTo(points[i].X, points[i].Y, points[i + 1].X, points[i + 1].Y, points[i + 2].X, points[i + 2].Y);

        Vector2 At(Vector2 knob, bool isCorner)
        {
            var share = isCorner ? knob.X : 0.5f + (knob.X - 0.5f) * wide + (back ? -shift : shift);
            return from + along * share + way * knob.Y;
        }
    }

    private static void LineTo(SKPathBuilder path, Vector2 point) => path.LineTo(point.X, point.Y);
}
