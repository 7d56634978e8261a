using static Gridwise.Pages.RenderPuzzlesToTextures;

namespace Gridwise.Pages;

/// <summary>Which kinds of puzzle can be shown small, at which sizes of tile, and how finely they need to be drawn.</summary>
public static class Miniature
{
    /// <summary>The resolution for a tile, or null for what is no puzzle. On a long tile that it doesn't fill, a board is as large as on a single one.</summary>
    public static TextureRes? ResolutionFor(PuzzleType type, Puzzle_Panel.GridSize size) => (Kinds.Find(type)?.Miniatures, size) switch
    {
        (null, _) => null,
        (_, Puzzle_Panel.GridSize.Width2Height2) => TextureRes.High,
        ({ } shapes, _) when !shapes.HasFlag(ShapeOf(size)) => ResolutionFor(type, Puzzle_Panel.GridSize.Width1Height1),
        // Their clues or words stand beside the grid, to be read.
        (_, not Puzzle_Panel.GridSize.Width1Height1) when Kinds.CountsAs(type) is PuzzleType.Crossword or PuzzleType.Wordsearch => TextureRes.High,
        // Their digits are the smallest.
        (_, Puzzle_Panel.GridSize.Width1Height1) when type is not (PuzzleType.Sudoku or PuzzleType.KillerSudoku) => TextureRes.Low,
        _ => TextureRes.Medium,
    };

    private static TileShapes ShapeOf(Puzzle_Panel.GridSize size) => size switch
    {
        Puzzle_Panel.GridSize.Width2Height1 => TileShapes.Wide,
        Puzzle_Panel.GridSize.Width1Height2 => TileShapes.Tall,
        Puzzle_Panel.GridSize.Width2Height2 => TileShapes.Big,
        _ => TileShapes.Single,
    };
}
