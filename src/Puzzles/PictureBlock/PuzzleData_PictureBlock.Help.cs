using Gridwise.Rules.PictureBlock;

namespace Gridwise.Puzzles.PictureBlock;

public sealed partial class PuzzleData_PictureBlock
{
    /// <summary>Whether a block has only one possible place, considering everything that is visible, even if it is wrong.</summary>
    public bool IsSingleSolution(int id, out BlockArea solution)
    {
        solution = default;
        if (GetBlock(id) is not { } block)
            return false;
        var walls = Blocks
            .Where(other => other.ID != id)
            .Select(static other => other is { Completed: true } ? other.Area : BlockArea.Of(other.NumberX, other.NumberY))
            .Concat(DrawnBlocks.Where(drawn => drawn.ParentBlockID != id).Select(static drawn => drawn.Area))
            .ToArray();
        var places = new List<BlockArea>();
        BlockArea.AddPlaces(places, block.NumberX, block.NumberY, block.Size, width);
        places.RemoveAll(place => Array.Exists(walls, place.Overlaps));
        if (places.Count != 1)
            return false;
        solution = places[0];
        return true;
    }

    /// <summary>The block that the helper should draw: the largest with only one possible place, or otherwise the largest of all.
    /// Null if none is left.</summary>
    public Block? GetHelp()
    {
        var open = Blocks.Where(block => !block.Completed && GetDrawnBlockByID(block.ID) is null).OrderByDescending(static block => block.Size).ToArray();
        return open.FirstOrDefault(block => IsSingleSolution(block.ID, out _)) ?? open.FirstOrDefault();
    }
}
