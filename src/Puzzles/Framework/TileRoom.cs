namespace Gridwise.Puzzles.Framework;

/// <summary>The proportions of page tiles: the longer side of wide and tall tiles, relative to the shorter one.</summary>
public static class TileRoom
{
    public const float Wide = 606f / 288;
    public const float Tall = 694f / 288;
}
