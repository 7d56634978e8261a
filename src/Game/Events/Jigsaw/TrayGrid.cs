using System.Numerics;

namespace Gridwise.Events.Jigsaw;

/// <summary>How pieces lie in the tray: their size as a share of that on the table, how many share a row, the way from one to the next, and how many rows are in sight.</summary>
public readonly record struct TrayGrid(float Scale, int Columns, Vector2 Step, int Rows)
{
    /// <summary>So many large pieces are in sight beside the table as large as on it; more are smaller.</summary>
    public const int MostLarge = 9;

    private const float LargeCell = 140;

    /// <summary>A single row below the table, where large pieces are smaller.</summary>
    public static TrayGrid OnPage(Vector2 cell)
    {
        var scale = Math.Min(1, 154 / cell.X);
        var columns = cell.X * scale > LargeCell ? 5 : 6;
        return new(scale, columns, new((float)JigsawTable.Width / columns, cell.Y * scale + 58), 1);
    }

    /// <param name="cell">A piece without its tabs.</param>
    /// <param name="isCrowded">More large ones wait, or have waited, than have room as they are.</param>
    public static TrayGrid InColumn(Vector2 cell, bool isCrowded) =>
        Math.Max(cell.X, cell.Y) <= LargeCell ? new(1, 6, new(176, 188), 6)
        : isCrowded ? new(Math.Min(1, 192 / Math.Max(cell.X, cell.Y)), 4, new(264, 282), 4)
        : new(Math.Min(1, 256 / Math.Max(cell.X, cell.Y)), 3, new(360, 388), 3);

    public Vector2 PlaceOf(int slot, Vector2 tray) =>
        tray / 2 + new Vector2(slot % Columns - (Columns - 1) / 2f, slot / Columns - (Rows - 1) / 2f) * Step;

    /// <summary>How high the pieces lie, with the room above and below them. It is the tray's own height as long as all are in sight.</summary>
    public float HeightOf(int pieces, float tray) => tray + Math.Max(0, (pieces - 1) / Columns + 1 - Rows) * Step.Y;
}
