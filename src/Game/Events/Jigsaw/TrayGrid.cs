using System.Numerics;

namespace Gridwise.Events.Jigsaw;

/// <summary>The layout of the tray: the scale of its pieces relative to the table, the number of columns, the distance between pieces,
/// and the number of visible rows.</summary>
public readonly record struct TrayGrid(float Scale, int Columns, Vector2 Step, int Rows)
{
    /// <summary>The number of large pieces that fit beside the table in full size. With more, all are smaller.</summary>
    public const int MostLarge = 9;

    private const float LargeCell = 140;

    /// <summary>The layout below the table: a single row, in which large pieces are smaller.</summary>
    public static TrayGrid OnPage(Vector2 cell)
    {
        var scale = Math.Min(1, 154 / cell.X);
        var columns = cell.X * scale > LargeCell ? 5 : 6;
        return new(scale, columns, new((float)JigsawTable.Width / columns, cell.Y * scale + 58), 1);
    }

    /// <param name="cell">The size of a piece without its tabs.</param>
    /// <param name="isCrowded">Whether there are, or have been, more large pieces than fit in full size.</param>
    public static TrayGrid InColumn(Vector2 cell, bool isCrowded) =>
        Math.Max(cell.X, cell.Y) <= LargeCell ? new(1, 6, new(176, 188), 6)
        : isCrowded ? new(Math.Min(1, 192 / Math.Max(cell.X, cell.Y)), 4, new(264, 282), 4)
        : new(Math.Min(1, 256 / Math.Max(cell.X, cell.Y)), 3, new(360, 388), 3);

    public Vector2 PlaceOf(int slot, Vector2 tray) => tray / 2 + new Vector2(slot % Columns - (Columns - 1) / 2f, slot / Columns - (Rows - 1) / 2f) * Step;

    /// <summary>The height of the tray's content. As long as all pieces are visible, that is the tray's own height.</summary>
    public float HeightOf(int pieces, float tray) => tray + Math.Max(0, (pieces - 1) / Columns + 1 - Rows) * Step.Y;
}
