namespace Gridwise.Puzzles.Framework;

/// <summary>What the tiles of a page have room for, when a board takes all of their shorter side: its width on a wide one and its height on a tall one.</summary>
public static class TileRoom
{
    public const float Wide = 606f / 288, Tall = 694f / 288;
}
