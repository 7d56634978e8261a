using static Gridwise.Pages.RenderPuzzlesToTextures;

namespace Gridwise.Pages;

/// <summary>Determines which puzzles have a miniature, for which sizes of tile, and in which resolution.</summary>
public static class Miniature
{
    /// <summary>The resolution for a tile; null for a kind without miniatures.
    /// If a board doesn't fill a long tile, it has the same size as on a single one.</summary>
    public static TextureRes? ResolutionFor(PuzzleType type, Puzzle_Panel.GridSize size) =>
        (Kinds.Find(type)?.Miniatures, size) switch
        {
            (null, _) => null,
            (_, Puzzle_Panel.GridSize.Width2Height2) => TextureRes.High,
            ({ } shapes, _) when !shapes.HasFlag(ShapeOf(size)) => ResolutionFor(type, Puzzle_Panel.GridSize.Width1Height1),
            // The clues or words beside the grid have to be legible.
            (_, not Puzzle_Panel.GridSize.Width1Height1) when Kinds.CountsAs(type) is PuzzleType.Crossword or PuzzleType.Wordsearch => TextureRes.High,
            // Sudokus have the smallest digits, and need a higher resolution.
            (_, Puzzle_Panel.GridSize.Width1Height1) when type is not (PuzzleType.Sudoku or PuzzleType.KillerSudoku) => TextureRes.Low,
            _ => TextureRes.Medium,
        };

    private static TileShapes ShapeOf(Puzzle_Panel.GridSize size) =>
        size switch
        {
            Puzzle_Panel.GridSize.Width2Height1 => TileShapes.Wide,
            Puzzle_Panel.GridSize.Width1Height2 => TileShapes.Tall,
            Puzzle_Panel.GridSize.Width2Height2 => TileShapes.Big,
            _ => TileShapes.Single,
        };
}
